#pragma once

#include <string>

namespace engine {

class Binder;

// When and how many particles come, whatever they look like. Base of Particles, in space, and of Sprinkler, on the
// interface. The members are also attributes in templates.
class ParticleSystem {
public:
    virtual ~ParticleSystem() = default;

    float startDelay = 0;  // seconds
    float duration = 0;    // seconds in which `rate` holds
    bool loops = false;    // it holds until Stop
    int burst = 0;         // so many come at once, at the beginning
    float rate = 0;        // and so many a second
    int maxParticles = 1000;

    void Play();                         // from the beginning
    void Stop() { isPlaying_ = false; }  // no more come; those in the air fly on
    bool IsPlaying() const { return isPlaying_; }
    float Seconds() const { return startDelay + duration + Lifetime(); }  // from Play until the last one is gone

    virtual float Lifetime() const = 0;  // of the longest-lived particle
    virtual void SetMaterial(const std::string& material) = 0;

protected:
    // How many are to be made in this frame, with `alive` in the air.
    int Due(double delta, int alive);
    void BindTiming(Binder& binder);

private:
    bool isPlaying_ = false, hasBurst_ = false;
    double time_ = 0, owed_ = 0;
};

}  // namespace engine
