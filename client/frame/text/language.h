// Which language the game speaks, and what that is called elsewhere.
#pragma once

#include <string>
#include <string_view>

#include "model/enums.h"

namespace client {

// The device's language if there is a file for it, else English.
game::LanguageType CurrentLanguage();
game::LanguageType LanguageOf(std::string_view systemLanguage);  // of "fr-CA", "zh-TW", ...

std::string S3FileName(game::LanguageType language);            // "zhCN.json"
std::string ToPurifyLanguageKey(game::LanguageType language);   // "zh"
std::string ToCrowdinLanguageKey(game::LanguageType language);  // "zh-CN"

// Translated names.
namespace EnumToString {
std::string ToReadableString(game::AttributeType type);
std::string ToReadableString(game::RarityType type);
}  // namespace EnumToString

}  // namespace client
