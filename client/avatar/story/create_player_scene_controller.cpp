#include "client/avatar/story/create_player_scene_controller.h"

#include "api/account/user_service.h"
#include "client/figure/looks.h"
#include "client/frame/alerts/standard_alerts.h"
#include "client/frame/audio/sound_manager.h"
#include "client/frame/rules.h"
#include "client/net/answer_handling.h"
#include "client/net/connection_manager.h"
#include "client/net/start/loading_scene.h"
#include "model/user/user.h"

using namespace engine;
using namespace game;

namespace client {

namespace {

using Self = CreatePlayerSceneController;
using Phase = CreateAccountPhase;

constexpr double kPageChange = 1;

}  // namespace

void Self::Bind(Binder& binder) {
    BIND(binder, _menuPanelContainer, _alertPanelContainer, pages_, _fadeAnimObj, onBoardClickEvent, storyText_,
         _tapToContinue, _story, _genderPhase, _racePhase, _namePhase, _eulaPhase, nameConfirm_, &Self::ClickedOnBoard,
         &Self::GenderConfirm, &Self::GoBack, &Self::NameSelected);
}

void Self::UseWorld(Object& world) {
    sets_ = _story->story3dBG = _genderPhase->sets = _namePhase->sets = world.AddChild("sets").Add<StorySets>();
    _namePhase->photographer = world.AddChild("photographer").Add<TextureToPNGHelper>();
}

void Self::OnCreate() {
    GameSceneController::RegisterSceneController(*this);
    GameSceneController::RegisterUIController(*this);
    phase = Phase::Born;
    _confirmButtons = {_genderPhase->_comfirmButton, _racePhase->confirmButton, nameConfirm_};
    _story->_story = storyText_;
    _story->_tapToContinue = _tapToContinue;
    _story->onBoardClickEvent = onBoardClickEvent;
    _story->_fadeAnimator = Animator::Of(*_fadeAnimObj);
    auto& fade = *_fadeAnimObj->Find<FadeAnimationController>();
    fade.SetStoryText(*storyText_->GetObject().Find<FadeInOutText>());
    fade.phase = [] { return static_cast<int>(phase); };
    _fadeAnimObj->SetActive(true);
}

void Self::OnStart() {
    if (sets_) App::Current().camera = sets_->camera;
    PreloadCosmetics();
    SoundManager::PlayOnboardingMusic();
    _eulaPhase->accepted = [this] { EULAConfirmed(); };
    _racePhase->ConfirmBtOnClickDelegate.Connect(*this, [this] { RaceConfirmed(); });
    _racePhase->BackBtOnClickDelegate.Connect(*this, [this] { GoBack(); });
}

void Self::PreloadCosmetics() {
    if (!CurrentPlayer()) return;
    for (int type = int(CosmeticType::HairStyle); type <= int(CosmeticType::Makeup); ++type)
        for (const auto& design : ZVCosmeticDesign::FindByType(Rules(), CosmeticType(type)))
            if (const auto model = design->ModelAssetDesign(Rules())) AssetBundlerLoader::Instance()->LoadAsset(model);
}

Camera* Self::GetCamera(CameraType type) { return type == CameraType::Main && sets_ ? sets_->camera.Get() : nullptr; }

void Self::ReloadGame() {
    AssetBundlerLoader::Instance()->ClearBundleDictionary();
    ConnectionManager::Instance()->Restart();
}

// ---- From page to page

// The fade takes all taps meanwhile.
void Self::GoToPage(Object& page) {
    if (turning_) turning_->Stop();
    TakeTaps(false);
    _fadeAnimObj->SetActive(true);
    Animator& fade = Animator::Of(*_fadeAnimObj);
    fade.speed = 1;
    fade.Play("change");
    turning_ = Run(After(kPageChange, [this, next = Handle(page)] {
        for (const auto& shown : pages_->Children()) shown->SetActive(false);
        next->SetActive(true);
        TakeTaps(true);
    }));
}

void Self::GoToPage(Phase next, Component& page) {
    phase = next;
    GoToPage(page.GetObject());
}

void Self::EULAConfirmed() { GoToPage(Phase::Born, *_story); }

void Self::ClickedOnBoard() {
    if (turning_) return;
    SoundManager::PlayTapSound();
    switch (phase) {
        case Phase::Born: GoToPage(Phase::SelectGender, *_genderPhase); break;
        case Phase::SelectRaceDes: GoToPage(Phase::SelectRace, *_racePhase); break;
        case Phase::SelectNameDes: GoToPage(phase, *_namePhase); break;
        case Phase::Finish1:
            SoundManager::PlayPhoneRingSound();
            GoToPage(Phase::Finish2, *_story);
            break;
        case Phase::Finish2: GoToPage(Phase::Finish3, *_story); break;
        case Phase::Finish3:
            onBoardClickEvent->SetActive(false);
            AnalyticsManager::LogCompleteOnboardingEvent();
            ReloadGame();
            break;
        default: break;
    }
    AnalyticsManager::LogCreateAccountPhaseEvent(phase);
}

void Self::GoBack() {
    SoundManager::PlayTapSound();
    if (phase == Phase::SelectRace) {
        GoToPage(Phase::SelectGender, *_genderPhase);
    } else if (phase == Phase::SelectNameDes) {
        _confirmButtons[kLook]->SetInteractable(true);
        GoToPage(Phase::SelectRace, *_racePhase);
    }
}

// ---- The three requests. While one is under way its page takes no taps: its answer decides where to go.

void Self::GenderConfirm() {
    SoundManager::PlayTapSound();
    _confirmButtons[kGender]->SetInteractable(false);
    TakeTaps(false);
    SetGenderRequest request;
    request.gender = _genderPhase->selectedGender;
    const auto answered = [this](const SetGenderResponse& answer, ApiState state) {
        TakeTaps(true);
        if (state != ApiState::Success) {
            AlertController::ShowBasicAlert("Oops", answer_handling::InfoOf(answer));
            return _confirmButtons[kGender]->SetInteractable(true);
        }
        answer_handling::ChangeUser([&](ZVUser& user) { user.genderType = answer.gender; });
        _confirmButtons[kLook]->SetInteractable(true);
        GoToPage(Phase::SelectRaceDes, *_story);
    };
    APIController::Instance()->PrivateApiRoutine(api::setGender, request, WhileExists(*this, answered));
}

void Self::RaceConfirmed() {
    SoundManager::PlayTapSound();
    _confirmButtons[kLook]->SetInteractable(false);
    TakeTaps(false);
    phase = Phase::SelectNameDes;
    _racePhase->StoreOutlookValues([this](bool success) {
        TakeTaps(true);
        if (success) return GoToPage(_namePhase->GetObject());
        AlertController::ShowBasicAlert("Oops", "An error in blend shape");
        _confirmButtons[kLook]->SetInteractable(true);
    });
}

void Self::NameSelected() {
    SoundManager::PlayTapSound();
    SetUsernameRequest request;
    request.username = _namePhase->nameInPut->Text();
    if (request.username.empty()) return AlertController::ShowBasicAlert("Oops", "User Name should not be empty.");
    if (CurrentPlayer()) request.suburb = CurrentPlayer()->suburb;
    _confirmButtons[kName]->SetInteractable(false);
    TakeTaps(false);
    const auto answered = [this](const SetUsernameResponse& answer, ApiState state) {
        TakeTaps(true);
        if (state != ApiState::Success || !answer.user) {
            if (answer_handling::CodeOf(answer) == int(ApiStatusCode::UserNameExists))
                AlertController::ShowBasicAlert("Oops", "This username already in use. Please try another one.");
            return _confirmButtons[kName]->SetInteractable(true);
        }
        answer_handling::CopyInto(CurrentPlayer(), answer.user);
        phase = Phase::Finish1;
        _namePhase->TakePhotoProcess();
        AnalyticsManager::LogSelectUsernameEvent(answer.user->userName.str());
    };
    APIController::Instance()->PrivateApiRoutine(api::registerSetName, request, WhileExists(*this, answered));
}

// ---- The picker of skin tones

void Self::SelectRace(int index) {
    RaceButtonClicked(index);
    GoToPage(Phase::SelectRaceDes, *_story);
}

void Self::RaceButtonClicked(int index) {
    if (index < 0 || index >= std::ssize(kSkinTones)) return;
    _racePhase->InitCustomiseCharacterPanel();  // it may not have been shown yet
    _racePhase->SkinColorChangeProcess(OnBoardingCosmeticType::Face, kSkinTones[index]);
}

}  // namespace client
