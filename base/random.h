// Seeded random numbers. Client and server draw from the same seed, so the order and the number of draws are part of
// every rule that takes a generator: never draw for decoration from a generator of the rules.
#pragma once

#include <algorithm>
#include <cstddef>
#include <cstdint>
#include <utility>
#include <vector>

namespace base {

// Knuth's subtractive generator.
class SeededRandom {
public:
    // Another sequence each time.
    SeededRandom();
    explicit SeededRandom(int32_t seed);

    // At least 0 and below 1. One step of the sequence, as all others.
    double NextDouble();
    // At least 0 and below the limit.
    int32_t Next(int32_t limit);
    // At least `from` and below `limit`.
    int32_t Next(int32_t from, int32_t limit);

private:
    int32_t Step();

    int32_t state_[56];
    int32_t next_ = 0, nextSubtracted_ = 21;
};

namespace ListExtensions {

// One draw. Null only for an empty list, or when rounding leaves the running sum below the threshold.
template <class T, class Weight>
const T* RandomElementByWeight(const std::vector<T>& elements, const Weight& weight, SeededRandom& random);

// `count` different elements in the order of the draws; all of them in their own order, without a draw, when there are
// no more than that.
template <class T, class Weight>
std::vector<T> RandomElementByWeight(std::vector<T> elements, const Weight& weight, size_t count, SeededRandom& random);

template <class T> void Shuffle(std::vector<T>& list, SeededRandom& random);

}  // namespace ListExtensions

namespace detail {

// The position picked among the weights; their number when none is.
size_t PickByWeight(const std::vector<int32_t>& weights, SeededRandom& random);

template <class T, class Weight>
size_t PickElement(const std::vector<T>& elements, const Weight& weight, SeededRandom& random) {
    std::vector<int32_t> weights;
    weights.reserve(elements.size());
    for (const T& element : elements) weights.push_back(weight(element));
    return PickByWeight(weights, random);
}

}  // namespace detail

template <class T, class Weight> const T* ListExtensions::RandomElementByWeight(const std::vector<T>& elements,
                                                                                const Weight& weight,
                                                                                SeededRandom& random) {
    const size_t picked = detail::PickElement(elements, weight, random);
    return picked < elements.size() ? &elements[picked] : nullptr;
}

template <class T, class Weight>
std::vector<T> ListExtensions::RandomElementByWeight(std::vector<T> elements, const Weight& weight, size_t count,
                                                     SeededRandom& random) {
    if (count >= elements.size()) return elements;
    std::vector<T> result;
    while (result.size() < count) {
        const size_t picked = std::min(detail::PickElement(elements, weight, random), elements.size() - 1);
        result.push_back(std::move(elements[picked]));
        elements.erase(elements.begin() + static_cast<std::ptrdiff_t>(picked));
    }
    return result;
}

template <class T> void ListExtensions::Shuffle(std::vector<T>& list, SeededRandom& random) {
    for (size_t left = list.size(); left > 1; --left)
        std::swap(list[size_t(random.Next(int32_t(left)))], list[left - 1]);
}

}  // namespace base
