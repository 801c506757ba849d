// A run that goes the same way each time, for scripts. While this object lives, chance follows from its seed, and the
// clock begins at a fixed date and moves only by Pass. Processes that name the same file share that clock.
#pragma once

#include <atomic>
#include <filesystem>

#include "base/values.h"

namespace base {

class RepeatableRun {
public:
    RepeatableRun(uint32_t seed, const std::filesystem::path& clockFile);  // throws std::runtime_error
    ~RepeatableRun();
    RepeatableRun(const RepeatableRun&) = delete;

    static RepeatableRun* Current() { return current_; }  // null in a game as players have it

    UtcTime Now() const;
    std::chrono::microseconds Passed() const;
    void Pass(double seconds);
    void SetClock(double seconds) { clockError_ = seconds; }  // so much too far ahead, for this process
    uint32_t NextSeed() { return seed * 1'000'003 + ++seedsGiven_; }

    const uint32_t seed;

private:
    inline static std::atomic<RepeatableRun*> current_ = nullptr;
    int64_t* passed_;  // microseconds, in the file
    std::atomic<double> clockError_ = 0;
    std::atomic<uint32_t> seedsGiven_ = 0;
};

// Since the computer's start, asleep or awake, and whatever its clock is set to.
std::chrono::microseconds TimeSinceBoot();

// For every generator whose draws a player can see. Not for secrets.
uint32_t FreshSeed();

// For tests: from here on the seeds are the same ones each time, also without a RepeatableRun.
void FixSeeds();

}  // namespace base
