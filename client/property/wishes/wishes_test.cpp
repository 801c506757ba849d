#include "client/property/wishes/tenant_event_controller.h"
#include "client/testing/property_stage.h"
#include "model/tenants.h"
#include "model/user.h"

using namespace client;
using namespace game;

namespace {

struct Wishes : PropertyStage {
    TenantEventController& events = screen.Root().Add<TenantEventController>();
    std::vector<Ref<ZVDivision>> rooms;

    Wishes() : PropertyStage("mmmmmm") {
        for (int number = 1; number <= 6; ++number) house.Let(1, number)->tenantDesignId = "student";
        rooms = house.data.CurrentUserDivisions();
    }
};

}  // namespace

TEST_CASE_FIXTURE(Wishes, "rooms ask for a wish in turn until one misses, and one question at a time") {
    std::vector<int32_t> limits;
    events.draw = [&](int32_t limit) {
        limits.push_back(limit);
        return limits.size() == 3;
    };
    rooms[0]->tenantLeavingDate = house.data.UtcNow() - std::chrono::minutes(1);
    rooms[1]->currentTenantFinishedEvents.Edit() = {std::make_shared<ZVFinishedTenantEvent>()};
    rooms[2]->ongoingTenantEventDesignIds = {"softerchair"};
    events.CheckForTenantEvent();
    const int32_t level = house.data.CurrentUser()->Level();
    REQUIRE(level < 10);
    CHECK(limits == std::vector{14 * level, 4 * level, 4 * level});
    CHECK(server.Count(api::tryGetTenantEvent) == 1);

    events.draw = [](int32_t) { return 1; };
    rooms[1]->tenantDesignId = rooms[2]->tenantDesignId = rooms[3]->tenantDesignId = "greataunt";  // who never misses
    events.CheckForTenantEvent();
    CHECK(server.Count(api::tryGetTenantEvent) == 2);

    events.draw = [](int32_t) { return 0; };
    for (int i = 0; i < 5; ++i) rooms[i]->ongoingTenantEventDesignIds = {"softerchair"};
    events.CheckForTenantEvent();
    CHECK(server.Count(api::tryGetTenantEvent) == 2);
}

TEST_CASE_FIXTURE(Wishes, "a met wish is reported once, and counts only when the server agrees") {
    ZVDivision& room = *rooms[0];
    room.ongoingTenantEventDesignIds = {"softerchair"};
    events.TimeTick();
    CHECK(server.requests.empty());

    room.attributes.Edit()["comfort"] = 100;
    server.Refuse(api::completeTenantEvent, "No.");
    events.TimeTick();
    CHECK(room.ongoingTenantEventDesignIds.empty());
    Frames(40);
    AlertController::Instance().DismissAllAlerts();
    Frames(40);
    events.TimeTick();
    CHECK(server.Count(api::completeTenantEvent) == 1);
    CHECK(room.ongoingTenantEventDesignIds.size() == 1);
    CHECK(room.currentTenantFinishedEvents.empty());

    server.Accept(api::completeTenantEvent);
    Frames(30 * 60);
    events.TimeTick();
    room.ongoingTenantEventDesignIds = {"softerchair"};  // an older record of the room comes in
    events.TimeTick();
    Frames(2);
    CHECK(server.Count(api::completeTenantEvent) == 2);
    CHECK(room.ongoingTenantEventDesignIds.empty());
    CHECK(room.currentTenantFinishedEvents.size() == 1);
}
