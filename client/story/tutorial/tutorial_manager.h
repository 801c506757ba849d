// Leads a newcomer through the script, step by step, and shows single hints afterwards. It outlasts scenes, so each map
// binds itself anew (BindMap).
#pragma once

#include "client/frame/game_scene_controller.h"
#include "client/story/tutorial/tutorial_block.h"

namespace game {
struct UpdateTutorialPhaseResponse;
}

namespace client {

class MainSceneUIController;
class ZVPlaceComponent;

class TutorialManager : public SingletonBehaviour<TutorialManager>, public TutorialInterface {
public:
    // Until it ends, only these buildings take a tap; empty: all do.
    std::vector<std::string> lockedTouchPlaceId;

    TutorialBlock* CurrentTutorialBlock() const { return currentTutorialBlock.get(); }
    void SkipTutorial();
    void ShowGlow(TutorialObject* object, bool show);
    TutorialRequiredObject* GetTutorialObject(TutorialGuideAction guide) const;
    TutorialRequiredObject* RequiredObject() const { return currentRequiredObject.Get(); }  // that is lifted now

    void BindMap(TutorialPanelController& panel, MainSceneUIController& hud);

    // ---- TutorialInterface

    std::optional<game::TutorialPhase> CurrentPhase() const override;
    void UpdateTutorialPhase(const std::string& subRequestJson, std::function<void(bool success)> callback,
                             bool forceComplete) override;
    void TutorialActionIn(TutorialPlayerAction action) override;
    bool AllowTouch(TouchTargetType target, std::string_view key) const override;
    void ShowHint(const std::vector<std::string>& story, game::UserHintType hint, TutorialGuideAction guide) override;
    bool PlayingHints() const override { return playingHints; }
    bool SendsAway() const override;
    void PredetermineTutorialStates() override;
    void UpdateGuideHandAnimation(int state) override;
    void TutorialObjectProduced(TutorialObject& object) override;
    void TutorialObjectDestroyed(TutorialObject& object) override;

    void SingletonAwake() override { Register(*this, *this); }
    void OnUpdate(const engine::Frame& frame) override;

private:
    using Block = std::shared_ptr<TutorialBlock>;

    // tutorial_manager.cpp
    void Arrived();
    void Enter(const Block& block);
    Block BlockFrom(game::TutorialPhase phase) const;
    void NextTutorialBlock();
    void Return(const Block& block);
    void ReturnToBuildings();
    void TutorialPhaseFinished(TutorialBlock& block);
    void TutorialPhaseRollBack(TutorialBlock& block);
    void TutorialEnd();
    void TutorialStoryFinishedByClicked(const std::string& line);
    void TutorialStoryFinishedByAuto(const std::string& line);
    void EndHint();
    void ResetGuides();
    std::size_t PositionOf(const TutorialBlock& block) const;

    // guide_actions.cpp
    void TutorialActionAfterStoryStart(TutorialBlock& block);
    void SendUIPartTutorial(const TutorialBlock& block);
    void Lift(TutorialRequiredObject* object);
    void PointAtBuildings(const TutorialBlock& block);
    void LookAround(const TutorialBlock& block);
    void ForgetBuildings();
    engine::Routine RoutineCheckBuildingStates(Block block);
    void DropGifts();

    // phase_updates.cpp
    void PhaseUpdated(const game::UpdateTutorialPhaseResponse& answer);
    engine::Routine RepeatLastUpdate();

    engine::Handle<TutorialPanelController> tutorialPanelController;
    TutorialBlocks allTutorials;
    Block currentTutorialBlock;  // before the landing the first one, which lets no touch through
    std::vector<engine::Handle<ZVPlaceComponent>> currentCandidatePlaceComponents;
    std::vector<engine::Handle<TutorialObject>> alivedObjects;
    engine::Handle<TutorialRequiredObject> currentRequiredObject, currentRollbackObject;
    double nextLook_ = 0;  // for nearer ones; seconds since the program's start
    engine::RoutineHandle checkingBuildings_;
    bool hasPointedAtBuildings_ = false;  // in this step

    game::TutorialPhase lastSentPhase = game::TutorialPhase::NotStarted;
    int session_ = 0;  // grows with each map: an answer for an earlier one changes nothing here

    bool playingHints = false;
    TutorialGuideAction currentHintGuide = TutorialGuideAction::None;
    engine::Handle<TutorialRequiredObject> currentHintObject;
};

}  // namespace client
