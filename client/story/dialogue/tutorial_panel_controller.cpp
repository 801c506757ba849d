#include "client/story/dialogue/tutorial_panel_controller.h"

#include "base/game_time.h"
#include "client/figure/cast.h"
#include "client/frame/audio/sound_manager.h"
#include "client/frame/feature_manager.h"
#include "client/frame/text/translate.h"
#include "client/map/camera/camera_group_manager.h"
#include "client/map/camera/flyin_camera_controller.h"
#include "client/map/guide/main_scene_guide_manager.h"
#include "client/map/guide/tip_notification_controller.h"
#include "client/map/hud/main_scene_ui_controller.h"
#include "client/map/main_scene_controller.h"
#include "client/net/current.h"
#include "client/net/data_controller.h"
#include "client/story/dialogue/typed_line.h"
#include "engine/world.h"

using namespace engine;

namespace client {

namespace {

constexpr float kDim = .3f, kClear = .01f;
constexpr double kFade = .3, kPerCharacter = .015;  // seconds

std::optional<game::TutorialPhase> CurrentPhase() {
    const TutorialInterface* tutorial = TutorialInterface::Current();
    return tutorial ? tutorial->CurrentPhase() : std::nullopt;
}

// The pig's bubble would lie behind the one who speaks.
void HoldTips(bool isHeld) {
    const auto hud = MainSceneUIController::instance;
    if (hud && hud->tipNotificationController) hud->tipNotificationController->Hold(isHeld);
}

}  // namespace

// ---- Coming and going

void TutorialPanelController::Bind(Binder& binder) {
    using Self = TutorialPanelController;
    MenuPanel::Bind(binder);
    BIND(binder, panelIamge, tutorialImage, dialogArrow, contentContianer, uiContainer, skipButton,
         missionInfoContainer, missionRewardContainer, missionTimeContainer, missionTime, indicator, indicatorImage,
         rotationGuidPanel, dialogueColumn_, vignette, tutorialText, tutorialGirl, dialogueButtonArea,
         _rewardDisplayPanelControllerController, &Self::SkipPressed);
}

void TutorialPanelController::OnCreate() {
    MenuPanel::OnCreate();
    Studio& studio = tutorialGirl->GetStudio();
    tutorialGirlAniController = AddImrelda(*studio.subject).GetObject().Find<NPCAnimationController>();
    studio.Frame({0, 1.27f, 0}, 1.06f, 0, 2);

    const auto cameras = CameraGroupManager::Instance();
    if (!cameras) return;  // samples have no city
    using Registered = CameraGroupManager::CameraType;
    dialogNPCCamera = cameras->GetCamera(Registered::DialogNPC);
    mainCamera = cameras->GetCamera(Registered::Main);
    flyInCamera = FlyinCameraController::Find();
    if (!flyInCamera) return;
    _depthOfField = flyInCamera->GetObject().Find<DepthOfField>();
    flyInCamera->flyendDelegate.Connect(*this, [this] { FlyCameraArrive(); });
}

void TutorialPanelController::OnEnable() {
    flied = _flying = false;
    currentSpeaker = {};
    const auto phase = CurrentPhase();
    _needFly = !phase;
    skipButton->SetActive(phase > game::TutorialPhase::NotStarted && FeatureManager::ShowSkipTutorialbutton);
    if (phase && dialogNPCCamera) dialogNPCCamera->GetObject().SetActive(true);
    if (const auto guides = MainSceneGuideManager::instance) guides->RequestHalt(GetObject());
    HoldTips(true);
}

void TutorialPanelController::OnDisable() {
    if (const auto guides = MainSceneGuideManager::instance; guides && MainSceneController::instance)
        guides->ReleaseHalt(GetObject());
    HoldTips(false);
    SoundManager::StopSpeechLoop();
    FlyBack();
}

void TutorialPanelController::DialogueEnd() {
    _isTutorialCameraSetup = false;
    GetObject().SetActive(false);
}

// ---- Stories

void TutorialPanelController::Begin(const Lines& lines) {
    missionInfoContainer->SetActive(false);
    dialogueButtonArea->SetActive(false);
    currentStringIndex = characters_ = 0;
    currentStringArrayIndex = -1;
    phaseStories = lines;
}

void TutorialPanelController::ShowStory(const Lines& lines, Object* speaker, TutorialStandPosition stand,
                                        game::NpcEmotionType emotion) {
    GetObject().SetActive(true);
    Begin(lines);
    SetStandPosition(stand);
    const bool flies = _needFly && speaker && flyInCamera && dialogNPCCamera;
    if (!flies && !_flying) NextString();
    if (speaker) {
        currentSpeaker = speaker;
        const auto animators = speaker->FindInTree<NPCAnimationController>();
        _speakerAniController = animators.empty() ? nullptr : animators.front();
        if (_speakerAniController) _speakerAniController->RunEmotionAnimation(emotion);
        AimAt(*speaker);
    }
    const bool isTutorial = CurrentPhase().has_value();
    if (flies) FlyToSpeaker();
    else tutorialImage->SetActive(isTutorial);
    FadeOverlay(isTutorial && !flies ? kDim : kClear);
}

void TutorialPanelController::SimpleShowStory(const Lines& lines) {
    GetObject().SetActive(true);
    tutorialImage->SetActive(true);
    contentContianer->SetActive(true);
    SetBlockTouch(true);
    Begin(lines);
    NextString();
}

void TutorialPanelController::NextString() {
    if (IsLastLine()) return;
    AniamteString(phaseStories[++currentStringArrayIndex]);
    KeepFaceClear();
    const auto& speaking = currentSpeaker ? _speakerAniController : tutorialGirlAniController;
    if (speaking) speaking->ShowSpeakingAni(static_cast<float>(kPerCharacter * static_cast<double>(characters_)));
}

void TutorialPanelController::AniamteString(const std::string& line) {
    currentTargetString = line;
    currentStringIndex = 0;
    characters_ = CountCharacters(line);
    ShowLine();
    if (typing_) typing_->Stop();
    typing_ = Run(Type());
}

void TutorialPanelController::ShowLine() {
    tutorialText->SetText(ShowCharacters(currentTargetString, currentStringIndex));
}

Routine TutorialPanelController::Type() {
    SoundManager::StartSpeechLoop();
    for (; !IsLineComplete(); co_await Seconds(kPerCharacter)) {
        ++currentStringIndex;
        ShowLine();
    }
    SoundManager::StopSpeechLoop();
    if (IsLastLine()) StoryEndAutoDelegate.Raise(currentTargetString);
}

void TutorialPanelController::OnClick(const Pointer&) {
    if (_flying || phaseStories.empty()) return;
    if (!IsLineComplete()) {
        currentStringIndex = characters_;  // the routine notices
        ShowLine();
        GetRect().GetScreen().Renew(GetObject());  // the next tap takes the line away
    } else if (!IsLastLine()) {
        NextString();
    } else {
        StoryEndManulDelegate.Raise(currentTargetString);
    }
}

// ---- The shade

bool TutorialPanelController::BlockTouch() const { return !panelIamge->GetRect()->touchThrough; }

void TutorialPanelController::SetBlockTouch(bool isBlocked) {
    if (BlockTouch() == isBlocked) return;
    constexpr double kDelay = .05;
    panelIamge->GetRect()->touchThrough = !isBlocked;
    FadeOverlay(isBlocked && CurrentPhase() ? kDim : kClear, kDelay);
}

void TutorialPanelController::FadeOverlay(float alpha, double delay) {
    GetWorld().tweens.CancelAll(*panelIamge);
    GetWorld().tweens.Animate(*panelIamge, kAlpha, alpha, kFade, {.delay = delay});
}

// ---- Missions

void TutorialPanelController::PopulateReward(const game::List<game::CostRewardItem>& rewards,
                                             const game::Date& expiry) {
    missionInfoContainer->SetActive(true);
    missionRewardContainer->SetActive(!rewards.empty());
    missionTimeContainer->SetActive(true);
    _rewardDisplayPanelControllerController->UpdateReward(rewards);
    const double left = base::DateTimeHelper::ToSeconds(expiry.Time(), DataController::Instance()->UtcNow());
    missionTime->SetText(Translate("Time: ") + base::DateTimeHelper::ToReadableDateString(left, false, true, true));
    KeepFaceClear();
}

void TutorialPanelController::DisplayChoices(const game::List<game::ZVChoiceToMissionEventDesignMap>& choices) {
    dialogueButtonArea->SetActive(true);
    for (DialogueChoices* list : dialogueButtonArea->FindInTree<DialogueChoices>()) list->UpdateSelections(choices);
    KeepFaceClear();
}

}  // namespace client
