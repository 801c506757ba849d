#pragma once

#include <future>

#include "client/figure/person.h"
#include "engine/signal.h"

namespace client {

// Keeps the Figure on its object in the wanted cuts. What is new is built on a worker; the old stays until it is there.
class Outfit : public engine::Component {
public:
    bool hasCoarseLevels = true;
    engine::Signal worn;  // the figure has all that was wanted

    void Wear(const models::Cuts& cuts);
    void Reshape(const models::FaceShape& shape);  // shows in this frame
    const models::Cuts& Wanted() const { return wanted_; }
    bool IsWaiting() const { return coming_.valid(); }

    void OnLateUpdate(const engine::Frame&) override;

private:
    models::Cuts wanted_;
    std::future<std::vector<engine::Figure::Level>> coming_;
};

}  // namespace client
