#include "server/city/people.h"

#include <cmath>

#include "atlas/chance.h"
#include "base/json.h"
#include "base/texts.h"
#include "model/division/division.h"
#include "model/map/place.h"
#include "model/user/user_audits.h"

namespace server {
namespace {

constexpr int kResidents = 24;

constexpr const char *kFair = "0.96,0.83,0.75", *kLight = "0.94,0.77,0.645", *kWarm = "0.9,0.705,0.55",
                     *kTan = "0.84,0.63,0.44", *kBrown = "0.6,0.39,0.26", *kDark = "0.49,0.315,0.22";

struct Portrayal {
    const char *name, *skin, *hair, *hairColour, *eyes, *clothes, *pants, *shoes;
    std::array<const char*, 3> paint;  // a woman's eye shadow, blush and lipstick; a man's beard and its colour
};

constexpr Portrayal kWomen[] = {
    {"Aigerim", kWarm, "long", "black", "brown", "linen", "jeans", "boots", {"rose", "peach", "coral"}},
    {"Bea", kFair, "curls", "red", "green", "sundress", "white", "ballet", {"none", "peach", "natural"}},
    {"Dana", kLight, "bob", "brown", "grey", "blazer", "pinstripe", "red", {"smoke", "none", "plum"}},
    {"Elif", kTan, "ponytail", "black", "brown", "mint", "slim", "sneakers", {"none", "rose", "natural"}},
    {"Greta", kFair, "braids", "blond", "blue", "hoodie", "shorts", "running", {"none", "peach", "natural"}},
    {"Juno", kBrown, "curls", "pink", "violet", "tee", "velvet", "boots", {"gold", "none", "plum"}},
    {"Kamila", kLight, "long", "blond", "grey", "night", "slim", "ballet", {"smoke", "rose", "red"}},
    {"Madina", kWarm, "braids", "black", "brown", "mint", "white", "ballet", {"rose", "rose", "coral"}},
    {"Pia", kLight, "short", "red", "blue", "linen", "jeans", "running", {"none", "none", "natural"}},
    {"Saule", kWarm, "bob", "grey", "brown", "captain", "pinstripe", "boots", {"none", "peach", "natural"}},
    {"Uma", kDark, "ponytail", "black", "brown", "sundress", "white", "red", {"gold", "berry", "red"}},
    {"Zarina", kTan, "tophat", "black", "green", "gold", "velvet", "red", {"gold", "berry", "plum"}},
};
constexpr Portrayal kMen[] = {
    {"Arman", kWarm, "crew", "black", "brown", "hoodie", "jeans", "sneakers", {"stubble", "black"}},
    {"Chidi", kDark, "curls", "black", "brown", "linen", "slim", "loafers", {"none", "black"}},
    {"Daulet", kTan, "short", "black", "brown", "lumber", "cargo", "boots", {"full", "black"}},
    {"Farid", kTan, "mop", "brown", "green", "blazer", "pinstripe", "loafers", {"moustache", "brown"}},
    {"Hiro", kLight, "long", "blue", "brown", "tee", "slim", "running", {"none", "black"}},
    {"Ilya", kFair, "short", "blond", "blue", "hoodie", "shorts", "sneakers", {"none", "blond"}},
    {"Leon", kBrown, "ponytail", "black", "grey", "captain", "velvet", "boots", {"full", "black"}},
    {"Nils", kFair, "crew", "blond", "blue", "lumber", "jeans", "boots", {"moustache", "blond"}},
    {"Olzhas", kWarm, "tophat", "black", "brown", "blazer", "pinstripe", "loafers", {"moustache", "black"}},
    {"Rustam", kTan, "mop", "grey", "grey", "linen", "cargo", "loafers", {"full", "grey"}},
    {"Timur", kLight, "short", "brown", "green", "tee", "cargo", "running", {"stubble", "brown"}},
    {"Yerlan", kWarm, "curls", "brown", "brown", "gold", "jeans", "red", {"none", "brown"}},
};
static_assert(std::size(kWomen) + std::size(kMen) == kResidents);

void Shape(UserLookConfig& look, std::uint32_t seed) {
    float UserLookConfig::* const values[] = {
        &UserLookConfig::eyebrowValue,        &UserLookConfig::eyeSizeValue,    &UserLookConfig::jawValue,
        &UserLookConfig::noseSizeValue,       &UserLookConfig::noseHeightValue, &UserLookConfig::chinValue,
        &UserLookConfig::mouthThinThickValue, &UserLookConfig::eyeDownUpValue,  &UserLookConfig::eyeCornerValue,
    };
    for (const auto value : values) look.*value = .25f + .5f * atlas::Chance(seed += 0x9e3779b9u);
}

Ref<const UserLookConfig> LookOf(const Portrayal& of, GenderType gender) {
    const auto id = [](const char* kind, const char* name) { return std::string(kind) + '_' + name; };
    auto look = std::make_shared<UserLookConfig>();
    Shape(*look, atlas::SeedOf(of.name));
    look->skinColorRGBString = of.skin;
    look->hairDesignId = id("hair", of.hair);
    look->hairColorDesignId = id("haircolor", of.hairColour);
    look->eyesDesignId = id("eyecolor", of.eyes);
    look->clothesDesignId = id("shirt", of.clothes);
    look->pantsDesignId = id("pants", of.pants);
    look->shoesDesignId = id("shoes", of.shoes);
    if (gender == GenderType::Male) {
        look->beardDesignId = id("beardstyle", of.paint[0]);
        look->beardColorDesignId = id("beardcolor", of.paint[1]);
        return look;
    }
    look->eyeShadowColor = id("eyeshadow", of.paint[0]);
    look->blusherColor = id("blush", of.paint[1]);
    look->lipColor = id("lipstick", of.paint[2]);
    return look;
}

std::vector<Resident> MakeResidents() {
    std::vector<Resident> all;
    const auto add = [&](const Portrayal& of, GenderType gender) {
        all.push_back({.userName = of.name, .genderType = gender, .look = LookOf(of, gender)});
    };
    for (const Portrayal& woman : kWomen) add(woman, GenderType::Female);
    for (const Portrayal& man : kMen) add(man, GenderType::Male);
    std::ranges::sort(all, {}, [](const Resident& resident) { return resident.userName.str(); });
    for (int i = 0; i < kResidents; ++i) {
        all[i].userId = "resident-" + std::to_string(i);
        all[i].place = (i * 7 + 5) % kResidents;  // not in the order of their names
    }
    return all;
}

void SetStack(ZVUser& user, const char* itemDesignId, int64_t count) {
    const auto stack = std::make_shared<ZVUserItem>();
    stack->userItemId = user.userId.str() + '-' + itemDesignId;
    stack->itemDesignId = itemDesignId;
    stack->storedCount = count;
    user.userItems.Edit()[stack->userItemId.str()] = stack;
}

}  // namespace

std::span<const Resident> AllResidents() {
    static const std::vector<Resident> all = MakeResidents();
    return all;
}

const Resident* FindResident(std::string_view userId) {
    const auto found = std::ranges::find(AllResidents(), Text(userId), &Resident::userId);
    return found == AllResidents().end() ? nullptr : &*found;
}

bool IsNameOfResident(std::string_view name) {
    const std::string wanted = Lowered(name);
    return std::ranges::any_of(AllResidents(),
                               [&](const Resident& resident) { return Lowered(resident.userName) == wanted; });
}

// The first is passed with a player's first rooms, the fifth in some days, the fifteenth in some weeks. Neighbours on
// the ladder overtake each other from day to day.
int64_t ScoreOf(const Resident& resident, UtcTime now) {
    constexpr double kOfNewcomer = 300'000, kFirstLead = 20'000, kSteepness = 3.1, kDrift = .4;
    const auto day = static_cast<std::uint32_t>(std::chrono::floor<std::chrono::days>(now).time_since_epoch().count());
    const double today = 1 + kDrift * (atlas::Chance(day * kResidents + resident.place) - .5);
    return static_cast<int64_t>(kOfNewcomer + kFirstLead * today * std::pow(1 + resident.place, kSteepness));
}

int32_t LevelOf(const Resident& resident) { return 2 + resident.place; }

Ref<ZVUser> FindPerson(const Player& asker, std::string_view userId) {
    if (const Resident* resident = FindResident(userId)) return SeenByOthers(*resident, asker);
    if (asker.user.userId == Text(userId)) return SeenByOthers(asker.user);
    const auto saved = asker.call.store.Find<SavedPlayer>(userId);
    return saved ? SeenByOthers(*saved->user) : nullptr;
}

// Each field is named, so that a new secret of the stored record stays one.
Ref<ZVUser> SeenByOthers(const ZVUser& player) {
    auto seen = std::make_shared<ZVUser>();
    seen->userId = player.userId;
    seen->userName = player.userName;
    seen->genderType = player.genderType;
    seen->userLookString = player.userLookString;
    seen->suburb = player.suburb;
    seen->city = player.city;
    seen->country = player.country;
    seen->languageType = player.languageType;
    seen->locationSharingType = player.locationSharingType;
    seen->messagePrivacyType = player.messagePrivacyType;
    seen->followingCount = player.followingCount;
    seen->followerCount = player.followerCount;
    seen->ownedDivisionCount = player.ownedDivisionCount;
    seen->userSelfScore = player.userSelfScore;
    seen->userDivisionScore = player.userDivisionScore;
    seen->conglomerateId = player.conglomerateId;
    seen->conglomerateName = player.conglomerateName;
    for (const char* id : {"cash", "savings", "xp"})
        if (const auto stack = player.GetUserItemByItemDesignId(id)) SetStack(*seen, id, stack->count());
    return seen;
}

Ref<ZVUser> SeenByOthers(const Resident& resident, const Player& asker) {
    auto seen = std::make_shared<ZVUser>();
    seen->userId = resident.userId;
    seen->userName = resident.userName;
    seen->genderType = resident.genderType;
    seen->userLookString = ToJson(*resident.look);
    seen->locationSharingType = LocationSharingType::SharedWithWorld;
    seen->suburb = asker.user.suburb;
    seen->city = asker.user.city;
    seen->country = asker.user.country;
    const int64_t score = ScoreOf(resident, asker.UtcNow()), level = LevelOf(resident);
    const int64_t cash = score / 5, savings = score / 7 * (resident.place % 3);
    seen->userSelfScore = cash + savings;
    seen->userDivisionScore = score - cash - savings;
    seen->ownedDivisionCount = 1 + resident.place;
    SetStack(*seen, "cash", cash);
    SetStack(*seen, "savings", savings);
    SetStack(*seen, "xp", 5 * level * (level - 1) + 2 * level * (1 + resident.place % 4));  // on the way to the next
    return seen;
}

std::vector<Ref<ZVDivision>> RoomsOfPerson(const Player& asker, std::string_view userId) {
    Places& places = asker.call.places;
    if (!FindResident(userId)) return places.RoomsOwnedBy(userId);
    std::vector<Ref<ZVDivision>> rooms;
    for (const auto& place : places.InRegion(asker.PlayerRegionCellId()))
        for (const auto& room : places.RoomsIn(place->googlePlaceId))
            if (room->ownerId == Text(userId)) rooms.push_back(room);
    return rooms;
}

}  // namespace server
