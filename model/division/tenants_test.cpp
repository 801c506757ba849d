/*
 * Tests tenants together with the room they live in, since finished events and the choice of new
 * ones belong to ZVDivision. The fixture Let sets up a clock, a tenant "chef" and four event
 * designs; a test then changes the chef or the room and asks again. Doctest builds a new Let for
 * each test case, so no change carries over.
 */
#include "model/division/tenants.h"

#include <doctest/doctest.h>

#include "design/tables/tenant_design.h"
#include "model/division/division.h"
#include "model/testing/test_context.h"

using namespace game;

namespace {

struct Let {
    TestContext context;
    ZVDivision room;
    ZVSingleUserTenant chef;

    Let() {
        // A fixed time, so that lease lengths can be compared exactly.
        context.now = std::chrono::sys_days(std::chrono::year(2024) / 5 / 1);
        context.designs.tenants = TableOf<ZVTenantDesign>({R"({"tenantDesignId":"chef","tags":["cook"]})"});
        // The events differ in type, tags and requirement: "quest" has neither a tag of the chef's
        // nor a saying, and "stove" asks for a happiness of at least 50.
        context.designs.tenantEvents = TableOf<ZVTenantEventDesign>({
            R"({"tenantEventDesignId":"thanks","tenantEventType":3,"tags":["cook"],
                "tenantDivisionEventDesign":{"completePopupSaying":"Thanks, {0}! {"}})",
            R"({"tenantEventDesignId":"party","tenantEventType":2,"tags":["general"],
                "tenantDivisionEventDesign":{"completePopupSaying":"What a party, {0}!"}})",
            R"({"tenantEventDesignId":"stove","tenantEventType":2,"tags":["cook"],
                "eventHappenRequirementString":"happiness(tenant:#general#)>=50"})",
            R"({"tenantEventDesignId":"quest","tenantEventType":1,"tags":["other"]})",
        });
        // Comes after the tables are filled, as it works on what they hold.
        context.designs.Derive();
        chef.tenantDesignId = room.tenantDesignId = "chef";
        chef.happiness = 60;
    }

    // Neither checks that the event has a design nor that it is new, so tests can add unknown and
    // repeated ones.
    void Finish(const char* eventId, List<Text> arguments = {}) {
        auto event = std::make_shared<ZVFinishedTenantEvent>();
        event->tenantEventDesignId = eventId;
        event->arguments = arguments;
        room.currentTenantFinishedEvents.Edit().push_back(event);
    }
};

}  // namespace

TEST_CASE_FIXTURE(Let, "a tenant's happiness counts in requirements") {
    CHECK(chef.ReplacePredefinedSymbol("happiness(tenant:#general#)>=50") == "60>=50");
    // The room has no size, so sqm is 0 and the second half holds as well.
    CHECK(chef.IsMeetRequirement(context, "happiness(tenant:chef)>=60 && sqm<1", room));
    CHECK_FALSE(chef.IsMeetRequirement(context, "happiness(tenant:#general#)>60", room));
}

TEST_CASE_FIXTURE(Let, "a tenant is in use while living somewhere") {
    chef.leavingDate = context.now + std::chrono::seconds(90);
    // The lease still has 90 seconds to run, but without a room that does not count.
    CHECK_FALSE(chef.IsInUse(context));
    chef.livedInDivision = "r7";
    CHECK(chef.IsInUse(context));
    CHECK(chef.RemainingLeaseDuration(context) == 90);
    chef.leavingDate = context.now - std::chrono::milliseconds(500);
    CHECK_FALSE(chef.IsInUse(context));
    CHECK(chef.RemainingLeaseDuration(context) == -0.5);
}

TEST_CASE_FIXTURE(Let, "finished events tell their story") {
    Finish("thanks", {"Ann"});
    Finish("thanks");
    Finish("party", {"Ann"});
    Finish("quest");
    Finish("unknown");
    Finish("thanks");
    // Six events make three lines: "quest" has no saying, "unknown" has no design, and the last
    // "thanks" would repeat the second line.
    const std::vector<std::string> lines{"Thanks, Ann! {", "Thanks, {0}! {", "What a party, {0}!"};
    CHECK(room.FinishedTenantEventLogs(context) == lines);
    CHECK(context.reports.size() == 2);
    // The ids, unlike the lines, keep repeated and unknown events.
    CHECK(room.CurrentTenantFinishedEventDesignIds().size() == 6);
}

TEST_CASE_FIXTURE(Let, "events happen until all possible ones have") {
    CHECK(room.CanGenerateEvent(context, chef));
    Finish("party");
    CHECK(room.CanGenerateEvent(context, chef));  // the stove is left
    chef.happiness = 10;
    // "party" has happened and "stove" fails with 10>=50. "thanks" has not happened and shares the
    // chef's tag, but with type 3 it does not count here.
    CHECK_FALSE(room.CanGenerateEvent(context, chef));
    chef.happiness = 60;
    room.ongoingTenantEventDesignIds = {"stove"};
    // The chef is happy enough again, but "stove" is already going on.
    CHECK_FALSE(room.CanGenerateEvent(context, chef));
    room.ongoingTenantEventDesignIds = {};
    CHECK(room.CanGenerateEvent(context, chef));
    // Changes the room's tenant, not the chef: without a design for the room's tenant the answer
    // is no, and a report is made.
    room.tenantDesignId = "unknown";
    CHECK_FALSE(room.CanGenerateEvent(context, chef));
    CHECK(context.reports.front().statusCode == 20);
}

TEST_CASE("the list of applicants has its room's key") {
    CHECK(ZVUserDivisionApplicants("r7", {}, {}).ModelId() == "r7Applicants");
}
