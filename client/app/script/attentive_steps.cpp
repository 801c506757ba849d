// A player who attends to whatever comes up on the way: celebrations, questions, and people with something to say.
#include "client/app/script/script.h"

namespace client {

namespace {

bool TapIfSeen(ScriptedPlayer& player, const char* widget) {
    const Sighting seen = LookFor(player.GetGame().screen, widget);
    if (!seen.object || !player.HasLooked()) return false;
    player.Tap(seen.point);
    return true;
}

class Attention {
public:
    void Attend(ScriptedPlayer& player) {
        if (isAtLeaderboard_ && TapIfSeen(player, "closeLeaderboard")) isAtLeaderboard_ = false;
        // What is lifted out of the shade while somebody speaks wants to be tapped before the words.
        else if (player.TextOf("tutorialText").ends_with("next to your portrait.") &&
                 TapIfSeen(player, "leaderboardButton"))
            isAtLeaderboard_ = true;
        else
            for (const char* other :
                 {"\"Tap to continue\"", "\"No, I don't.\"", "ZVAlertPanel/\"No\"", "contentContianer"})
                if (TapIfSeen(player, other)) return;
    }

private:
    bool isAtLeaderboard_ = false;
};

}  // namespace

void AddAttentiveSteps(ScriptSteps& steps) {
    steps.Add("attend to what comes up from now on", [](ScriptedPlayer& player, const Words&) {
        player.whileWaiting = [&player, attention = Attention()]() mutable { attention.Attend(player); };
    });
}

}  // namespace client
