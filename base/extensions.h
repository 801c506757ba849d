// Small operations on lists of anything.
#pragma once

#include <algorithm>
#include <cstdint>
#include <vector>

#include "base/random.h"

namespace base {

namespace EnumExtensions {

// One draw among the values 0 or 1 to `last` of an enumeration without gaps.
template <class Enum> Enum RandomEnum(Enum last, bool includeDefault, SeededRandom& random) {
    const int32_t first = includeDefault ? 0 : 1;
    return Enum(first + random.Next(0, int32_t(last) - first + 1));
}

}  // namespace EnumExtensions

namespace ZVExtensions {

// Grows whenever any of the records changes.
int64_t CollatedVersion(const auto& records) {
    int64_t sum = 0;
    for (const auto& record : records) sum += record ? record->ModelVersion : 0;
    return sum;
}

}  // namespace ZVExtensions

namespace GeneralHelper {

// Which of the pictures that differ by amount is shown: the one of the first threshold above the value, else the one
// of the largest. 0 without thresholds.
inline int32_t GetVariantValue(int64_t value, std::vector<int32_t> values) {
    if (values.empty()) return 0;
    std::ranges::sort(values);
    return *std::upper_bound(values.begin(), values.end() - 1, value);
}

}  // namespace GeneralHelper

}  // namespace base
