// What happens by itself once its date has come. The server has no timer: whoever logs in, gives a sign of life or
// trades first settles all that is due, in the order of its dates, so that it makes no difference how late that is.
//
//     std::optional<DueEvent> NextInterest(Player& player);   // in subjects.h, and in the list in due.cpp
#pragma once

#include <functional>
#include <optional>

#include "base/values.h"

namespace server {

class Player;

struct DueEvent {
    game::UtcTime date;
    // Must not refuse, or nobody could log in any more. Afterwards its source names another event, or none.
    std::function<void()> settle;
};

// Gives the earliest event of its kind, also one to come. The player is the one who asks; the event may be anybody's.
using DueSource = std::optional<DueEvent> (*)(Player&);

void SettleDue(Player& player);

}  // namespace server
