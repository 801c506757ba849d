/*
 * Leads the player through the tutorial one block at a time and shows single hints when none is
 * running. Entering a block starts its story; the end of the story runs the guide action, and then
 * the player's deeds go to the block, whose delegates lead to the next step or back. BindMap has
 * to come first, as it supplies the panel and the blocks, and the first story waits for the
 * arrival on the map. Whatever was lifted, lit or focused for a step is put back by ResetGuides
 * before another begins.
 */
#include "client/story/tutorial/tutorial_manager.h"

#include "client/map/guide/main_scene_guide_manager.h"
#include "client/map/hud/main_scene_ui_controller.h"
#include "client/map/places/place_component.h"
#include "client/net/api_controller.h"
#include "client/net/connection_manager.h"
#include "client/net/current.h"
#include "client/net/data_controller.h"
#include "client/story/tutorial/placeholders.h"
#include "engine/world.h"
#include "model/division/division.h"
#include "model/user/user.h"

using namespace engine;
using game::TutorialPhase;

namespace client {

namespace {

constexpr double kShortestStory = .5;  // seconds that a step lasts at least before a tap counts

// Where a player comes in again: steps that stand on each other are repeated together.
TutorialPhase PhaseAfter(TutorialPhase saved) {
    // The list must fall from high to low, because the first match wins. A saved 7 has passed 5
    // but not 12, so the player comes in at 6; a saved 12 leads to 13, and a saved 3 to the very
    // beginning.
    const int phase = static_cast<int>(saved);
    for (const int last : {24, 20, 17, 15, 12, 5, 4})
        if (phase >= last) return static_cast<TutorialPhase>(last + 1);
    return TutorialPhase::NotStarted;
}

bool HasFurnishedRoom() {
    const auto rooms = DataController::Instance()->CurrentUserDivisions();
    return std::ranges::any_of(rooms, [](const auto& room) { return !room->buildingItems.empty(); });
}

}  // namespace

// ---- The session

void TutorialManager::PredetermineTutorialStates() {
    // Puts away the old session's widgets and dialogue first, while its panel and blocks are still
    // the current ones.
    TutorialEnd();
    // From here on the phases count as not yet sent, even if an earlier session has sent them.
    lastSentPhase = TutorialPhase::NotStarted;
    playingHints = false;
    currentHintGuide = TutorialGuideAction::None;
    currentHintObject = {};
    // Answers and repeats carry the number of the session they began in. One from before no longer
    // resets lastSentPhase or asks for another attempt.
    ++session_;
    allTutorials = TutorialFactory::CreateTutorials();
}

void TutorialManager::BindMap(TutorialPanelController& panel, MainSceneUIController& hud) {
    PredetermineTutorialStates();
    tutorialPanelController = panel;
    // This runs each time the map's scene starts, while the manager lives on. The old connections
    // go, so that the end of a line is not heard twice.
    panel.StoryEndManulDelegate.Disconnect(*this);
    panel.StoryEndAutoDelegate.Disconnect(*this);
    panel.StoryEndManulDelegate.Connect(*this,
                                        [this](const std::string& line) { TutorialStoryFinishedByClicked(line); });
    panel.StoryEndAutoDelegate.Connect(*this, [this](const std::string& line) { TutorialStoryFinishedByAuto(line); });
    panel.SkipDelegate.Connect(*this, [this] { SkipTutorial(); });
    const game::ZVUser* player = CurrentPlayer();
    const bool isOn = ConnectionManager::Instance()->tutorial;
    // The panel stays connected even when no tutorial is due, because hints use it too.
    if (!isOn || !player || player->tutorialPhase >= TutorialPhase::Finish) return;
    // Holds the place until the player has landed. As a block is current, hints are held back and
    // touches are already restricted.
    currentTutorialBlock = allTutorials.front();
    hud.arrived.Connect(*this, [this] { Arrived(); });
}

void TutorialManager::Arrived() {
    if (!currentTutorialBlock) return;  // it has been skipped
    // Without a current block, NextTutorialBlock starts from the saved phase. Otherwise it would
    // go on to the second block.
    currentTutorialBlock = {};
    NextTutorialBlock();
}

std::optional<TutorialPhase> TutorialManager::CurrentPhase() const {
    return currentTutorialBlock ? std::optional(currentTutorialBlock->phase) : std::nullopt;
}

// ---- From step to step

std::size_t TutorialManager::PositionOf(const TutorialBlock& block) const {
    // Compares addresses, not contents. A block that is not in the list gets the position behind
    // the last.
    const auto found = std::ranges::find(allTutorials, &block, &Block::get);
    return static_cast<std::size_t>(found - allTutorials.begin());
}

// Not every player has the first step, so positions differ and phases do not.
TutorialManager::Block TutorialManager::BlockFrom(TutorialPhase phase) const {
    // Takes the first block at or after the phase, so the blocks must be in rising order of phase,
    // and one must reach that far.
    return *std::ranges::find_if(allTutorials, [=](const Block& block) { return block->phase >= phase; });
}

void TutorialManager::NextTutorialBlock() {
    Block block;
    // Three cases: a session begins at the saved phase; a player whose room already holds
    // something skips ahead from TapPlayerAsset to the upgrade button; all others take the next
    // block in the list.
    if (!currentTutorialBlock) block = BlockFrom(PhaseAfter(CurrentPlayer()->tutorialPhase));
    else if (currentTutorialBlock->phase == TutorialPhase::TapPlayerAsset && HasFurnishedRoom())
        block = BlockFrom(TutorialPhase::TapOnUpgradeButton);
    else block = allTutorials.at(PositionOf(*currentTutorialBlock) + 1);
    // Must come before the story is shown, as it puts the names into the lines.
    Enter(block);
    tutorialPanelController->ShowStory(block->story, nullptr, block->standPosition, game::NpcEmotionType::Sad);
}

void TutorialManager::Enter(const Block& block) {
    currentTutorialBlock = block;
    block->startDateTime = GetWorld().GetFrame().now;
    block->tutorialBlockCompleteDelegate = [this](TutorialBlock& done) { TutorialPhaseFinished(done); };
    block->tutorialRollBackDelegate = [this](TutorialBlock& left) { TutorialPhaseRollBack(left); };
    // With this off, the end of the story will run the guide action again, also for a block
    // entered a second time.
    block->isDisplaying = hasPointedAtBuildings_ = false;
    tutorialPanelController->GetObject().SetActive(true);
    tutorialPanelController->SetBlockTouch(true);
    // Changed in the block itself, because LastSentenceSignal compares the line shown with the
    // story's last one, and the two must stay the same text. A mark without a name yet gets
    // another chance when the block is entered anew.
    for (std::string& line : block->story) line = ReplaceTutorialCustomiseString(line);
    // Goes through a copy, since a widget that appears or disappears meanwhile changes the list.
    for (const auto& object : std::vector(alivedObjects))
        if (object) object->EvaluateVisiability();
}

void TutorialManager::Return(const Block& block) {
    // What the abandoned step has lifted must be back in its place before the earlier one starts.
    ResetGuides();
    Enter(block);
    tutorialPanelController->ShowStory(block->rollBackStory.empty() ? block->story : block->rollBackStory, nullptr,
                                       TutorialStandPosition::low, game::NpcEmotionType::Sad);
}

void TutorialManager::ResetGuides() {
    ForgetBuildings();
    // The glow is put out while the handle still leads to the widget. The handles are emptied in
    // any case, also if the widget is gone.
    for (auto* lifted : {&currentRequiredObject, &currentRollbackObject}) {
        if (*lifted) {
            ShowGlow(lifted->Get(), false);
            (*lifted)->BackToOriginParent();
        }
        *lifted = {};
    }
    if (tutorialPanelController) tutorialPanelController->ResetHighlight();
}

void TutorialManager::TutorialPhaseFinished(TutorialBlock& block) {
    // Sent before moving on, because the phase is read from the current block.
    UpdateTutorialPhase("", {}, false);
    ResetGuides();
    if (&block == allTutorials.back().get()) return TutorialEnd();
    NextTutorialBlock();
}

// The first block must have no deed that leads back, since there is none before it and at() would
// throw.
void TutorialManager::TutorialPhaseRollBack(TutorialBlock& block) { Return(allTutorials.at(PositionOf(block) - 1)); }

// The contract has closed, and with it the building's sheet. Unless the purchase is under way, nothing is left to sign.
void TutorialManager::ReturnToBuildings() {
    // The phase is noted as sent when the request leaves and is taken back if it fails. So a
    // failed purchase passes this test, while one still waiting for its answer does not.
    if (CurrentPhase() == TutorialPhase::SignContract && lastSentPhase != TutorialPhase::SignContract)
        Return(BlockFrom(TutorialPhase::TapOnExtruded));
}

void TutorialManager::TutorialEnd() {
    // Cleared before the guides are put away, so that nothing called from there finds a step still
    // running.
    currentTutorialBlock = {};
    ResetGuides();
    if (tutorialPanelController && tutorialPanelController->IsShowing()) tutorialPanelController->DialogueEnd();
}

void TutorialManager::SkipTutorial() {
    UpdateTutorialPhase("", {}, true);
    TutorialEnd();
    for (const auto& object : std::vector(alivedObjects))
        if (object) object->PopUpHidenUI();
}

// ---- What the player does

void TutorialManager::TutorialActionIn(TutorialPlayerAction action) {
    // Holds on to the step, because its deed may make another one current. ReturnToBuildings below
    // then looks at the new one.
    if (const Block block = currentTutorialBlock) {
        block->DoAction(action);
        if (action == TutorialPlayerAction::Rotate) UpdateGuideHandAnimation(0);
        if (action == TutorialPlayerAction::TapCloseMenu) ReturnToBuildings();
    }
    if (action == TutorialPlayerAction::TapOnLeaderboard && currentHintGuide == TutorialGuideAction::TapOnLeaderboard)
        EndHint();
}

bool TutorialManager::AllowTouch(TouchTargetType target, std::string_view key) const {
    // From TapOnStartResearch on, the player may touch everything again, though the tutorial still
    // runs.
    if (!currentTutorialBlock || currentTutorialBlock->phase >= TutorialPhase::TapOnStartResearch) return true;
    const TouchTargetType wanted = currentTutorialBlock->touchTargetType;
    // A step that names no kind of touch lets none through.
    if (wanted == TouchTargetType::None || wanted != target) return false;
    // The key matters for buildings only, and only while certain ones are on offer.
    return target != TouchTargetType::Extruded || lockedTouchPlaceId.empty() ||
           std::ranges::count(lockedTouchPlaceId, key) > 0;
}

void TutorialManager::TutorialStoryFinishedByAuto(const std::string& line) {
    // The closing words do not go away by themselves: in the last phase only a click counts.
    if (currentTutorialBlock && currentTutorialBlock->phase != TutorialPhase::Finish)
        TutorialStoryFinishedByClicked(line);
}

void TutorialManager::TutorialStoryFinishedByClicked(const std::string& line) {
    if (!currentTutorialBlock) {
        // A hint without a widget is over with its story. One with a widget lasts until EndHint is
        // called.
        if (playingHints && !currentHintObject) return EndHint();
        if (playingHints) Lift(currentHintObject.Get());
        return;
    }
    // For a story begun at 10.0 a tap at 10.3 is ignored, and one at 10.5 counts. This keeps the
    // tap that ended the step before from running through the next.
    if (GetWorld().GetFrame().now - currentTutorialBlock->startDateTime < kShortestStory) return;
    if (currentTutorialBlock->isDisplaying) {
        if (checkingBuildings_) tutorialPanelController->SetBlockTouch(false);  // whoever is sent away turns and walks
        return;
    }
    currentTutorialBlock->LastSentenceSignal(line);
    const Block block = currentTutorialBlock;  // another one, or none, if that was all of the step
    if (!block) return;
    tutorialPanelController->SetBlockTouch(false);
    TutorialActionAfterStoryStart(*block);
    // From now on further clicks do not run the guide action again, and OnUpdate begins to watch
    // over what was lifted.
    block->isDisplaying = true;
}

void TutorialManager::UpdateGuideHandAnimation(int state) {
    if (tutorialPanelController && tutorialPanelController->IsShowing())
        tutorialPanelController->ShowHandGuideAni(state);
}

// ---- Hints

void TutorialManager::ShowHint(const std::vector<std::string>& story, game::UserHintType hint,
                               TutorialGuideAction guide) {
    // A hint that comes at a bad moment is dropped, not kept for later. As it is not recorded
    // either, it can be given another time.
    if (currentTutorialBlock || !tutorialPanelController || tutorialPanelController->IsShowing()) return;
    playingHints = true;
    currentHintGuide = guide;
    tutorialPanelController->SimpleShowStory(story);
    if (hint != game::UserHintType::None) APIController::Instance()->HintRecord(hint);
    if (guide != TutorialGuideAction::None) currentHintObject = GetTutorialObject(guide);
}

void TutorialManager::EndHint() {
    playingHints = false;
    currentHintGuide = TutorialGuideAction::None;
    if (currentHintObject) {
        ShowGlow(currentHintObject.Get(), false);
        currentHintObject->BackToOriginParent();
    }
    currentHintObject = {};
    // The panel may have gone with its scene. The hint's own state has been cleared by then.
    if (!tutorialPanelController) return;
    tutorialPanelController->ResetHighlight();
    tutorialPanelController->DialogueEnd();
}

// ---- The widgets that take part

void TutorialManager::TutorialObjectProduced(TutorialObject& object) { alivedObjects.emplace_back(object); }

void TutorialManager::TutorialObjectDestroyed(TutorialObject&) {
    // Removes all handles that no longer lead to a widget, whichever one has been reported.
    std::erase_if(alivedObjects, [](const auto& object) { return !object; });
}

// Several widgets can carry the same action. A visible one is preferred; otherwise the first
// hidden one is returned, which OnUpdate lifts again only if a visible one turns up. Null if there
// is none.
TutorialRequiredObject* TutorialManager::GetTutorialObject(TutorialGuideAction guide) const {
    TutorialRequiredObject* hidden = nullptr;
    for (const auto& object : alivedObjects) {
        auto* found = dynamic_cast<TutorialRequiredObject*>(object.Get());
        if (!found || found->guideAction != guide) continue;
        if (found->GetObject().IsActiveInTree()) return found;
        if (!hidden) hidden = found;
    }
    return hidden;
}

}  // namespace client
