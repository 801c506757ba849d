// Regions, the names of channels, what players type, and words with a fixed meaning.
#include <doctest/doctest.h>

#include <set>

#include "design/config/tutorial_phases.h"
#include "design/names/name_validators.h"
#include "design/names/place_helper.h"
#include "design/names/storage_names.h"
#include "design/names/vocabulary.h"
#include "design/tables/building_design.h"
#include "model/others/social.h"
#include "model/testing/test_context.h"

using namespace game;

namespace {

std::string Repeated(std::string_view text, int times) {
    std::string all;
    while (times-- > 0) all += text;
    return all;
}

}  // namespace

TEST_CASE("a region comes last among its neighbours, and none twice") {
    const struct {
        double lat, lng;
        size_t count;
    } cases[] = {{51.1759, 71.4386, 9}, {35.2643, 44.9999, 8}};  // a corner of the cube
    for (const auto& [lat, lng, count] : cases) {
        const uint64_t region = PlaceHelper::ToRegionId(lat, lng);
        CHECK((region & -region) == uint64_t(1) << 2 * (30 - 13));
        CHECK(PlaceHelper::ToRegionId(*PlaceHelper::Location(region)) == region);
        const auto around = PlaceHelper::AllNeighbourRegionIds(lat, lng);
        CHECK(around.back() == region);
        CHECK(around.size() == count);
        CHECK(std::set(around.begin(), around.end()).size() == count);
    }
}

TEST_CASE("distances along the earth") {
    const auto metres = [](double lat1, double lng1, double lat2, double lng2) {
        ZVLocation a, b;
        a.lat = lat1;
        a.lng = lng1;
        b.lat = lat2;
        b.lng = lng2;
        return PlaceHelper::DistanceInMeterBetween(a, b);
    };
    CHECK(metres(0, 0, 0, 1) == 111290);
    CHECK(metres(0, 0, 1, 0) == 111290);
    CHECK(metres(51.5, -0.12, 51.5, -0.11) == 692);
    CHECK_THROWS_AS(metres(NAN, 0, 0, 0), std::invalid_argument);
}

TEST_CASE("the street in a place's name") {
    const std::pair<const char*, const char*> cases[] = {{"12 Main Street, City", "Main Street "},
                                                         {"Harbour View, City", ""},
                                                         {"1 Stanley Rd", "Stanley Rd "},
                                                         {"1 Stanley Lane", "Stanley Lane "},
                                                         {"1 Stanley", ""},
                                                         {"5th St", ""},
                                                         {"Home, Main Street", ""}};
    for (const auto& [name, street] : cases) CHECK(PlaceHelper::GetAddressFromPlaceName(name) == street);
}

TEST_CASE("names of channels") {
    const std::pair<std::string, std::string> cases[] = {
        {PusherHelper::RegionChannelName(UINT64_MAX), "region-18446744073709551615"},
        {PusherHelper::PrivateConglomerateChannelName("my club"), "private-my_club"},
        {ChatHelper::CityChannelName("United States", "New York"), "United_States-New_York"},
        {ChatHelper::ChatChannelAppendIndex("en", 3), "en@3"},
        {ChatHelper::ChatChannelAppendIndex(Repeated("ж", 161), 0), Repeated("ж", 160) + "@0"},
        {ChatHelper::ChatChannelNameToReadableName("United_States-New_York@3"), "United States New York @3"},
        {ChatHelper::LanguageChannelName(LanguageType::esES), "eses"},
        {CryptographyHelper::CreateMD5("a"), "0cc175b9c0f1b6a831c399e269772661"},
    };
    for (const auto& [made, expected] : cases) CHECK(made == expected);

    const List<ZVFriendship> friendships{
        FromJson<ZVFriendship>(R"({"user1Id":"bob","user2Id":"ann","user1FriendStatus":1,"user2FriendStatus":1})"),
        nullptr, FromJson<ZVFriendship>(R"({"user1Id":"fan","user2Id":"ann","user1FriendStatus":1})")};
    const auto channels =
        PusherHelper::ChannelsToSubscribe(*FromJson<ZVUser>(R"({"userId":"ann"})"), friendships, 51, 71);
    REQUIRE(channels.size() == 12);
    CHECK(channels[0] == "private-GlobalBroadcastChannel");
    CHECK(channels[9] == PusherHelper::RegionChannelName(PlaceHelper::ToRegionId(51, 71)));
    CHECK(channels[10] == "private-ann");
    CHECK(channels[11] == "private-location-sharing-bob");
}

TEST_CASE("e-mail addresses") {
    for (const std::string& good :
         {std::string("a@b.c"), std::string("li@例え。テスト"), "a@" + Repeated("ж", 40) + ".рф"})
        CHECK_MESSAGE(SesEmailHelper::IsValidEmail(good), good);
    for (const std::string bad :
         {"", " ", "a@b", "a b@c.d", "@b.c", "a@b@c.d", "a@.c", "a@b.", "a@b..c", "a@\uFFFD.c", "a@b\u00A0c.d"})
        CHECK_MESSAGE(!SesEmailHelper::IsValidEmail(bad), bad);
    CHECK_FALSE(SesEmailHelper::IsValidEmail("a@" + Repeated("ж", 60) + ".рф"));  // too long once it is converted
}

TEST_CASE("names of players and guilds are measured in 16-bit units") {
    const struct {
        std::string name, asPlayer, asGuild;
    } cases[] = {
        {"", "Name cannot be null", "Conglomerate name cannot be null "},
        {"ж", "Name too short", "Conglomerate name is too short"},
        {"😃", "", ""},
        {Repeated("ж", 29), "", ""},
        {Repeated("😃", 15), "Name too long", ""},
        {"The Zevoz Urar Co", "Bad words in name", "Bad words in name"},
        {"the zevoz urar co", "", ""},
    };
    std::string message = "old";
    for (const auto& [name, asPlayer, asGuild] : cases) {
        CAPTURE(name);
        CHECK(QuorbitValidator::UserNameValidator(name, message) == asPlayer.empty());
        CHECK(message == asPlayer);
        CHECK(QuorbitValidator::ConglomerateNameValidator(name, message) == asGuild.empty());
        CHECK(message == asGuild);
    }
    CHECK_FALSE(QuorbitValidator::CanRequestJoinToConglomerate("applied", "own", message));
    CHECK(message == "You are already in a conglomerate");
    CHECK_FALSE(QuorbitValidator::CanRequestJoinToConglomerate("applied", "", message));
    CHECK(QuorbitValidator::CanRequestJoinToConglomerate("", "", message));
}

TEST_CASE("the tutorial steps back only within its chapter") {
    const auto may = [](int from, int to) {
        return TutorialHelper::IsValidPhaseToUpdate(TutorialPhase(from), TutorialPhase(to));
    };
    for (const auto& [from, to] : {std::pair{3, 5}, {3, 0}, {9, 9}, {18, 17}, {24, 20}, {25, 101}})
        CHECK(may(from, to));
    for (const auto& [from, to] : {std::pair{12, 12}, {16, 16}, {22, 19}, {4, 3}, {9, 3}, {25, 4}})
        CHECK_FALSE(may(from, to));
    CHECK_THROWS_AS(may(25, 25), std::out_of_range);
}

TEST_CASE("what rarities and levels are worth") {
    for (const auto& [level, rarity] : {std::pair{7, RarityType::Common},
                                        {8, RarityType::Common},
                                        {16, RarityType::Elite},
                                        {63, RarityType::Legendary},
                                        {900, RarityType::Legendary}})
        CHECK(RarityTypeExtension::FriendLevelToRarity(level) == rarity);
    CHECK(RarityTypeExtension::RarityToFriendLevel(RarityType::Special) == 48);
    CHECK(RarityTypeExtension::RarityToFriendLevel(RarityType::Legendary) == INT32_MAX);

    const TestContext context;
    ZVBuildingDesign hall;
    hall.tags = {"conglomerate"};
    for (const int32_t points : {1, 3, 10, 30, 100, 300, 1000, 0}) {
        ++hall.level;
        CHECK(BuildingDesignTags::RewardPointsCount(context, hall) == points);
        CHECK(RarityTypeExtension::ConglomerateTradingPrice(context, RarityType(hall.level)) ==
              (points ? points : 999999));
    }
    CHECK(context.reports.size() == 2);
}
