#include "client/frame/alerts/standard_alerts.h"
#include "client/map/pinned.h"
#include "client/map/spirits/spirit_followers.h"
#include "client/testing/map_stage.h"
#include "model/user/user.h"

using namespace engine;
using namespace client;
using namespace std::chrono_literals;

namespace {

struct SpiritStage : MapStage {
    std::vector<Handle<SpiritBrain>>& spirits = SpiritFollowers::instance->allSpirites;

    void Give(const char* id, std::chrono::seconds left) {
        const auto spirit = std::make_shared<game::ZVSpiritOnUser>();
        spirit->spiritId = spirit->spiritDesignId = id;
        spirit->expiredDate = data.UtcNow() + left;
        data.CurrentUser()->NewUserSpiritDataReceive({spirit});
    }
};

}  // namespace

TEST_CASE_FIXTURE(SpiritStage, "a spirit floats on a circle around the player until the date that it has now") {
    City().MoveOrigin(FromStart({300, 0, -200}));
    Give("goldenhour", -1min);
    Give("without a design", -1min);
    Wait(.5);
    REQUIRE(spirits.size() == 2);
    const Handle<SpiritBrain> golden = spirits.front();
    const Vec3 offset = golden->GetObject().position - Scene().player->position;
    CHECK(std::hypot(offset.x, offset.z) == doctest::Approx(8).epsilon(.01));

    Give("goldenhour", 1h);
    Wait(3);
    CHECK(spirits == std::vector{golden});
    CHECK(data.CurrentUser()->spirits.size() == 1);
    Give("goldenhour", -1min);
    Wait(3);
    CHECK_FALSE(golden);
    CHECK(data.CurrentUser()->spirits.empty());
}

TEST_CASE_FIXTURE(SpiritStage, "spirits keep apart, and tell of themselves at a tap but not at a drag") {
    for (const char* id : {"goldenhour", "memberglow", "haggleowl"}) Give(id, 1h);
    Wait(.5);
    REQUIRE(spirits.size() == 3);
    for (int i = 0; i < 3; ++i)
        CHECK(glm::distance(spirits[i]->GetObject().position, spirits[(i + 1) % 3]->GetObject().position) > 4);

    Pointer pointer;
    for (const float moved : {10.f, 9.f}) {
        pointer.position = pointer.pressPosition + Vec2{moved, 0};
        spirits.front()->SpiritClicked(pointer);
        Frames(2);
        CHECK(AlertController::Instance().IsAlertShown() == (moved < 10));
    }
}

TEST_CASE_FIXTURE(SpiritStage, "close up, a spirit floats below the head-up display, whichever way the view turns") {
    Give("goldenhour", 1h);
    Scene().orbit->Scroll(40);
    Wait(2);
    for (const float degrees : {0, 90, 180, 270}) {
        Scene().orbit->cameraHolder->rotation = glm::angleAxis(glm::radians(degrees), Vec3(0, 1, 0));
        Frames(2);
        const Vec3 seen = SeenAt(WorldPosition(*spirits.front()->itemModel));
        CHECK(Area{20, 400, 320, 130}.Contains({seen.x, seen.y}));
    }
}
