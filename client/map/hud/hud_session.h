// What all parts of the head-up display ask of the session. Each has an answer while the game restarts, too.
#pragma once

#include "client/net/data_controller.h"
#include "client/net/tutorial.h"
#include "model/user.h"

namespace client {

// Null while nobody is signed in; otherwise the store and the designs are there as well.
inline game::ZVUser* CurrentPlayer() {
    const auto data = DataController::Instance();
    return data && data->IsDesignLoaded() ? data->CurrentUser() : nullptr;
}

inline bool TutorialAllows(TouchTargetType target) {
    TutorialInterface* tutorial = TutorialInterface::Current();
    return !tutorial || tutorial->AllowTouch(target, {});
}

}  // namespace client
