#include "base/random.h"

#include <cstdlib>
#include <numeric>

#include "base/numbers.h"
#include "base/repeatable_run.h"

namespace base {
namespace {

constexpr int32_t largest = 2147483647;

}  // namespace

SeededRandom::SeededRandom() : SeededRandom(int32_t(FreshSeed())) {}

SeededRandom::SeededRandom(int32_t seed) {
    const int32_t subtraction = seed == std::numeric_limits<int32_t>::min() ? largest : std::abs(seed);
    int32_t previous = 161803398 - subtraction, current = 1;
    state_[0] = 0;
    state_[55] = previous;
    for (int i = 1; i < 55; ++i) {
        int32_t& entry = state_[21 * i % 55];
        entry = current;
        current = WrapSubtract(previous, current);
        if (current < 0) current = WrapAdd(current, largest);
        previous = entry;
    }
    for (int round = 0; round < 4; ++round)
        for (int i = 1; i < 56; ++i) {
            state_[i] = WrapSubtract(state_[i], state_[1 + (i + 30) % 55]);
            if (state_[i] < 0) state_[i] = WrapAdd(state_[i], largest);
        }
}

int32_t SeededRandom::Step() {
    if (++next_ >= 56) next_ = 1;
    if (++nextSubtracted_ >= 56) nextSubtracted_ = 1;
    int32_t result = WrapSubtract(state_[next_], state_[nextSubtracted_]);
    if (result == largest) --result;
    if (result < 0) result = WrapAdd(result, largest);
    return state_[next_] = result;
}

double SeededRandom::NextDouble() { return Step() * (1.0 / largest); }

int32_t SeededRandom::Next(int32_t limit) { return Truncate<int32_t>(NextDouble() * limit); }

int32_t SeededRandom::Next(int32_t from, int32_t limit) {
    return WrapAdd(from, Truncate<int32_t>(NextDouble() * (double(limit) - from)));
}

size_t detail::PickByWeight(const std::vector<int32_t>& weights, SeededRandom& random) {
    const int32_t total = std::accumulate(weights.begin(), weights.end(), int32_t(0), CheckedAdd<int32_t>);
    const double threshold = random.NextDouble() * total;
    float sum = 0;  // single precision decides who is picked at the edges
    size_t picked = 0;
    while (picked < weights.size() && threshold > (sum += float(weights[picked]))) ++picked;
    return picked;
}

}  // namespace base
