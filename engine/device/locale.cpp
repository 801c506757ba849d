#include "engine/device/locale.h"

#include <SDL_locale.h>
#include <SDL_stdinc.h>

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

}  // namespace engine
