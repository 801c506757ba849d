#include "engine/device/locale.h"

#include <SDL_locale.h>
#include <SDL_stdinc.h>
#include <langinfo.h>
#include <locale.h>

#include <cstring>
#include <string_view>

namespace engine {

namespace {

struct Preferred {
    std::string language = "en", country;
};

Preferred ReadPreferred() {
    Preferred result;
    if (SDL_Locale* locales = SDL_GetPreferredLocales()) {
        if (locales->language) result.language = locales->language;
        if (locales->country) result.country = locales->country;
        SDL_free(locales);
    }
    return result;
}

}  // namespace

std::string SystemLanguage() {
    const Preferred preferred = ReadPreferred();
    return preferred.country.empty() ? preferred.language : preferred.language + "-" + preferred.country;
}

bool UsesMetricSystem() {
    static const std::string country = ReadPreferred().country;
    return country != "US" && country != "LR" && country != "MM";
}

std::string SortKey(const std::string& text) {
    static const locale_t device = newlocale(LC_CTYPE_MASK | LC_COLLATE_MASK, "", nullptr);
    if (!device) return text;  // the device names a language that it does not have
    std::string key(strxfrm_l(nullptr, text.c_str(), 0, device), '\0');
    strxfrm_l(key.data(), text.c_str(), key.size() + 1, device);
    return key;
}

std::string GroupSeparator() {
    const locale_t device = newlocale(LC_NUMERIC_MASK | LC_CTYPE_MASK, "", nullptr);
    if (!device) return ",";
    const bool isUnicode = std::string_view(nl_langinfo_l(CODESET, device)) == "UTF-8";
    const std::string separator = isUnicode ? nl_langinfo_l(THOUSEP, device) : "";
    freelocale(device);
    return separator.empty() ? "," : separator;
}

}  // namespace engine
