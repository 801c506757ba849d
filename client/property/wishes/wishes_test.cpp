#include "client/map/guide/tip_notification_view.h"
#include "client/map/hud/main_scene_ui_controller.h"
#include "client/property/upgrade/sub_level_steps.h"
#include "client/property/wishes/tenant_event_controller.h"
#include "client/testing/property_stage.h"
#include "model/division/tenants.h"
#include "model/user/user.h"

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

TEST_CASE_FIXTURE(Wishes, "a wish for steps is reported only when the server has them") {
    house.SetCash(900'000);
    rooms[0]->ongoingTenantEventDesignIds = {"freshpaint"};
    server.On(api::increaseBuildingSubLevel, [](auto&, auto& answer) { answer.currentSubLevel = 2; });
    const auto steps = SubLevelSteps::Of(rooms[0]);
    steps->Take();
    steps->Take();
    events.TimeTick();
    steps->Send([](bool) {});
    events.TimeTick();
    Frames(2);
    steps->isChangingDesign = true;
    events.TimeTick();
    CHECK(server.Count(api::completeTenantEvent) == 0);

    server.Accept(api::completeTenantEvent);
    bool hasChanged = false;
    events.ReportBefore(rooms[0], [&] { hasChanged = true; });
    CHECK(server.Count(api::completeTenantEvent) == 1);
    CHECK_FALSE(hasChanged);
    Frames(2);
    CHECK(hasChanged);
    CHECK(rooms[0]->currentTenantFinishedEvents.size() == 1);
}

TEST_CASE("an answer begins a wish, finishes it at once, or is ignored") {
    using enum TenantEventType;
    const struct {
        TenantEventType type;
        bool isFinished;
        std::string title;
        std::size_t ongoing, finished;
        std::string said;
    } answers[] = {
        {DivisionEvent, false, "Chair", 1, 0, "Philosophy Student : Please."},
        {DivisionEvent, true, "Chair", 0, 1, "Philosophy Student : Thanks."},
        {DivisionEvent, false, "", 0, 0, ""},
        {MissionEvent, false, "Chair", 1, 0, ""},
        {LogEvent, false, "Chair", 0, 0, ""},
    };
    for (const auto& row : answers) {
        CAPTURE(&row - answers);
        Wishes stage;
        stage.templates.Create("MainSceneUI", stage.screen.Root());
        stage.server.On(api::tryGetTenantEvent, [&](auto&, auto& answer) {
            ZVTenantDivisionEventDesign wish;
            wish.tenantEventTitle = row.title;
            wish.startPopupSaying = "Please.";
            wish.completePopupSaying = "Thanks.";
            answer.tenantEventType = row.type;
            answer.isFinished = row.isFinished;
            answer.tenantEventDesignId = "softerchair";
            answer.eventDetail = ToJson(wish);
        });
        stage.events.draw = [draws = 0](int32_t) mutable { return draws++; };
        stage.events.CheckForTenantEvent();
        stage.events.Destroy();  // the player leaves the map before the answer
        stage.Frames(120);
        CHECK(stage.rooms[0]->ongoingTenantEventDesignIds.size() == row.ongoing);
        CHECK(stage.rooms[0]->currentTenantFinishedEvents.size() == row.finished);
        const bool speaks = stage.Get<TipNotificationView>("tipNotificationView").IsShown;
        CHECK((speaks ? stage.Get<engine::Label>("notificationText").Text() : "") == row.said);
    }
}
