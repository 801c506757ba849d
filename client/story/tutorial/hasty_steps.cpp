// A newcomer who cannot wait: taps twice and beside, opens and closes, and has a bad line. Still the tutorial must end.
#include "base/random.h"
#include "base/repeatable_run.h"
#include "client/app/script/script.h"
#include "client/app/script/steady_line.h"
#include "client/net/current.h"
#include "client/story/tutorial/tutorial_manager.h"
#include "engine/ui/screen.h"
#include "model/user/user.h"

using namespace engine;
using game::TutorialPhase;

namespace client {

namespace {

// Plays the tutorial with moves drawn by chance, and decides for as long as it lives what becomes
// of each request on the player's line. Needs a player that has such a line and that outlives it.
class HastyNewcomer {
public:
    HastyNewcomer(ScriptedPlayer& player, int32_t seed) : player_(player), random_(seed), lineRandom_(seed + 1) {
        player.Line()->fateOf = [this](const web::Request&) { return NextFate(); };
    }
    // The function set in the constructor holds this object's address, so it must be gone before
    // the object is.
    ~HastyNewcomer() { player_.Line()->fateOf = nullptr; }

    void FollowToTheEnd();

private:
    SteadyLine::Fate NextFate();
    bool IsFree() const;
    void Move();
    void DoWhatIsAsked(const TutorialManager& tutorial);
    void Try(const std::string& step);
    void TapBeside();
    bool TapIfSeen(const std::string& widget);
    void Tap(Vec2 point);

    Screen& GetScreen() { return player_.GetGame().screen; }
    bool Happens(double chance) { return random_.NextDouble() < chance; }

    ScriptedPlayer& player_;
    // Two sequences, so that the number of requests sent does not shift the moves drawn for the
    // player.
    base::SeededRandom random_, lineRandom_;
};

// A lost request starts the game anew; the way back to the map is left in peace.
SteadyLine::Fate HastyNewcomer::NextFate() {
    using enum SteadyLine::Fate::Loss;
    // Both numbers are drawn before the scene is looked at, so each request uses up exactly two,
    // whatever becomes of it.
    const double draw = lineRandom_.NextDouble(), delay = 2 * lineRandom_.NextDouble();
    // Outside the map, and for three requests in five on it, the line behaves well.
    if (player_.GetGame().scenes.Current() != "MainScene" || draw > .4) return {};
    // Of all requests on the map 10% are refused, 1.5% get lost on the way out and 1.5% lose their
    // answer. The remaining 27% below .4 are merely late, by less than 2.
    return {delay, draw < .1 ? Refused : draw < .115 ? Request : draw < .13 ? Answer : None};
}

// The phase in the player's data turns to Finish only with the server's answer, so the last update
// must have arrived too, not just the last step been played.
bool HastyNewcomer::IsFree() const {
    return !IsTutorialRunning() && player_.GetGame().scenes.Current() == "MainScene" && CurrentPlayer() &&
           CurrentPlayer()->tutorialPhase == TutorialPhase::Finish;
}

void HastyNewcomer::FollowToTheEnd() {
    constexpr int kMostMoves = 1500;
    for (int moves = 0; !IsFree(); ++moves) {
        // The pauses average .5, so the limit stands for waits of about 750 in all. It turns an
        // endless tutorial into a failure of the script.
        if (moves == kMostMoves) player_.Fail("the tutorial does not end");
        Move();
        player_.Wait(.2 + random_.NextDouble() * .6);
    }
}

void HastyNewcomer::Move() {
    // Questions and notices go before anything else, and one tap on them is the whole move.
    for (const char* answer : {"\"Ok\"", "\"Retry\"", "\"No\"", "\"Tap to continue\""})
        if (TapIfSeen(answer)) return;
    // The chances are drawn in turn, so each applies to what the ones before have left: 15% tap
    // beside, and 3% of the other 85%, about 2.6%, press Escape.
    if (Happens(.15)) return TapBeside();
    if (Happens(.03)) return player_.Press("Escape");
    const auto tutorial = TutorialManager::Instance();
    if (!tutorial || !tutorial->CurrentTutorialBlock()) return;
    if (Happens(.01)) return player_.RestartGame();
    // While the step is displaying, its deed is awaited. Before that the story is still being
    // told, and a tap on its panel brings the next line.
    if (tutorial->CurrentTutorialBlock()->isDisplaying) DoWhatIsAsked(*tutorial);
    else TapIfSeen("contentContianer");
}

void HastyNewcomer::DoWhatIsAsked(const TutorialManager& tutorial) {
    // The phase may be read without a test because Move has made sure that there is a current
    // block.
    switch (*tutorial.CurrentPhase()) {
        case TutorialPhase::NotStarted:
            if (!TapIfSeen("maleGenderToggle") || !TapIfSeen("usernameInputField")) return;
            // The tap on the field may not have taken effect; without a field that listens, the
            // name would be typed into nothing.
            if (GetScreen().IsTyping()) player_.Type("Anton");
            TapIfSeen("\"Confirm\"");
            return;
        case TutorialPhase::HelloWorld: {
            const Vec2 middle = GetScreen().Size() * .5f;
            return player_.Swipe(middle, middle + Vec2{80, 0});
        }
        case TutorialPhase::TapOnExtruded:
            // An open sheet is closed first. A building is tapped only once the tutorial has named
            // some, as before that there is nothing to aim at.
            if (!TapIfSeen("close") && !tutorial.lockedTouchPlaceId.empty()) Try("tap the nearest affordable building");
            return;
        // One time in five the newcomer closes the sheet instead of buying.
        case TutorialPhase::BuyBuilding: TapIfSeen(Happens(.2) ? "close" : "purchaseButton"); return;
        case TutorialPhase::SignContract:
            if (player_.Sees("signatureArea")) Try("swipe signatureArea right");
            return;
        case TutorialPhase::CollectItem:
            if (!player_.Sees("signatureArea")) Try("tap an item within reach");
            return;
        default: break;
    }
    const TutorialRequiredObject* wanted = tutorial.RequiredObject();
    if (!wanted || !wanted->standIn) return;
    const Vec2 middle = wanted->GetRect().ScreenArea().Middle();
    // The two measure height from opposite edges: on a screen 800 high, a middle at 100 is tapped
    // at 700.
    Tap({middle.x, GetScreen().Size().y - middle.y});
}

// A late refusal may come in between.
void HastyNewcomer::Try(const std::string& step) try { player_.Do(step); } catch (const PlayFailure& failure) {
    // Only a step that was tried in vain is forgiven, since a later move can try it again. Other
    // failures go on to the script.
    if (std::string(failure.what()).find("in vain") == std::string::npos) throw;
}

void HastyNewcomer::TapBeside() {
    constexpr float kFinger = 50;  // points; skipping would end it all
    const Vec2 size = GetScreen().Size();
    const Vec2 point{float(random_.NextDouble()) * size.x, float(random_.NextDouble()) * size.y};
    const Sighting skip = LookFor(GetScreen(), "skipButton");
    // A point exactly 50 away is still left out. Without a skip button in sight, all points will
    // do.
    if (!skip.object || (skip.point - point).Length() > kFinger) player_.Tap(point);
}

// Tells whether the widget was seen and tapped, not whether the tap had an effect.
bool HastyNewcomer::TapIfSeen(const std::string& widget) {
    const Sighting seen = LookFor(GetScreen(), widget);
    if (seen.object) Tap(seen.point);
    return seen.object;
}

void HastyNewcomer::Tap(Vec2 point) {
    player_.Tap(point);
    // The second tap hits the same point, even if the first has already put something else there.
    if (Happens(.3)) player_.Tap(point);
}

}  // namespace

void AddHastySteps(ScriptSteps& steps) {
    steps.Add("follow Imrelda in haste", [](ScriptedPlayer& player, const Words&) {
        // Checked before the newcomer is made, because its constructor already reaches for the
        // line.
        if (!player.Line()) throw PlayFailure("a hasty newcomer needs --seed");
        // The temporary lives to the end of the statement, so the line is released only after the
        // tutorial has ended, or when a failure leaves it. The same seed draws the same numbers.
        HastyNewcomer(player, int32_t(base::RepeatableRun::Current()->seed)).FollowToTheEnd();
    });
}

}  // namespace client
