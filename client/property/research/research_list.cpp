#include "client/property/research/research_list.h"

#include "base/game_time.h"
#include "client/cells/level_asked.h"
#include "client/frame/open_panel.h"
#include "client/frame/rules.h"
#include "client/frame/text/formatting.h"
#include "client/frame/widgets/sprite_toggle.h"
#include "client/map/guide/tutorial_object.h"
#include "client/net/current.h"
#include "client/net/model_update_tracker.h"
#include "client/property/research/research_details_menu_panel.h"
#include "design/costs/cost_reward_string.h"
#include "design/designs.h"
#include "design/formulas/formulas.h"
#include "model/user/user.h"

namespace client {

using namespace engine;
using namespace game;

Ref<ZVUnderResearch> FindRunning(const ZVResearchDesign& design) {
    if (const ZVUserResearch* research = Rules().UserResearch())
        for (const auto& running : research->underResearches)
            if (running && running->researchDesignId == design.researchDesignId) return running;
    return nullptr;
}

int64_t SecondsLeft(const ZVUnderResearch& research) {
    return DateTimeHelper::ToEpoch(research.finishDate.Time()) - DateTimeHelper::ToEpoch(Rules().UtcNow());
}

std::string ToCountdownString(int64_t seconds) {
    if (seconds > Formulas::SecondsOfDay) return ToDaysAndHoursString(std::chrono::seconds(seconds));
    return DateTimeHelper::ToReadableDateString(static_cast<double>(seconds), false, true, true);
}

Ref<CostRewardObject> CostOf(const ZVResearchDesign& design) {
    return CostRewardStringHelper::ExtractFromString(Rules(), design.costString);
}

std::string NextLevelText(ResearchType type) {
    const ZVUser& player = *CurrentPlayer();
    const auto open = Rules().GetDesigns().research.FindAll([&](const ZVResearchDesign& design) {
        return design.researchType == type && !player.HasUnlockedResearch(Rules(), design.researchDesignId) &&
               player.IsMeetRequirement(Rules(), design.visualRequirementString);
    });
    const auto next = std::ranges::min_element(open, {}, [](const auto& design) { return design->researchLevel; });
    const int32_t level = next == open.end() ? 0 : LevelAskedBy((*next)->requirementString.str());
    return level > player.Level() ? Translate("The next one comes at level {0}.", level) : "";
}

Routine FollowResearch(std::function<void()> action) {
    const auto version = [] {
        return CurrentPlayer() && Rules().UserResearch() ? Rules().UserResearch()->ModelVersion : 0;
    };
    for (int64_t seen = version();;) {
        co_await Seconds(ModelUpdateTracker::updateFrequency);
        if (std::exchange(seen, version()) != version() && CurrentPlayer()) action();
    }
}

// ---- A cell

void ResearchCellController::Bind(Binder& binder) {
    ScrollCell::Bind(binder);
    BIND(binder, researchTitle, researchPointsText, doneText, researchCellToggleGroup, researchIcon, mainCanvasGroup,
         researchPointCanvasGroup, doneBannerCanvasGroup);
}

void ResearchCellController::UpdateCell(const ResearchRef& design, int) {
    researchDesign = design;
    const ZVUser& player = *Rules().CurrentUser();
    const bool isUnlocked = player.HasUnlockedResearch(Rules(), design->researchDesignId);
    researchTitle->SetText(Translate(design->researchDesignShortName));
    researchPointsText->SetText(Fill("{0}", CostOf(*design)->ResearchPoint()));
    researchCellToggleGroup->ToggleAll(!isUnlocked && player.HasEnoughResources(Rules(), design->costString));

    if (counting_) counting_->Stop();
    researching = isUnlocked ? nullptr : FindRunning(*design);
    const bool hasBanner = isUnlocked || researching;
    mainCanvasGroup->alpha = hasBanner ? 0.6f : 1;
    researchPointCanvasGroup->alpha = hasBanner ? 0 : 1;
    doneBannerCanvasGroup->alpha = hasBanner ? 1 : 0;
    doneText->SetText(isUnlocked ? Translate("Done") : "");
    if (researching) counting_ = Run(Countdown());

    if (icon_) icon_->Invalidate();
    icon_ = AssetBundlerLoader::Show(*researchIcon, design->ZvIconAssetDesign(Rules()));
    if (design->researchType == ResearchType::DroneBatteryCapacity)
        TutorialRequiredObject::Mark(GetObject(), TutorialGuideAction::TapOnResearchBattery);
}

Routine ResearchCellController::Countdown() {
    for (int64_t left; (left = SecondsLeft(*researching)) > 0; co_await Seconds(1))
        doneText->SetText(ToCountdownString(left));
    doneText->SetText(Translate("Done"));
}

// ---- The list

void ResearchScrollPanelController::UpdateResearches(std::vector<ResearchRef> designs) {
    data = std::move(designs);
    ReloadData();
    TellTutorial(TutorialPlayerAction::TapOnResearchTab);
}

void ResearchScrollPanelController::CellClicked(BaseScrollCellController& cell) {
    const auto* research = dynamic_cast<ResearchCellController*>(&cell);
    if (!research) return;
    if (auto* panel = OpenPanel<ResearchDetailsMenuPanel>("ResearchDetailsMenuPanel"))
        panel->Init(research->researchDesign);
    TellTutorial(TutorialPlayerAction::TapOnResearchDrone);
}

// ---- The page

void ProfileResearchTab::OnEnable() {
    Run(FollowResearch([this] {
        if (indicator_) UpdateUI(*indicator_);
    }));
}

void ProfileResearchTab::UpdateUI(UpdatingIndicator& indicator) {
    indicator_ = indicator;
    const auto startable = ZVResearchDesign::GetValidDesignsForCurrentUser(Rules());
    std::vector<ResearchRef> designs = startable;
    for (const ResearchRef& finished : ZVResearchDesign::GetHighestCompletedDesignsForCurrentUser(Rules()))
        if (!std::ranges::count(designs, finished)) designs.push_back(finished);
    if (designs.empty()) {
        _researchScrollPanelController->ClearAllCells();
        return ShowEmpty(indicator, Translate("No available research"));
    }
    Hide(indicator);
    _researchScrollPanelController->UpdateResearches(std::move(designs));

    // The badge is out until other research can be started.
    Settings& settings = App::Current().settings;
    settings.SetInt(std::string(ZVResearchDesign::LOCAL_RESEARCH_HASH), ZVResearchDesign::GetHashCode(startable));
    settings.Save();
}

}  // namespace client
