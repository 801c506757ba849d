#include "engine/services/remote_config.h"

namespace engine {

RemoteConfig::RemoteConfig(MainQueue& queue, const std::filesystem::path& folder)
    : queue_(queue), active_(folder.empty() ? folder : folder / "remote_config_active") {
    if (!folder.empty()) offered = Settings(folder / "remote_config").Texts();
}

void RemoteConfig::Fetch(double cacheSeconds, std::function<void()> done) {
    const double now = clock ? clock() : 0;
    if (now - fetchedAt_ > cacheSeconds) {
        fetched_ = offered;
        fetchedAt_ = now;
    }
    queue_.Post(std::move(done));
}

bool RemoteConfig::Activate() {
    if (fetched_ == active_.Texts()) return false;
    active_.RemoveAll();
    for (const auto& [name, value] : fetched_) active_.SetText(name, value);
    active_.Save();
    return true;
}

std::string RemoteConfig::Text(const std::string& name) const {
    const auto fallback = defaults_.find(name);
    return active_.Text(name, fallback == defaults_.end() ? "" : fallback->second);
}

}  // namespace engine
