#include "engine/device/location.h"

#include <algorithm>
#include <cmath>
#include <numbers>
#include <pugixml.hpp>

#include "base/values.h"

namespace engine {

namespace {

double Metres(const Fix& a, const Fix& b) {
    constexpr double kPerDegree = 111'320;
    const double squeeze = std::cos(a.latitude * std::numbers::pi / 180);
    return std::hypot(a.latitude - b.latitude, (a.longitude - b.longitude) * squeeze) * kPerDegree;
}

Fix Between(const Fix& a, const Fix& b, double share) {
    return {std::lerp(a.latitude, b.latitude, share), std::lerp(a.longitude, b.longitude, share),
            std::lerp(a.altitude, b.altitude, share), std::lerp(a.accuracy, b.accuracy, share)};
}

}  // namespace

void Location::Start() { status_ = isSwitchedOn && isPermitted ? Status::Initialising : Status::Failed; }

void Location::PutAt(double latitude, double longitude) {
    track_.clear();
    place_.latitude = latitude;
    place_.longitude = longitude;
}

void Location::WalkTo(double latitude, double longitude, double metresPerSecond) {
    Fix goal = place_;
    goal.latitude = latitude;
    goal.longitude = longitude;
    goal.time = Metres(place_, goal) / metresPerSecond;
    Fix start = place_;
    start.time = 0;
    Follow({start, goal});
}

void Location::Follow(std::vector<Fix> track) {
    track_ = std::move(track);
    trackStart_ = now_;
}

void Location::Update(double now) {
    now_ = now;
    if (!track_.empty()) {
        const double time = track_.front().time + now - trackStart_;
        const auto next = std::ranges::upper_bound(track_, time, {}, &Fix::time);
        if (next == track_.end()) {
            place_ = track_.back();
            track_.clear();
        } else {
            const Fix& last = *std::prev(next);
            place_ = Between(last, *next, (time - last.time) / (next->time - last.time));
        }
    }
    if (status_ == Status::Initialising) status_ = Status::Running;
    if (!isSwitchedOn || !isPermitted) status_ = status_ == Status::Running ? Status::Failed : status_;
    if (status_ != Status::Running) return;
    fix_ = place_;
    fix_.time = now;
}

std::vector<Fix> ReadTrack(const std::filesystem::path& file) {
    pugi::xml_document document;
    const auto result = document.load_file(file.c_str());
    std::vector<Fix> track;
    for (const auto& found : document.select_nodes("//*[local-name()='trkpt']")) {
        const pugi::xml_node point = found.node();
        const char* time = point.child_value("time");
        if (!*time) continue;
        track.push_back({point.attribute("lat").as_double(), point.attribute("lon").as_double(),
                         std::strtod(point.child_value("ele"), nullptr)});
        track.back().time = static_cast<double>(base::Date(time).Time().time_since_epoch().count()) / 1000;
    }
    if (track.empty())
        throw std::runtime_error(file.string() + ": " + (result ? "no track with times" : result.description()));
    std::ranges::stable_sort(track, {}, &Fix::time);
    return track;
}

}  // namespace engine
