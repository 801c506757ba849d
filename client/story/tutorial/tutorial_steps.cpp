#include "client/app/script/script.h"
#include "client/net/current.h"
#include "client/story/tutorial/tutorial_manager.h"
#include "engine/ui/screen.h"

namespace client {

namespace {

// The middle of what is lifted out of the shade.
engine::Vec2 ShownPoint(ScriptedPlayer& player) {
    player.WaitUntil("something to tap", [] {
        const TutorialRequiredObject* object = TutorialManager::Instance()->RequiredObject();
        return object && object->standIn;
    });
    const engine::Rect& rect = TutorialManager::Instance()->RequiredObject()->GetRect();
    const engine::Vec2 middle = rect.ScreenArea().Middle();
    return {middle.x, rect.GetScreen().Size().y - middle.y};
}

// Taps the words away until the player is shown what to do.
void HearOut(ScriptedPlayer& player, game::TutorialPhase phase) {
    const auto manager = TutorialManager::Instance();
    const auto isHere = [&] { return manager->CurrentPhase() == phase; };
    player.WaitUntil("the tutorial's step", isHere);
    player.WaitUntil("the end of the story", [&] {
        if (!isHere() || manager->CurrentTutorialBlock()->isDisplaying) return true;
        for (const char* words : {"\"Tap to continue\"", "contentContianer"})
            if (player.HasLooked() && player.Sees(words)) player.Tap(words);
        player.Wait(.1);
        return false;
    });
    player.Wait(.4);
}

void DoAsToldUntil(ScriptedPlayer& player, game::TutorialPhase goal) {
    const auto manager = TutorialManager::Instance();
    while (manager->CurrentPhase() < goal) {
        const auto phase = *manager->CurrentPhase();
        HearOut(player, phase);
        player.Tap(ShownPoint(player));
        player.WaitUntil("the tutorial's next step", [&] { return manager->CurrentPhase() != phase; });
        player.Wait(1);  // a new level may be celebrated first
    }
    HearOut(player, goal);
}

}  // namespace

void AddTutorialSteps(ScriptSteps& steps) {
    steps.Add("hear step PHASE out", [](ScriptedPlayer& player, const Words& words) {
        HearOut(player, static_cast<game::TutorialPhase>(words.Number(0)));
    });
    steps.Add("do as told until step PHASE", [](ScriptedPlayer& player, const Words& words) {
        DoAsToldUntil(player, static_cast<game::TutorialPhase>(words.Number(0)));
    });
    steps.Add("tap what she shows", [](ScriptedPlayer& player, const Words&) { player.Tap(ShownPoint(player)); });
    steps.Add("tap what she shows twice", [](ScriptedPlayer& player, const Words&) {
        const engine::Vec2 point = ShownPoint(player);
        for (int i = 0; i < 2; ++i) player.Tap(point);
    });
    steps.Add("skip the tutorial", [](ScriptedPlayer& player, const Words&) {
        player.WaitUntil("the map", [] { return TutorialPanelController::instance.Exists(); });
        player.Wait(.1);
        if (IsTutorialRunning()) TutorialManager::Instance()->SkipTutorial();
    });
    steps.AddCondition("the tutorial at step PHASE", [](ScriptedPlayer&, const Words& words) {
        const auto tutorial = TutorialManager::Instance();
        return tutorial && tutorial->CurrentPhase() == static_cast<game::TutorialPhase>(words.Number(0));
    });
    steps.AddCondition("the tutorial", [](ScriptedPlayer&, const Words&) { return IsTutorialRunning(); });
    steps.AddCondition("the story told", [](ScriptedPlayer&, const Words&) {
        const auto tutorial = TutorialManager::Instance();
        return tutorial && tutorial->CurrentTutorialBlock() && tutorial->CurrentTutorialBlock()->isDisplaying;
    });
}

}  // namespace client
