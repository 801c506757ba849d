// What the session and the screens ask of the tutorial, which leads new players by the hand.
#pragma once

#include <functional>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/handle.h"
#include "model/enums.h"

namespace client {

class TutorialObject;

// Two names for one number are deliberate: the tutorial takes either.
enum class TutorialPlayerAction {
    None = 0,
    Rotate = 1,
    OpenBuildingPanel = 2,
    TapCloseMenu = 3,
    TapOnAssetPanel = 4,
    TapOnDivision = 5,
    EditButton = 6,
    BuyBuilding = 7,
    SignContract = 8,
    PickUpItem = 9,
    TapOnItemCell = 10,
    TapOnOkSendItem = 11,
    TapOnUpgradeButton = 12,
    TapOnBuildingDesign = 13,
    TapCollectRental = 14,
    TapOnProfileButton = 15,
    TapOnResearchTab = 16,
    TapOnResearchDrone = 17,
    TapOnStartResearch = 18,
    TapOnAchievementTab = 19,
    TapOnSelectTenantButton = 20,
    TapOnFirstTenant = 19,
    TapOnCollectAchievementReward = 20,
    TapOnLeaderboard = 101,
    ConfirmOnboarding = 102,
};

enum class TouchTargetType {
    None = 0,
    Extruded = 1,
    PurchaseButton = 2,
    ItemOnTheGround = 3,
    AssetPanel = 4,
    PlayerDivision = 5,
    EditButton = 6,
    CollectRentalButton = 7,
    ItemInventoryCell = 8,
    OkSendItemButton = 9,
    UpgradeButton = 10,
    BuildingDesignUpgrade = 11,
    SpiritOnTheGround = 12,
    MissionOnTheGround = 13,
    ProfileButton = 14,
    ResearchTab = 15,
    ResearchButton = 16,
    StartResearch = 17,
    AchievementTab = 18,
    TapOnCollectAchievementReward = 19,
    TapOnSelectTenantButton = 20,
    TapOnFirstTenant = 19,
    TapOnLeaderboard = 101,
    Outside = 102,
    Onboarding = 103,
};

enum class TutorialGuideAction {
    None = 0,
    RequireVacantBuilding = 1,
    RequirePurchaseBuildingButton = 2,
    TapOnAssetPanel = 3,
    TapCloseMenu = 4,
    TapOnDivisionCell = 5,
    TapOnEditButton = 6,
    TapOnItemCell = 7,
    TapOnOkSendItem = 8,
    TapOnUpgradeButton = 9,
    TapOnBuildingDesign = 10,
    SignOnContract = 11,
    PickDroppingItem = 12,
    TapCollectRental = 13,
    TapOnProfileButton = 14,
    TapOnResearchTab = 15,
    TapOnResearchBattery = 16,
    TapOnStartResearch = 17,
    TapOnAchievementTab = 18,
    TapOnCollectAchievementReward = 19,
    TapOnSelectTenantButton = 20,
    TapOnFirstTenant = 21,
    TapOnLeaderboard = 101,
    OpenOnboardingPanel = 102,
};

class TutorialInterface {
public:
    virtual ~TutorialInterface() = default;

    // The step that the player is led through; none when the player is free.
    virtual std::optional<game::TutorialPhase> CurrentPhase() const = 0;
    // Tells the server that the current step is done, together with the request that the player did it with. The
    // callback always comes, with false when nothing was sent.
    virtual void UpdateTutorialPhase(const std::string& subRequestJson, std::function<void(bool success)> callback,
                                     bool forceComplete) = 0;
    virtual void TutorialActionIn(TutorialPlayerAction action) = 0;
    // Only answers. Screens go through TutorialAllows (current.h), which also tells the guides of the touch.
    virtual bool AllowTouch(TouchTargetType target, std::string_view key) const = 0;
    virtual void ShowHint(const std::vector<std::string>& story, game::UserHintType hint,
                          TutorialGuideAction guide) = 0;
    virtual bool PlayingHints() const { return false; }    // what the hints are about has to wait
    virtual bool SendsAway() const { return false; }       // what the player is to tap lies out of sight: they may walk
    virtual void PredetermineTutorialStates() = 0;         // for another player
    virtual void UpdateGuideHandAnimation(int state) = 0;  // 0 hides the hand
    virtual void TutorialObjectProduced(TutorialObject& object) = 0;
    virtual void TutorialObjectDestroyed(TutorialObject& object) = 0;  // handles to it are empty already

    // Null before the tutorial's manager exists, which registers itself.
    static TutorialInterface* Current() { return current_.Get(); }
    static void Register(TutorialInterface& tutorial, const engine::Mortal& life) { current_ = {&tutorial, &life}; }

private:
    inline static engine::Handle<TutorialInterface> current_;
};

}  // namespace client
