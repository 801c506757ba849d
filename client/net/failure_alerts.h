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

    // Each frame. A reload is owed until the player has dismissed its alert: one that was hidden comes again.
    void Update();
    // The player has dismissed it, but not every scene can begin the game anew: the map does it after them.
    bool IsReloadDue() const { return isReloadDue_; }
    void Forget();  // the game begins anew

private:
    struct Shown;
    void Open(const std::shared_ptr<Shown>& shown);

    std::vector<std::shared_ptr<Shown>> shown_;
    bool isReloadDue_ = false;
};

}  // namespace client
