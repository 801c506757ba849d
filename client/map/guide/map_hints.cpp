// Hints that come once: the player's state calls for them, and the server remembers that they were given.
#include "api/account/user_service.h"
#include "client/frame/alerts/standard_alerts.h"
#include "client/frame/feature_manager.h"
#include "client/frame/hierarchy_controller.h"
#include "client/frame/menu_panel.h"
#include "client/frame/text/translate.h"
#include "client/map/drops/droppings.h"
#include "client/map/guide/main_scene_guide_manager.h"
#include "client/map/hud/main_scene_ui_controller.h"
#include "client/map/main_scene_controller.h"
#include "client/net/connection_manager.h"
#include "client/net/current.h"
#include "client/net/data_controller.h"
#include "design/config/default_config.h"
#include "design/formulas/tiers.h"
#include "model/user/user.h"

namespace client {

using namespace engine;
using namespace game;

namespace {

constexpr int32_t kExperienced = 4;  // a level

const DataController& Data() { return *DataController::Instance(); }

bool IsNew(UserHintType hint) { return !CurrentPlayer()->IsHintFinished(hint); }

void Show(std::vector<std::string> lines, UserHintType hint, TutorialGuideAction guide = TutorialGuideAction::None) {
    for (std::string& line : lines) line = Translate(line);
    TutorialInterface::Current()->ShowHint(lines, hint, guide);
}

// 0: the player has no place yet.
bool IsAmongFirst(int64_t rank, int64_t count) { return rank > 0 && rank <= count; }

Ref<ZVDropping> NewBike() {
    constexpr double kAway = 0.001;  // degrees
    constexpr std::chrono::minutes kStay(999);
    const auto connection = ConnectionManager::Instance();
    DroppingItemInfo info;
    info.itemDesignId = "bike";
    info.countPerPickup = 1;
    auto drop = std::make_shared<ZVDropping>();
    drop->droppingId = "fakebike";
    drop->droppingType = DroppingType::Item;
    drop->quantity = 1;
    drop->regionCellId = connection->majorCellId;
    drop->additionalObjectJson = ToJson(info);
    drop->location = std::make_shared<ZVLocation>(connection->lat - kAway, connection->lng - kAway);
    drop->createDate = Date(Data().UtcNow());
    drop->expiredDate = Date(Data().UtcNow() + kStay);
    return drop;
}

}  // namespace

void MainSceneGuideManager::GlobalEvent() {
    const auto hud = MainSceneUIController::instance;
    const bool isBusy = MenuPanelController::IsMenuPanelOpen() || AlertController::Instance().IsAlertShown() ||
                        HierarchyController::NumberOfElementsInHierarchy() > 0 || IsSomebodySpeaking() ||
                        (hud && hud->isPlayerInTaxi);  // the back key takes the ride off the stack, and it goes on
    if (isBusy || !CurrentPlayer() || !TutorialInterface::Current() || IsTutorialRunning()) return;
    if (HintAtStampDuty() || HintAtBoardGame() || HintAtCash() || HintAtLeaderboard()) return;
    OfferBike();
}

bool MainSceneGuideManager::HintAtStampDuty() {
    if (!IsNew(UserHintType::StampDuty)) return false;
    const auto rooms = std::ssize(Data().CurrentUserDivisions());
    for (const auto& tier : Data().Config().stampDutyRates) {
        if (tier->stampDutyRate <= 0.0001 || rooms < tier->startFrom) continue;
        Show({Fill("You already have {0} divisions", rooms),
              "Government has notice your activity, will start charging you stamp duty from next purchase!"},
             UserHintType::StampDuty);
        return true;
    }
    return false;
}

bool MainSceneGuideManager::HintAtBoardGame() {
    if (!Data().HasUnlockedPVPBoardGame() || !IsNew(UserHintType::BoardGame) || !FeatureManager::EnablePvpMinigame)
        return false;
    Show({"You've got your 3rd division! Lets see how good are them compare to other player!", "PVP try board game!"},
         UserHintType::BoardGame);
    if (const auto hud = MainSceneUIController::instance) hud->TryEnablePVPBoardGame();
    return true;
}

bool MainSceneGuideManager::HintAtCash() {
    constexpr int64_t kShort = 49999;
    const bool isFirst = IsNew(UserHintType::OutOfCashFirstTime);
    if (CurrentPlayer()->Cash() > kShort || !(isFirst || IsNew(UserHintType::OutOfCashSecondTime))) return false;
    Show({"Hey! glad I can still find you! Sorry, I found another envelope your uncle left to you",
          isFirst ? "here is 200k more, good luck!" : "here is 150k more, good luck!"},
         isFirst ? UserHintType::OutOfCashFirstTime : UserHintType::OutOfCashSecondTime);
    return true;
}

bool MainSceneGuideManager::HintAtLeaderboard() {
    const auto hud = MainSceneUIController::instance;
    const auto& answer = Data().UserRank();
    if (!hud || !hud->IsSecondaryUIEnabled() || !answer || !answer->userRank) return false;
    const UserRank& rank = *answer->userRank;
    const bool isRanked =
        IsAmongFirst(rank.globalRank, 100) || IsAmongFirst(rank.countryRank, 30) || IsAmongFirst(rank.suburbRank, 10);
    if (!isRanked || !IsNew(UserHintType::LookUpLeaderBoard) || CurrentPlayer()->Level() < kExperienced) return false;
    Show({"Wow! We just received a call from the RICH 100 Magazine.",
          "It looks like we've made it into the RICH 100 Leaderboard!",
          "Let's check it out! Simply tap on the blue ranking button next to your portrait."},
         UserHintType::LookUpLeaderBoard, TutorialGuideAction::TapOnLeaderboard);
    return true;
}

// It needs no server: picking it up is the hint that brings the real one.
void MainSceneGuideManager::OfferBike() {
    if (bikeGenerated || CurrentPlayer()->Level() < kExperienced || !IsNew(UserHintType::GettingBike) || IsRoaming() ||
        !Droppings::instance)
        return;
    DroppingItemComponent* bike = Droppings::instance->GenerateDroppingItemOnMap(NewBike(), false);
    if (!bike) return;
    bike->GetObject().name = "fakebike";
    bike->shouldFollowPlayer = true;
    bikeGenerated = true;
    Show({"A bike just appeared near you!", "You should pick it up before it disappears!"}, UserHintType::None);
}

}  // namespace client
