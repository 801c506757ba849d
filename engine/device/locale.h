#pragma once

#include <string>

namespace engine {

// The device's language, such as "fr" or "zh-TW"; "en" when it tells none.
std::string SystemLanguage();
// False where people measure in miles.
bool UsesMetricSystem();

}  // namespace engine
