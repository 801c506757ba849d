#include "base/repeatable_run.h"

#include <fcntl.h>
#include <sys/mman.h>
#include <time.h>
#include <unistd.h>

#include <cmath>
#include <random>
#include <stdexcept>

namespace base {

using namespace std::chrono;

RepeatableRun::RepeatableRun(uint32_t seed, const std::filesystem::path& clockFile) : seed(seed) {
    const int file = open(clockFile.c_str(), O_RDWR | O_CREAT | O_CLOEXEC, 0600);
    const bool isThere = file >= 0 && ftruncate(file, sizeof *passed_) == 0;
    void* memory = isThere ? mmap(nullptr, sizeof *passed_, PROT_READ | PROT_WRITE, MAP_SHARED, file, 0) : MAP_FAILED;
    close(file);
    if (memory == MAP_FAILED) throw std::runtime_error("cannot keep the clock in " + clockFile.string());
    passed_ = static_cast<int64_t*>(memory);
    current_ = this;
}

RepeatableRun::~RepeatableRun() {
    current_ = nullptr;
    munmap(passed_, sizeof *passed_);
}

UtcTime RepeatableRun::Now() const {
    constexpr auto kBeginning = sys_days(2030y / May / 10) + 7h;  // noon in Astana
    return kBeginning + floor<milliseconds>(Passed() + duration<double>(clockError_));
}

microseconds RepeatableRun::Passed() const { return microseconds(std::atomic_ref(*passed_).load()); }

void RepeatableRun::Pass(double seconds) { std::atomic_ref(*passed_) += std::llround(seconds * 1e6); }

microseconds TimeSinceBoot() {
    if (const RepeatableRun* run = RepeatableRun::Current()) return run->Passed();
    timespec time{};
    clock_gettime(CLOCK_BOOTTIME, &time);
    return floor<microseconds>(seconds(time.tv_sec) + nanoseconds(time.tv_nsec));
}

static std::atomic<uint32_t> nextFixed = 0;  // 0: none is fixed

uint32_t FreshSeed() {
    if (RepeatableRun* run = RepeatableRun::Current()) return run->NextSeed();
    return nextFixed ? nextFixed++ : std::random_device()();
}

void FixSeeds() { nextFixed = 1; }

}  // namespace base
