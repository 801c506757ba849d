#include "client/cells/cost_reward_cells.h"

#include "client/cells/item_pictures.h"
#include "client/frame/audio/sound_manager.h"
#include "client/frame/colour_tables.h"
#include "client/frame/effects/particle_manager.h"
#include "client/frame/lists/children.h"
#include "client/frame/rules.h"
#include "client/frame/text/formatting.h"
#include "design/tables/item_design.h"
#include "engine/world.h"
#include "model/user/user.h"

using namespace engine;
using game::CostRewardItem;

namespace client {

// --- Cell

void CostRewardCell::Bind(Binder& binder) {
    BIND(binder, iconImage, amountText, comparisonIconImage, rarityUiController, itemName, amountTextContainer,
         shinyEffect, improvementSprite, downgradeSprite);
}

std::string CostRewardCell::GetFinalStringValue(RewardValueFormattingType format, int64_t count) {
    switch (format) {
        case RewardValueFormattingType::None: return std::to_string(count);
        case RewardValueFormattingType::CommaSeparated: return ToGroupedString(count);
        case RewardValueFormattingType::Short: return ToFormattedString(count);
    }
    return "";
}

void CostRewardCell::ShowAmount(bool isShown) {
    iconImage->GetObject().SetActive(false);
    amountText->GetObject().SetActive(isShown);
}

void CostRewardCell::UpdateUI(int64_t count, const CostRewardStyle& style) {
    ShowAmount(!style.hideValues);
    if (amountTextContainer) amountTextContainer->SetActive(!style.hideValues);
    amountText->SetText(style.prependText + GetFinalStringValue(style.formatValueType, count) + style.appendText);
    ShowComparison(style.showAsComparison, count);
}

void CostRewardCell::UpdateUI(const CostRewardItem& reward, const CostRewardStyle& style) {
    UpdateUI(reward.count, style);
    ShowIcon(reward, style, {});
    if (shinyEffect) ParticleHelper::Play(*shinyEffect);
}

void CostRewardCell::UpdateUI(const std::string& text) {
    ShowAmount(true);
    if (comparisonIconImage) comparisonIconImage->GetObject().SetActive(false);
    amountText->SetText(text);
}

void CostRewardCell::UpdateUIWithAnimation(int64_t fromCount, int64_t toCount, const CostRewardStyle& style) {
    constexpr double kAtOnce = 1000, kSeconds = 1;
    ShowAmount(!style.hideValues);
    if (style.hideValues) return;
    const double way = static_cast<double>(toCount) - static_cast<double>(fromCount);
    const auto write = [this, style](int64_t count) {
        amountText->SetText(style.prependText + GetFinalStringValue(style.formatValueType, count) + style.appendText);
    };
    const auto finish = [this, write, toCount, isComparison = style.showAsComparison] {
        write(toCount);
        ShowComparison(isComparison, toCount);
    };
    if (std::abs(way) <= kAtOnce) return finish();
    TweenOptions options;
    options.done = [this, finish] {
        finish();
        Punch(amountText->GetObject());
    };
    write(fromCount);
    ShowComparison(false, toCount);  // the arrow comes with the end
    GetWorld().tweens.AnimateValue(
        GetObject(), 0, 1, kSeconds,
        [write, fromCount, way](float share) {
            if (share < 1) write(static_cast<int64_t>(static_cast<double>(fromCount) + way * share));
        },
        std::move(options));
}

void CostRewardCell::UpdateUIWithAnimation(int64_t fromCount, const CostRewardItem& toReward,
                                           const CostRewardStyle& style) {
    UpdateUIWithAnimation(fromCount, toReward.count, style);
    ShowIcon(toReward, style, [this, id = toReward.itemDesignId] { Burst(id); });
}

void CostRewardCell::ShowIcon(const CostRewardItem& reward, const CostRewardStyle& style, std::function<void()> shown) {
    const game::RuleContext& rules = Rules();
    iconImage->GetObject().SetActive(true);
    GetRewardSprite(*iconImage, reward, std::move(shown));
    const auto design = reward.ZvItemDesign(rules);
    if (itemName) itemName->SetText(design ? design->itemName.str() : "");
    if (design && rarityUiController && reward.IsItemReward()) rarityUiController->SetRarityColor(design->rarityType);
    const game::ZVUser* user = rules.CurrentUser();
    if (style.showAffordState && user && !user->HasEnoughResources(rules, reward)) UpdateColor(CantAffordColor);
}

void CostRewardCell::Burst(std::string_view itemDesignId) {
    if (itemDesignId != "cash" && itemDesignId != "gem") return;
    Object* effect = ParticleManager::Instance()->CreateParticleEffectTypeWithDuration(
        ParticleType::CollectCoinImpact, iconImage->GetObject(), {}, Vec3(1), 1, false, false);
    if (!effect) return;
    ParticleHelper::SetParticleCollection(*effect, itemDesignId == "cash" ? "coin" : "gem");
    ParticleHelper::Play(*effect);
    SoundManager::PlayCoinX3Sound();
}

void CostRewardCell::ShowComparison(bool showAsComparison, int64_t count) {
    if (!comparisonIconImage) return;
    comparisonIconImage->GetObject().SetActive(showAsComparison && count != 0);
    ShowComparisonSprite(count > 0);
}

void CostRewardCell::ShowComparisonSprite(bool isImprove) {
    if (!comparisonIconImage) return;
    comparisonIconImage->SetPicture(isImprove ? improvementSprite : downgradeSprite);
    comparisonIconImage->SetColour(GetRect().GetScreen().theme.GetColour(isImprove ? "green" : "red"));
}

// --- Row

Object& CostRewardCellController::CreateObject() {
    Object* object = GetRect().GetScreen().templates.Create(rewardCellPrefab.name, GetObject());
    if (!object) throw std::runtime_error("no cell template '" + rewardCellPrefab.name + "'");
    return *object;
}

CostRewardCell& CostRewardCellController::AddCell() {
    if (auto* cell = CreateObject().Find<CostRewardCell>()) return *cell;
    throw std::runtime_error("cell template '" + rewardCellPrefab.name + "' shows no rewards");
}

CostRewardCell& CostRewardCellController::AddCell(const CostRewardItem& reward, const CostRewardStyle& style) {
    CostRewardCell& cell = AddCell();
    cell.UpdateUI(reward, style);
    return cell;
}

CostRewardCell& CostRewardCellController::AddAnimateCell(const Counts& shown, const CostRewardItem& reward,
                                                         const CostRewardStyle& style) {
    const auto before = shown.find(reward.itemDesignId.str());
    if (before == shown.end()) return AddCell(reward, style);
    CostRewardCell& cell = AddCell();
    cell.UpdateUIWithAnimation(before->second, reward, style);
    return cell;
}

void CostRewardCellController::Clear() { DestroyChildObjects(GetObject()); }

void CostRewardCellController::UpdateRewards(const Rewards& rewards, const CostRewardStyle& style) {
    Clear();
    for (const auto& reward : rewards) AddCell(*reward, style);
}

void CostRewardCellController::AnimateRewards(const Rewards& rewards, const CostRewardStyle& style) {
    Clear();
    for (const auto& reward : rewards) AddAnimateCell(_preCostRewardItems, *reward, style);
    Remember(rewards);
}

void CostRewardCellController::UpdateRewardsWithColor(Colour colour, const Rewards& rewards, CostRewardStyle style) {
    style.showAsComparison = false;
    Clear();
    for (const auto& reward : rewards) AddCell(*reward, style).UpdateColor(colour);
}

void CostRewardCellController::AnimateRewardsWithColor(Colour colour, const Rewards& rewards, CostRewardStyle style) {
    style.showAsComparison = false;
    Clear();
    for (const auto& reward : rewards) AddAnimateCell(_preCostRewardItems, *reward, style).UpdateColor(colour);
    Remember(rewards);
}

void CostRewardCellController::Remember(const Rewards& rewards) {
    _preCostRewardItems.clear();
    for (const auto& reward : rewards) _preCostRewardItems.try_emplace(reward->itemDesignId.str(), reward->count);
}

void CostRewardCellController::UpdateReward(const CostRewardItem& reward, const CostRewardStyle& style,
                                            bool shouldDestroyChildren) {
    if (shouldDestroyChildren) Clear();
    AddCell(reward, style);
}

void CostRewardCellController::AnimateReward(const CostRewardItem& reward, const CostRewardStyle& style) {
    Clear();
    AddAnimateCell(_preCostRewardItem, reward, style);
    _preCostRewardItem = {{reward.itemDesignId.str(), reward.count}};
}

void CostRewardCellController::UpdateReward(int64_t count, const CostRewardStyle& style) {
    _preLongValue = count;
    Clear();
    AddCell().UpdateUI(count, style);
}

void CostRewardCellController::AnimateReward(int64_t count, const CostRewardStyle& style) {
    Clear();
    AddCell().UpdateUIWithAnimation(std::exchange(_preLongValue, count), count, style);
}

void CostRewardCellController::UpdateReward(const std::string& text) {
    Clear();
    AddCell().UpdateUI(text);
}

void CostRewardCellController::ShowComparisonSprite(bool isImprove) {
    for (CostRewardCell* cell : GetObject().FindInTree<CostRewardCell>())
        cell->ShowComparison(true, isImprove ? 1 : -1);
}

// --- With a label

void AlertCostRewardContainer::ShowCostReward(const std::string& label, const game::CostRewardObject& costReward) {
    labelText->SetText(label);
    costRewardCellController->UpdateRewards(costReward.allItems);
}

void AlertCostRewardContainer::ShowCostReward(const std::string& label, const CostRewardItem& costReward) {
    labelText->SetText(label);
    costRewardCellController->UpdateReward(costReward);
}

}  // namespace client
