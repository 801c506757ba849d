// Numbers that may not fit where they go, and numbers as texts. Foreign data reach every rule, so a plain cast of a
// huge or undefined double, or a sum beyond its type, would be undefined behaviour.
#pragma once

#include <cmath>
#include <concepts>
#include <cstdint>
#include <limits>
#include <optional>
#include <stdexcept>
#include <string>
#include <string_view>
#include <type_traits>
#include <utility>

namespace base {

// Without its fraction. What does not fit becomes the nearest number that does; not-a-number becomes 0.
template <std::integral Int> constexpr Int Truncate(double value) {
    constexpr double least = double(std::numeric_limits<Int>::min());
    constexpr double beyond = 2.0 * double(Int(1) << (std::numeric_limits<Int>::digits - 1));
    if (value != value) return 0;
    if (value <= least) return std::numeric_limits<Int>::min();
    if (value >= beyond) return std::numeric_limits<Int>::max();
    return static_cast<Int>(value);
}

// The next whole number below or above, with the limits of Truncate.
template <std::integral Int> Int RoundDown(double value) { return Truncate<Int>(std::floor(value)); }
template <std::integral Int> Int RoundUp(double value) { return Truncate<Int>(std::ceil(value)); }

// The nearest number that fits.
template <std::integral Int> constexpr Int Saturate(int64_t value) {
    if (std::cmp_less(value, std::numeric_limits<Int>::min())) return std::numeric_limits<Int>::min();
    if (std::cmp_greater(value, std::numeric_limits<Int>::max())) return std::numeric_limits<Int>::max();
    return static_cast<Int>(value);
}

// Arithmetic that drops the bits that do not fit, as the seeded rules demand.
template <std::signed_integral Int> constexpr Int WrapAdd(Int a, Int b) {
    using Bits = std::make_unsigned_t<Int>;
    return static_cast<Int>(Bits(a) + Bits(b));
}
template <std::signed_integral Int> constexpr Int WrapSubtract(Int a, Int b) {
    using Bits = std::make_unsigned_t<Int>;
    return static_cast<Int>(Bits(a) - Bits(b));
}
template <std::signed_integral Int> constexpr Int WrapMultiply(Int a, Int b) {
    using Bits = std::make_unsigned_t<Int>;
    return static_cast<Int>(Bits(a) * Bits(b));
}

// Throws std::overflow_error when the sum does not fit.
template <std::signed_integral Int> constexpr Int CheckedAdd(Int a, Int b) {
    Int sum = 0;
    if (__builtin_add_overflow(a, b, &sum)) throw std::overflow_error("the sum does not fit");
    return sum;
}

// 0 where the divisor is 0.
template <std::signed_integral Int> constexpr Int DivideOrZero(Int a, Int b) {
    if (b == 0) return 0;
    return b == -1 ? WrapSubtract<Int>(0, a) : a / b;
}

// Nothing unless the whole text, blanks around it aside, is such a number: "-5", "+5", "007".
std::optional<int64_t> ParseWhole(std::string_view text);
template <std::integral Int> std::optional<Int> ParseWhole(std::string_view text) {
    const auto number = ParseWhole(text);
    if (!number || !std::in_range<Int>(*number)) return std::nullopt;
    return static_cast<Int>(*number);
}

// Nothing unless the whole text, blanks around it aside, is a decimal number: "2", "-.5", "+1.", "1e5".
// Too large ones are infinite.
std::optional<double> ParseDecimal(std::string_view text);

// The shortest digits that read back as the same number, never with an exponent: "0.00001".
std::string PlainDecimal(double value);

}  // namespace base
