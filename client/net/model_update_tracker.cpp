#include "client/net/model_update_tracker.h"

#include <algorithm>
#include <stdexcept>
#include <utility>

#include "client/frame/component_extensions.h"

namespace client {

bool ModelUpdateTracker::Tracker::HasChanged() {
    if (Object->ModelVersion <= lastValue) return false;
    lastValue = Object->ModelVersion;
    return true;
}

void ModelUpdateTracker::AddTracker(game::Ref<const game::Record> record, std::function<void()> action) {
    if (!record || record->ModelId().empty()) return;
    const auto tracker =
        std::make_shared<Tracker>(std::string(record->ModelId()), record, std::move(action), record->ModelVersion);
    const auto same = std::ranges::find(_trackers, tracker->id, &Tracker::id);
    if (same == _trackers.end()) _trackers.push_back(tracker);
    else *same = tracker;
}

void ModelUpdateTracker::RemoveTracker(const game::Record& record) {
    std::erase_if(_trackers, [&](const auto& tracker) { return tracker->id == record.ModelId(); });
}

void ModelUpdateTracker::Check() {
    // Actions may add and remove trackers, and one that fails must not end the watch over the others.
    for (const auto trackers = _trackers; const auto& tracker : trackers)
        if (tracker->HasChanged()) TryInvoke(tracker->Action);
}

engine::Routine ModelUpdateTracker::CheckEnumerator() {
    for (;;) {
        Check();
        co_await engine::Seconds(updateFrequency);
    }
}

}  // namespace client
