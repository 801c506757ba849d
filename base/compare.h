// A hash that is the same on every machine and in every run.
#pragma once

#include <cstdint>
#include <string_view>

namespace base::CompareExtension {

// Of the text's 16-bit units. Safe to store and to send, unlike std::hash.
int32_t GetDeterministicHashCode(std::string_view text);

}  // namespace base::CompareExtension
