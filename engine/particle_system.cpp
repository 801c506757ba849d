#include "engine/particle_system.h"

#include <algorithm>

#include "engine/template.h"

namespace engine {

void ParticleSystem::Play() {
    isPlaying_ = true;
    hasBurst_ = false;
    time_ = -startDelay;
    owed_ = 0;
}

int ParticleSystem::Due(double delta, int alive) {
    if (!isPlaying_) return 0;
    const double before = std::max(0.0, time_);
    time_ += delta;
    if (time_ < 0) return 0;
    if (!std::exchange(hasBurst_, true)) owed_ += burst;
    owed_ += rate * std::max(0.0, (loops ? time_ : std::min<double>(time_, duration)) - before);
    isPlaying_ = loops || time_ < duration;
    const int due = static_cast<int>(owed_);
    owed_ -= due;
    return std::clamp(maxParticles - alive, 0, due);
}

void ParticleSystem::BindTiming(Binder& binder) {
    BIND(binder, startDelay, duration, loops, burst, rate, maxParticles);
}

}  // namespace engine
