#include <doctest/doctest.h>

#include "api/account/general_service.h"
#include "api/account/quorbit_account_service.h"
#include "api/account/user_service.h"
#include "api/economy/market_service.h"
#include "api/messages.h"
#include "api/property/other_property.h"
#include "api/property/place_service.h"
#include "api/property/property_auction_service.h"
#include "api/social/chat_service.h"
#include "api/social/other_social.h"
#include "base/json.h"
#include "design/config/default_config.h"
#include "design/config/feature_settings.h"
#include "design/design_summary.h"
#include "model/testing/test_context.h"
#include "model/user/user_ability.h"

using namespace game;

namespace {

std::string Error(ApiRequestBase& request, const RuleContext& context = TestContext()) {
    std::string error;
    return request.IsValid(context, error) ? "" : error;
}

}  // namespace

TEST_CASE("requests travel with all their fields, as JSON or as URL parameters") {
    CHECK(ToJson(HeartBeatRequest(), Absent::AsNull) ==
          R"({"useGemConvert":false,"languageType":0,"location":null,"addressData":null})");
    QueryRegionDataRequest region;
    region.regionCellIds = {1ull << 63, 7};
    CHECK(region.ToUrlParameters() ==
          "useGemConvert=False&languageType=0&regionCellIds%5B0%5D=9223372036854775808&regionCellIds%5B1%5D=7");
    LoadDesignsRequest designs;
    designs.designSummary = std::make_shared<ZVDesignSummary>();
    designs.designSummary->itemDesignLastUpdate = "x";
    CHECK(designs.ToUrlParameters() == "itemDesignLastUpdate=x");
}

TEST_CASE("an answer without a status is a success") {
    CHECK(FromJson<ApiResponseBase>("{}")->IsSuccess());
    CHECK_FALSE(FromJson<ApiResponseBase>(R"({"status":{"code":7}})")->IsSuccess());
    CHECK_FALSE(ApiResponseBase::ErrorResponse("x")->IsSuccess());
}

TEST_CASE("a message is an envelope with a text inside") {
    PusherMessage message;
    message.messageType = MessageType::UserMoving;
    message.pusherMessageData = "{}";
    CHECK(ToJson(message) == R"({"messageType":500,"data":"{}"})");
}

TEST_CASE("invalid requests say what is wrong") {
    SearchAuctionRequest auctions;
    CHECK(Error(auctions) == "All filters are empty. Please make sure at least one filter is used");
    auctions.MinArea = 10;
    auctions.MaxArea = 5;
    CHECK(Error(auctions) == "minArea cannot be greater than maxArea");

    SearchMarketPlaceItemRequest market;
    for (const auto& [count, error] : {std::pair{0, ""}, {100, ""}, {101, "fetchCount is too big"}}) {
        market.FetchCount = count;
        CHECK(Error(market) == error);
        CHECK(market.FetchCount == (count ? count : 20));
    }

    ChangeMemberRoleRequest role;
    role.conglomerateId = role.memberUserId = "x";
    for (int value = 1; value <= 5; ++value) {
        role.updatedMemberRole = static_cast<ConglomerateMemberRole>(value);
        CHECK(Error(role).empty() == (value > 1 && value < 5));
    }

    MergeRoomRequest merge;
    merge.googlePlaceId = merge.mainDivisionId = "x";
    CHECK(Error(merge) == "Room information is not correct");
}

TEST_CASE("chat messages have a length to keep") {
    auto config = std::make_shared<ZVDefaultConfig>();
    config->chatSetting = std::make_shared<ZVChatSetting>();
    config->chatSetting->chatMessageMinLength = 2;
    config->chatSetting->chatMessageMaxLength = 4;
    TestContext context;
    context.designs.config = config;
    SendMessageToGroupRequest chat;
    CHECK(Error(chat, context) == "Channel name must be provided.");
    chat.channelName = "en@3";
    CHECK(Error(chat, context) == "Message content must be provided.");
    for (const auto& [text, error] : {std::pair{"ж", "Message too short (message must be 2-4 characters)."},
                                      {"жжжж", ""},
                                      {"жжжжж", "Message too long (message must be 2-4 characters)."}}) {
        chat.message = text;
        CHECK(Error(chat, context) == error);
    }
}

TEST_CASE("linked accounts are copied for others") {
    Dict<OAuthPlatformUserInfo> accounts;
    CHECK_FALSE(FirebaseExtensions::HideSensitive(accounts).IsAbsent());
    accounts.Edit()["one"] = std::make_shared<OAuthPlatformUserInfo>();
    const auto copies = FirebaseExtensions::HideSensitive(accounts);
    (*accounts.Find("one"))->email = "mira@example.com";
    CHECK((*copies.Find("one"))->email.empty());
}

TEST_CASE("the rank worth showing") {
    struct Case {
        int64_t global, country, suburb;
        const char* label;
    };
    for (const auto& [global, country, suburb, label] :
         {Case{2000, 10, 1, "Global"}, {2001, 10, 1, "Kazakhstan"}, {300000, 1001, 1, "Esil"}}) {
        QueryUserRankResponse ranks;
        ranks.userRank = std::make_shared<UserRank>();
        ranks.userRank->country = "Kazakhstan";
        ranks.userRank->suburb = "Esil";
        ranks.userRank->globalRank = global;
        ranks.userRank->countryRank = country;
        ranks.userRank->suburbRank = suburb;
        CHECK(ranks.DesireRank().first == label);
    }
}
