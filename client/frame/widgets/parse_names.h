#pragma once

#include <algorithm>
#include <initializer_list>
#include <string_view>

namespace client {

// For the ParseText of an enumeration whose values count from `first`.
template <class Enum>
bool ParseName(std::string_view text, std::initializer_list<std::string_view> names, Enum& value, int first = 0) {
    const auto found = std::ranges::find(names, text);
    if (found == names.end()) return false;
    value = static_cast<Enum>(first + (found - names.begin()));
    return true;
}

}  // namespace client
