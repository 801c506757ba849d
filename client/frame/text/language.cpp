#include "client/frame/text/language.h"

#include <span>

#include "client/frame/text/translate.h"
#include "design/names/storage_names.h"
#include "engine/device/locale.h"

using game::LanguageType;

namespace client {

namespace {

// The first name also stands for values without one.
template <class Enum> std::string NameOf(std::span<const char* const> names, Enum value) {
    const auto index = static_cast<std::size_t>(value);
    return names[index < names.size() ? index : 0];
}

std::string NameOf(LanguageType language) {
    const std::string_view name = game::LanguageName(language);
    return std::string(name.empty() ? game::LanguageName(LanguageType::en) : name);
}

}  // namespace

LanguageType CurrentLanguage() { return LanguageOf(engine::SystemLanguage()); }

LanguageType LanguageOf(std::string_view systemLanguage) {
    const std::string_view language = systemLanguage.substr(0, systemLanguage.find('-'));
    if (language == "fr") return LanguageType::fr;
    if (language != "zh") return LanguageType::en;
    for (const char* traditional : {"-TW", "-HK", "-MO", "-Hant"})
        if (systemLanguage.find(traditional) != std::string_view::npos) return LanguageType::zhTW;
    return LanguageType::zhCN;
}

std::string S3FileName(LanguageType language) { return NameOf(language) + ".json"; }

std::string ToPurifyLanguageKey(LanguageType language) {
    return language == LanguageType::esES ? "eses" : NameOf(language).substr(0, 2);
}

std::string ToCrowdinLanguageKey(LanguageType language) {
    std::string name = NameOf(language);
    return name.size() > 2 ? name.insert(2, "-") : name;
}

std::string EnumToString::ToReadableString(game::AttributeType type) {
    static constexpr const char* kNames[] = {"None", "Comfort",  "Commerce", "Entertainment",
                                             "Food", "Industry", "Luxury",   "Technology"};
    return Translate(NameOf(kNames, type));
}

std::string EnumToString::ToReadableString(game::RarityType type) {
    static constexpr const char* kNames[] = {"None", "Common", "Elite",   "Unique",
                                             "Epic", "Hero",   "Special", "Legendary"};
    return Translate(NameOf(kNames, type));
}

}  // namespace client
