// The standard alerts that show prices and rewards.
#include "client/cells/alert_elements.h"
#include "client/cells/reward_alert.h"
#include "client/frame/alerts/standard_alerts.h"
#include "client/frame/audio/sound_manager.h"
#include "client/frame/open_panel.h"
#include "client/frame/rules.h"
#include "design/config/default_config.h"
#include "design/costs/cost_reward_string.h"
#include "design/tables/item_design.h"
#include "design/tables/sales.h"
#include "model/user/user.h"
#include "model/user/user_items.h"

using namespace engine;
using base::Translate;

namespace client {

namespace {

int64_t PlayersGems() { return Rules().CurrentUser() ? Rules().CurrentUser()->Gem() : 0; }

base::List<game::ZVUserItem> PlayersItems() {
    base::List<game::ZVUserItem> items = base::Empty;
    if (const game::ZVUser* user = Rules().CurrentUser())
        for (const auto& [id, item] : user->userItems) items.Edit().push_back(item);
    return items;
}

void ShowReward(const std::string& title, const game::CostRewardObject& reward, const std::string& note) {
    SoundManager::PlayClaimSound();
    AlertController::Instance().ShowAlert<RewardAlertPanel>("ZVRewardAlertPanel", [&](RewardAlertPanel& alert) {
        alert.Init(title, reward);
        alert.SetNote(note);
    });
}

void AddBankOption(Alert& alert, const std::string& caption) {
    AddClosingOption(alert, caption, [] { OpenPanel("BankMenuPanel"); });
}

}  // namespace

// --- Gems, resources, VIP

void AlertController::ShowSpendGemAlert(const std::string& title, const std::string& content,
                                        const std::string& agreeString, int64_t gemRequirement, Action agreeSpendAction,
                                        Action dismissAction) {
    ShowOptionAlert([&](ZVAlertPanel& alert) {
        AddTexts(alert, title, content);
        AddCostRewardActionElement(alert, agreeString, {"gem", gemRequirement}, [=, &alert] {
            if (PlayersGems() < gemRequirement) ShowBuyGemsAlert(gemRequirement);
            else if (agreeSpendAction) agreeSpendAction();
            alert.DismissAlert();
        });
        AddDismissActionElement(alert, Translate("No"), dismissAction);
    });
}

void AlertController::ShowBuyGemsAlert(int64_t gemCost, const OptionalText& title, const OptionalText& message,
                                       Action dismissAction) {
    ShowOptionAlert([&](ZVAlertPanel& alert) {
        AddTexts(alert, title.value_or(Translate("Not enough gems")),
                 message.value_or(Translate("You don't have enough gems! Would you like to visit the bank?")));
        AddCostRewardElement(alert, Translate("You need:"), game::CostRewardItem("gem", gemCost - PlayersGems()));
        AddBankOption(alert, Translate("Go to Bank"));
        AddDismissActionElement(alert, Translate("No"), dismissAction);
    });
}

void AlertController::ShowNotEnoughResourcesAlert(const game::CostRewardObject& costObject,
                                                  const OptionalText& overrideMessage, Action dismissAction) {
    if (const int64_t gems = costObject.Gem(); gems > 0 && PlayersGems() < gems)
        return ShowBuyGemsAlert(gems, {}, {}, std::move(dismissAction));
    const auto missing = game::Subtract(base::Clone(costObject), PlayersItems());
    ShowOptionAlert([&](ZVAlertPanel& alert) {
        AddTexts(alert, Translate("Not Enough Resources"),
                 overrideMessage.value_or(Translate("You don't have enough resources to do this!")));
        AddCostRewardElement(alert, Translate("You need:"), *missing);
        AddDismissActionElement(alert, Translate("Ok"), dismissAction);
    });
}

void AlertController::ShowOnlyVIPPurchaseAlert(const OptionalText& title, const OptionalText& message,
                                               Action dismissAction) {
    ShowOptionAlert([&](ZVAlertPanel& alert) {
        AddTexts(alert, title.value_or(Translate("VIP Only")),
                 message.value_or(
                     Translate("This item is for VIP only. Would you like to join VIP Membership to get benefits?")));
        AddBankOption(alert, Translate("Join VIP"));
        AddDismissActionElement(alert, Translate("No"), dismissAction);
    });
}

// --- What the rules forbid

bool AlertController::ShowNotEnoughSpaceAlert(const game::ZVItemDesign& design, int32_t count) {
    const auto goods = std::make_shared<game::CostRewardObject>();
    goods->SetCount(design.itemDesignId, count);
    return ShowNotEnoughSpaceAlert(goods, Translate("You don't have enough inventory space for this item"));
}

bool AlertController::ShowNotEnoughSpaceAlert(const base::Ref<const game::CostRewardObject>& reward,
                                              const std::string& message) {
    const game::ZVUser* player = Rules().CurrentUser();
    if (!player || player->EnoughInventorySpaceFor(Rules(), reward)) return false;
    ShowBasicAlert(Translate("Not enough space"), message);
    return true;
}

bool AlertController::ShowNoPlaceForSpiritAlert(std::string_view spiritDesignId) {
    const game::ZVUser* player = Rules().CurrentUser();
    if (!player || player->HasPlaceForSpirit(Rules(), spiritDesignId)) return false;
    ShowBasicAlert(Translate("Too many spirits"),
                   Translate("You cannot hold any more spirits. Come back when one of yours has gone."));
    return true;
}

bool AlertController::ShowKnownBlueprintAlert(const game::ZVItemDesign& design) {
    const game::ZVUser* player = Rules().CurrentUser();
    if (!player || !player->KnowsBlueprint(Rules(), design)) return false;
    ShowBasicAlert(Translate("Nothing new"), Translate("You know this design already."));
    return true;
}

// --- Rewards

void AlertController::ShowRewardAlert(const game::CostRewardObject& costObject, const OptionalText& titleMessage) {
    ShowReward(titleMessage.value_or(Translate("Rewards!")), costObject, "");
}

void AlertController::ShowRewardAlertWithNote(const game::CostRewardObject& costObject, const std::string& note) {
    ShowReward(Translate("Rewards!"), costObject, note);
}

void AlertController::ShowOnlineStoreRewardsAlert(const std::string& bundleId) {
    const auto bundle = bundleId.empty() ? nullptr : Rules().Config().FindSaleBundleByBundleID(bundleId);
    if (const auto rewards =
            bundle ? game::CostRewardStringHelper::ExtractFromString(Rules(), bundle->rewardString) : nullptr)
        ShowRewardAlert(*rewards);
}

// --- The drone

void AlertController::ShowDroneRefillAlert() {
    ShowOptionAlert([](ZVAlertPanel& alert) {
        AddTexts(alert, Translate("Zadoravor A Va"),
                 Translate("Oh no, looks like your drone is out of juice! Rapid Refill battery by watching an Ad?"));
        AddAdActionElement(alert, "ChargeDrone", [&alert] { alert.DismissAlert(); });
        AddDismissActionElement(alert, Translate("No"));
    });
}

}  // namespace client
