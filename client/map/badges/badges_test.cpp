#include "client/map/badges/badges.h"

#include "api/account/user_service.h"
#include "client/property/sample_building.h"
#include "client/testing/client_stage.h"
#include "client/testing/fake_server.h"
#include "design/designs.h"
#include "design/tables/research_design.h"
#include "design/tables/task_design.h"
#include "model/user/user.h"
#include "model/user/user_items.h"
#include "model/user/user_side_tables.h"
#include "model/user/user_tasks.h"

using namespace client;
using namespace engine;
using namespace game;

namespace {

struct Badges : ClientStage {
    Badges() {
        house.SetCash(0);
        Make(R"(<Object><BadgeController giftSprite="🎁" upgradeSprite="🔨" jobSprite="alert"/></Object>)");
    }
    void Listen(const std::string& types, const std::string& more = "") {
        templates.Define("Tab", "<Object><BadgeListener meetTypes='" + types + "' " + more +
                                    "/><Use template='Badge' name='badgeImage'/></Object>");
        badge = templates.Create("Tab", screen.Root())->FindInTree<Image>(true).at(0);
    }
    std::string Shown() const { return badge->GetObject().IsActive() ? badge->GetPicture() : ""; }
    std::string AfterAPass() {
        Frames(10 * 60);
        return Shown();
    }
    void Give(const std::string& id, int64_t count) {
        const auto stack = std::make_shared<ZVUserItem>();
        stack->userItemId = stack->itemDesignId = id;
        stack->storedCount = count;
        house.data.CurrentUser()->userItems.Edit()[id] = stack;
    }

    SampleBuilding house{"m"};
    FakeServer server;
    Image* badge = nullptr;
};

}  // namespace

TEST_CASE_FIXTURE(Badges, "a badge is lit for as long as one of its types is, with the picture of one that is") {
    house.Room(1, 1)->giftRewardString = "cash=500";
    Listen("GIFT UPGRADE JOB");
    CHECK(Shown() == "🎁");
    BadgeController::instance->RefreshBadge(BadgeType::JOB);
    CHECK(Shown() == "🎁");
    house.SetCash(1'000'000);
    CHECK(AfterAPass() == "🎁");
    house.Room(1, 1)->ResetTenantGift();
    CHECK(AfterAPass() == "🔨");
    house.SetCash(0);
    CHECK(AfterAPass() == "");
}

TEST_CASE_FIXTURE(Badges, "a listener for one time does not hear of what follows") {
    Listen("GIFT", "TriggerOnce='true'");
    house.Room(1, 1)->giftRewardString = "cash=500";
    CHECK(AfterAPass() == "");
}

TEST_CASE_FIXTURE(Badges, "an item is new until it has been looked at") {
    Give("sofa", 1);
    Listen("NEW_ITEM");
    CHECK(Shown() == "alert");
    for (const auto& item : house.data.CurrentUser()->GetUserInventoryItems(house.data))
        house.data.ItemDesignUnlocked()->checkedDesignIds.Edit().push_back(item->itemDesignId);
    CHECK(AfterAPass() == "");
}

TEST_CASE_FIXTURE(Badges, "research beckons when it can be paid, until the player has seen the list") {
    Give("researchpoint", 0);
    Listen("RESEARCH");
    CHECK(Shown() == "");
    Give("researchpoint", 10'000);
    house.SetCash(100'000'000);
    CHECK(AfterAPass() == "alert");
    settings.SetInt(std::string(ZVResearchDesign::LOCAL_RESEARCH_HASH),
                    ZVResearchDesign::GetHashCode(ZVResearchDesign::GetValidDesignsForCurrentUser(house.data)));
    CHECK(AfterAPass() == "");
}

TEST_CASE_FIXTURE(Badges, "achievements are fetched until they have come once") {
    server.Refuse(api::listUserAchievement, "Not now.");
    Listen("ACHIEVEMENT");
    BadgeController::instance->RefreshBadge(BadgeType::ALL);
    Frames(3);
    CHECK(server.Count(api::listUserAchievement) == 1);

    const auto reached = std::make_shared<ZVAchievement>();
    reached->achievementDesignId =
        house.data.GetDesigns().achievements.FindAll([](const auto&) { return true; }).front()->achievementDesignId;
    reached->achievementProcessValue = 1'000'000'000;
    server.On(api::listUserAchievement, [&](const auto&, auto& answer) { answer.achievements = {reached}; });
    CHECK(AfterAPass() == "alert");
    CHECK(AfterAPass() == "alert");
    CHECK(server.Count(api::listUserAchievement) == 2);
}
