#pragma once

#include <algorithm>
#include <initializer_list>
#include <string_view>

namespace engine {

// For the ParseText of an enumeration whose values count from `first`: return ParseName(text, {"x", "y"}, value);
template <class Enum, class Names = std::initializer_list<std::string_view>>
bool ParseName(std::string_view text, const Names& names, Enum& value, int first = 0) {
    const auto found = std::ranges::find(names, text);
    if (found == std::end(names)) return false;
    value = static_cast<Enum>(first + (found - std::begin(names)));
    return true;
}

}  // namespace engine
