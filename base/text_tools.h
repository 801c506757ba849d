// Small operations on texts that rules and languages share.
#pragma once

#include <string>
#include <string_view>
#include <vector>

namespace base {

/// Only A to Z: rules must not depend on the device's language.
std::string LowerCase(std::string_view text);

/// Without blanks, tabs and line ends around it.
std::string_view Trim(std::string_view text);

/// Also gives the empty pieces; always at least one.
std::vector<std::string_view> Split(std::string_view text, std::string_view separator);

/// From left to right; what was put in is not searched again.
void ReplaceAll(std::string& text, std::string_view what, std::string_view by);

/// Lengths and hashes of texts that others see are counted in 16-bit units.
std::u16string ToUtf16(std::string_view text);

}  // namespace base
