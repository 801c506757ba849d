// Tells the player that requests have failed, with as few alerts as will do: when the line goes down, all requests
// under way fail together, and every heartbeat after them.
#pragma once

#include <memory>
#include <string>
#include <vector>

namespace client {

enum class AfterFailure { GoOn, Reload };  // once the player has dismissed the alert

class FailureAlerts {
public:
    struct Failure {
        std::string title, text;
        std::string details;  // folded away; may be empty
        std::string info;     // as in the answer's status: failures with the same one share an alert
    };

    // Nothing more is shown while an alert waits to reload the game.
    void Show(const Failure& failure, AfterFailure after);
    bool IsShown() const;

private:
    struct Shown;
    std::vector<std::shared_ptr<Shown>> shown_;
};

}  // namespace client
