#pragma once

#include <string>

namespace engine {

// The device's language, such as "fr" or "zh-TW"; "en" when it tells none.
std::string SystemLanguage();
// False where people measure in miles.
bool UsesMetricSystem();
// Where keys are sorted, their texts stand in the order of the device's language: É beside E.
std::string SortKey(const std::string& text);
// What the device writes between groups of three digits: "1,000", "1.000", "1 000".
std::string GroupSeparator();

}  // namespace engine
