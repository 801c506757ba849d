// Tells a scene that nobody has played for a while, asked once a frame.
#pragma once

#include <chrono>
#include <utility>

#include "base/game_time.h"

namespace client {

// No window hears that the computer has slept, nor that its clock was set, which game time hangs on since the login.
class AbsenceWatch {
public:
    static constexpr auto kStaleAfter = std::chrono::minutes(3);  // then the player has to log in again

    bool HasBeenAway() {
        const base::UtcTime before = std::exchange(lastFrame_, base::DateTimeHelper::UtcNow(0));
        return std::chrono::abs(lastFrame_ - before) >= kStaleAfter;
    }

private:
    base::UtcTime lastFrame_ = base::DateTimeHelper::UtcNow(0);  // by the device's clock
};

}  // namespace client
