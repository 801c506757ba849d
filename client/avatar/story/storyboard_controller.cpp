#include "client/avatar/story/storyboard_controller.h"

#include "client/avatar/story/create_player_scene_controller.h"
#include "client/frame/feature_manager.h"
#include "client/net/current.h"
#include "design/names/storage_names.h"
#include "model/user/user.h"

using namespace engine;

namespace client {

namespace {

using Phase = CreateAccountPhase;

constexpr double kReading = .7, kBeforeTap = 1;
constexpr float kSpeechPerLetter = .04f;

// The scene has columns at its top, in its middle and at its foot.
void MoveToSlot(Label& label, const char* slot) {
    Object& object = label.GetObject();
    object.SetParent(*object.FindInParents<CreatePlayerSceneController>()->GetObject().FindByName(slot));
}

}  // namespace

std::vector<std::string> StoryboardController::StoryContents(Phase phase) {
    const game::ZVUser* player = CurrentPlayer();
    const std::string city = player ? player->city.str() : "", name = player ? player->userName.str() : "";
    switch (phase) {
        case Phase::Born: return {"18 years ago...\n" + city + " hospital...", "A bright little baby was born..."};
        case Phase::SelectRaceDes: return {"Fast forward a few years....", "You graduate from college..."};
        case Phase::Finish2:
            return {"As you ponder about life after graduation.. Your phone rings...",
                    "Lawyer: “Hi " + name + ", I’m your wealthy uncle Belisor's Lawyer. ”",
                    "His left you a sizable trust inheritance of 300k for me to give to you upon graduation."};
        case Phase::Finish3: return {"Fantastic! Now you can fulfil your dream to become a Velmora Dravik!"};
        default: return {};
    }
}

void StoryboardController::Bind(Binder& binder) {
    BIND(binder, _image, _storyHospital, _storyCollege, _storyBackground);
}

void StoryboardController::OnEnable() {
    currentPhase = CreatePlayerSceneController::phase;
    currentStoryContent = StoryContents(currentPhase);
    if (_story && !currentStoryContent.empty()) Run(Tell());
}

void StoryboardController::OnDisable() {
    storyIndex = 0;
    if (!_story || !_storyBackground) return;
    for (Object* part :
         {&_story->GetObject(), &_tapToContinue->GetObject(), onBoardClickEvent.Get(), _storyBackground.Get(),
          _storyHospital->GetObject().Parent(), _storyCollege->GetObject().Parent()})
        part->SetActive(false);
    if (story3dBG) story3dBG->HideAll();
}

void StoryboardController::UpdateStory(const std::string& text, SpriteRef sprite) {
    _story->SetText(text);
    _image->GetObject().SetActive(sprite != nullptr);
    _image->SetSprite(std::move(sprite));
}

Routine StoryboardController::Faded() {
    while (_story->GetObject().Find<FadeInOutText>()->isAnimation) co_await NextFrame();
}

void StoryboardController::ShowNextLine() {
    const std::string& line = currentStoryContent[storyIndex];
    const bool isFirst = storyIndex++ == 0;
    UpdateStory(line, nullptr);
    MoveToSlot(*_story, isFirst ? "middleSlot" : "topSlot");
    _story->GetObject().SetActive(true);
    _story->GetObject().Find<FadeInOutText>()->FadeInText();
    if (isFirst) return;
    _fadeAnimator->speed = 1;
    if (storyIndex == 2) ShowStoryBG(FeatureManager::Show3DOnboardingCutscenes);
    story3dBG->LetLawyerSpeak(kSpeechPerLetter * static_cast<float>(line.size()));
}

Routine StoryboardController::Tell() {
    onBoardClickEvent->SetActive(false);
    _storyBackground->SetActive(true);
    ShowNextLine();
    const bool isLast = currentPhase == Phase::Finish3;
    if (isLast) {
        co_await Faded();
        co_await Seconds(kReading);
    }
    while (storyIndex < currentStoryContent.size()) {
        co_await Faded();
        co_await Seconds(kReading);
        _story->GetObject().Find<FadeInOutText>()->FadeOutText();
        co_await Faded();
        ShowNextLine();
    }
    _tapToContinue->SetStyle(GetRect().GetScreen().theme.GetText(isLast ? "storyLastHint" : "storyHint"));
    MoveToSlot(*_tapToContinue, isLast ? "middleSlot" : "bottomSlot");
    co_await Seconds(kBeforeTap);
    _tapToContinue->GetObject().SetActive(true);
    onBoardClickEvent->SetActive(true);
}

void StoryboardController::ShowStoryBG(bool threeD) {
    if (!threeD) {
        Image& picture = currentPhase == Phase::Born ? *_storyHospital : *_storyCollege;
        if (picture.GetPicture().empty()) picture.SetSprite(story3dBG->FlatPicture(currentPhase));
        return picture.GetObject().Parent()->SetActive(true);
    }
    _storyBackground->SetActive(false);
    story3dBG->PlayCard(currentPhase);
    if (currentPhase != Phase::Finish2 || !CurrentPlayer()) return;
    AssetBundlerLoader::Instance()->LoadSprite(
        game::S3StorageHelper::GetAvatarUrl(FeatureManager::AssetUrl, CurrentPlayer()->userId),
        WhenSpriteLoaded(GetObject(), [this](const SpriteRef& photo) { story3dBG->ShowPhoto(photo->GetBitmap()); }));
}

}  // namespace client
