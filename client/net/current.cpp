#include "client/net/current.h"

#include "client/net/data_controller.h"
#include "model/user/user.h"

namespace client {

game::ZVUser* SignedInUser() {
    const auto data = DataController::Instance();
    return data ? data->CurrentUser() : nullptr;
}

game::ZVUser* CurrentPlayer() {
    game::ZVUser* user = SignedInUser();
    return user && DataController::Instance()->IsDesignLoaded() ? user : nullptr;
}

bool IsTutorialRunning() {
    const TutorialInterface* tutorial = TutorialInterface::Current();
    return tutorial && tutorial->CurrentPhase();
}

engine::Event<TouchTargetType>& TutorialTouches() {
    static engine::Event<TouchTargetType> touches;
    return touches;
}

bool TutorialAllows(TouchTargetType target, std::string_view key) {
    TutorialTouches().Raise(target);
    return TutorialWouldAllow(target, key);
}

bool TutorialWouldAllow(TouchTargetType target, std::string_view key) {
    const TutorialInterface* tutorial = TutorialInterface::Current();
    return !tutorial || tutorial->AllowTouch(target, key);
}

void TellTutorial(TutorialPlayerAction action) {
    if (TutorialInterface* tutorial = TutorialInterface::Current()) tutorial->TutorialActionIn(action);
}

}  // namespace client
