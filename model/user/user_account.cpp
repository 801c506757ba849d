// The player's linked accounts, and the look that a new player starts with.
#include <stdexcept>

#include "base/texts.h"
#include "design/config/player_defaults.h"
#include "model/others/shared_user.h"
#include "model/user/user.h"
#include "model/user/user_look.h"

namespace game {
namespace {

// Each row pairs a field of the look with the field of the defaults that fills it, both as member
// pointers, so one loop in Fill serves all parts. A further part needs only a further row.
struct DefaultPart {
    Text UserLookConfig::* part;
    Text ZVUserDefault::* design;
};

constexpr DefaultPart femaleParts[] = {
    {&UserLookConfig::hairDesignId, &ZVUserDefault::femaleDefaultHairDesignId},
    {&UserLookConfig::clothesDesignId, &ZVUserDefault::femaleDefaultClothesDesignId},
    {&UserLookConfig::pantsDesignId, &ZVUserDefault::femaleDefaultPantsDesignId},
    {&UserLookConfig::shoesDesignId, &ZVUserDefault::femaleDefaultShoesDesignId},
    {&UserLookConfig::blusherColor, &ZVUserDefault::blushDefaultDesignId},
    {&UserLookConfig::eyeShadowColor, &ZVUserDefault::eyeshadowDefaultDesignId},
    {&UserLookConfig::lipColor, &ZVUserDefault::lipstickDefaultDesignId},
};
constexpr DefaultPart maleParts[] = {
    {&UserLookConfig::hairDesignId, &ZVUserDefault::maleDefaultHairDesignId},
    {&UserLookConfig::clothesDesignId, &ZVUserDefault::maleDefaultClothesDesignId},
    {&UserLookConfig::pantsDesignId, &ZVUserDefault::maleDefaultPantsDesignId},
    {&UserLookConfig::shoesDesignId, &ZVUserDefault::maleDefaultShoesDesignId},
    {&UserLookConfig::beardDesignId, &ZVUserDefault::beardDefaultDesignId},
    {&UserLookConfig::beardColorDesignId, &ZVUserDefault::beardColorDefaultDesignId},
};
// Filled for Unknown as well as for both genders, so a part listed here needs no row in the tables
// above.
constexpr DefaultPart commonParts[] = {
    {&UserLookConfig::hairColorDesignId, &ZVUserDefault::hairColorDefaultDesignId},
    {&UserLookConfig::eyesDesignId, &ZVUserDefault::eyeDefaultDesignId},
};

// Assigns a default only where the part is still empty, so a choice already made stays. The array
// comes by reference so that its length is deduced; the result tells whether a part was assigned.
template <size_t count>
bool Fill(UserLookConfig& look, const ZVUserDefault& userDefault, const DefaultPart (&parts)[count]) {
    bool filled = false;
    for (const auto& [part, design] : parts) {
        if (!(look.*part).empty()) continue;
        look.*part = userDefault.*design;
        filled = true;
    }
    return filled;
}

// The byte after the last of the UTF-8 character that begins here.
size_t CharacterEnd(const std::string& text, size_t at) {
    // The first byte is stepped over untested, then the continuation bytes, whose top two bits are
    // 10. A two-byte character at 0 thus ends at 2.
    do ++at;
    while (at < text.size() && (text[at] & 0xC0) == 0x80);
    return at;
}

// The first byte of the last UTF-8 character.
size_t LastCharacter(const std::string& text) {
    // The text must not be empty: size_t is unsigned, so the first step back from 0 would wrap.
    size_t at = text.size();
    do --at;
    while (at > 0 && (text[at] & 0xC0) == 0x80);
    return at;
}

}  // namespace

bool ZVUser::GiveDefaultForMissiongParts(const ZVUserDefault& userDefault) {
    // The work is done on a copy, so the held look is still untouched when an unhandled genderType
    // throws below.
    const auto held = GetUserLookConfig();
    const auto look = held ? Clone(*held) : std::make_shared<UserLookConfig>();
    bool filled = false;
    if (genderType == GenderType::Female) filled = Fill(*look, userDefault, femaleParts);
    else if (genderType == GenderType::Male) filled = Fill(*look, userDefault, maleParts);
    else if (genderType != GenderType::Unknown) throw std::invalid_argument("genderType");
    // With || in place of |= the common parts would be skipped whenever a gendered part had been
    // filled.
    filled |= Fill(*look, userDefault, commonParts);
    SetUserLookConfig(look);
    return filled;
}

std::string ZVUser::GetAuthPlatformString() const {
    std::string names;
    for (const auto& [provider, account] : platformUserInfo)
        if (account) names += ", " + account->signInProvider.str();
    // Each name was added with a comma and a space before it, so ", a, b" becomes "a, b"; an empty
    // string stays empty.
    return names.erase(0, 2);
}

std::vector<Text> ZVUser::SignInProviders() const {
    std::vector<Text> providers;
    if (!email.empty()) providers.emplace_back("quorbit");
    for (const auto& [provider, account] : platformUserInfo) providers.emplace_back(provider);
    return providers;
}

// Keeps the first and last character of the name around six stars, whatever its length: "anna"
// becomes "a******a". The test for an empty name must come first, as LastCharacter needs at least
// one byte.
std::string ZVUser::HashedEmail() const {
    const auto parts = Split(email, "@");
    const std::string name(parts.front());
    if (name.empty()) return "*";
    return name.substr(0, CharacterEnd(name, 0)) + "******" + name.substr(LastCharacter(name)) + "@" +
           std::string(parts.back());
}

}  // namespace game
