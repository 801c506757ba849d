#include "engine/services/videos.h"

namespace engine {

void Videos::Request(const std::string& customer) {
    queue_.Post([this, customer] {
        if (!loadError.empty()) return failedToLoad.Raise(loadError);
        customer_ = customer;
        loaded.Raise();
    });
}

void Videos::Show(const std::string& purpose) {
    if (!IsReady()) return;
    isShowing_ = true;
    const auto ended = [this, purpose](bool whole) { queue_.Post([this, purpose, whole] { End(purpose, whole); }); };
    play ? play(ended) : ended(true);
}

void Videos::End(const std::string& purpose, bool whole) {
    if (!std::exchange(isShowing_, false)) return;
    const std::string customer = std::exchange(customer_, "");
    if (whole && watched) watched(customer, purpose);
    if (whole) earned.Raise();
    closed.Raise();
}

}  // namespace engine
