// What every screen asks of the session. Each has an answer while the game restarts, too.
#pragma once

#include "client/net/tutorial.h"
#include "engine/signal.h"

namespace game {
struct ZVUser;
}

namespace client {

// Null while nobody is signed in; otherwise the store and the designs are there as well.
game::ZVUser* CurrentPlayer();
// Also before the designs are there: for what concerns the account only.
game::ZVUser* SignedInUser();

bool IsTutorialRunning();
// The player has touched something: may it react? Whatever the answer, the guides hear of it by TutorialTouches.
bool TutorialAllows(TouchTargetType target, std::string_view key = {});
// The same as a mere question, which leaves the guides alone.
bool TutorialWouldAllow(TouchTargetType target, std::string_view key = {});
engine::Event<TouchTargetType>& TutorialTouches();
void TellTutorial(TutorialPlayerAction action);

}  // namespace client
