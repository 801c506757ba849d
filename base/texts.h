// Plain work on texts, as the string languages of the designs demand it: blind, and the same in every language.
#pragma once

#include <string>
#include <string_view>
#include <vector>

namespace base {

// Without blanks, tabs and line ends around it.
std::string_view Trimmed(std::string_view text);

// The letters of all alphabets in lower case; all else stays. The number of bytes may change.
std::string Lowered(std::string_view text);

// Strictly, as readers of JSON are: no overlong forms, no halves of 16-bit pairs.
bool IsUtf8(std::string_view text);

// The parts between the separators, empty ones too: one more than there are separators. They point into the text.
std::vector<std::string_view> Split(std::string_view text, std::string_view separator);

// Every occurrence, from left to right, wherever it stands. Nothing changes when `what` is empty.
std::string Replaced(std::string_view text, std::string_view what, std::string_view by);

// Lengths and hashes of texts that others see are counted in 16-bit units.
std::u16string ToUtf16(std::string_view text);

// The start of the text, with at most so many 16-bit units. No character is cut in two.
std::string_view FirstUnits(std::string_view text, size_t count);

}  // namespace base
