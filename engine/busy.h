#pragma once

#include <atomic>

namespace engine {

// Held by work outside the main thread until its result is where the main thread finds it. A clock that runs as fast
// as it can stands still meanwhile, so that what a test sees does not depend on the load of the machine.
class Busy {
public:
    Busy() { ++count_; }
    Busy(const Busy&) : Busy() {}
    Busy& operator=(const Busy&) = default;
    ~Busy() { --count_; }

    static bool IsAnybody() { return count_ > 0; }

private:
    inline static std::atomic<int> count_ = 0;
};

}  // namespace engine
