// Redraws what shows a record when the record has changed, whoever changed it:
//
//     tracker.AddTracker(division, [this] { ShowRent(); });
//     Run(tracker.CheckEnumerator());   // in OnEnable
#pragma once

#include <functional>
#include <string>

#include "base/record.h"
#include "engine/routine.h"

namespace client {

class ModelUpdateTracker {
public:
    static constexpr double updateFrequency = 0.2;  // seconds

    // Replaces what was tracked under the same id; a record without one cannot be tracked.
    void AddTracker(game::Ref<const game::Record> record, std::function<void()> action);
    void RemoveTracker(const game::Record& record);
    void Cleanup() { _trackers.clear(); }

    // Runs until its owner stops it. Looks at once, then at regular times; each action once at most each time.
    engine::Routine CheckEnumerator();

private:
    struct Tracker {
        std::string id;
        game::Ref<const game::Record> Object;
        std::function<void()> Action;
        int64_t lastValue;

        bool HasChanged();
    };
    void Check();

    std::vector<std::shared_ptr<Tracker>> _trackers;  // shared with a running check
};

}  // namespace client
