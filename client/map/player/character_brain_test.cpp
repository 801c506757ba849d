#include "client/map/player/character_brain.h"

#include "client/frame/rules.h"
#include "client/testing/map_stage.h"
#include "design/designs.h"
#include "design/tables/item_design.h"
#include "model/user/user.h"

using namespace client;
using namespace engine;

TEST_CASE_FIXTURE(MapStage, "walking begins beyond two metres, and ends after a second with less") {
    Object& object = Scene().rootGroup->AddChild("walker");
    auto& brain = object.Add<CharacterBrain>();
    const auto walksAt = [&](float x, double seconds) {
        object.position.x = x;
        Wait(seconds);
        return brain.animate->GetBool("isWalking");
    };
    CHECK_FALSE(walksAt(0, .1));
    CHECK_FALSE(walksAt(2, .1));
    CHECK(walksAt(2.1f, .5));
    CHECK(walksAt(5, 1.3));
    CHECK_FALSE(walksAt(6, .4));
    brain.isPauseOtherAni = true;
    CHECK_FALSE(walksAt(20, .1));
    CHECK(brain.IsMoving());
}

TEST_CASE_FIXTURE(MapStage, "the player's figure follows look and gender, and shows the vehicle while it is seen") {
    CharacterBrain& brain = *Scene().brain;
    game::ZVUser& player = *data.CurrentUser();
    const Vec3 size = brain.selectedCharacter->scale;
    const bool wasWoman = brain.cosmeticCharacterController->Cuts().isWoman;
    player.genderType = wasWoman ? game::GenderType::Male : game::GenderType::Female;
    player.SetUserLookConfig(base::FromJson<game::UserLookConfig>(R"({"hairDesignId":"hair_tophat"})"));
    WaitFor([&] { return brain.cosmeticCharacterController->Cuts().hair == "tophat"; });
    CHECK(brain.cosmeticCharacterController->Cuts().isWoman != wasWoman);
    CHECK(brain.GetObject().FindInTree<Figure>().size() == 1);
    CHECK(Player().playerObject->scale == size);
    CHECK(Player().playerObject->IsActive());

    for (const auto& [tag, scale, height, paint] :
         {std::tuple{"bicycle", 1.3f, -3.f, Shading::kMatte}, {"car", 3.f, 0.f, Shading::kGlossy}}) {
        player.vehicleItemDesignId = Rules()
                                         .GetDesigns()
                                         .items.FindAll([&](const auto& item) { return item.HasDesignTag(tag); })
                                         .at(0)
                                         ->itemDesignId;
        Frames(3);
        REQUIRE(brain.vehicleAnchor->Children().size() == 1);
        CHECK(brain.vehicleAnchor->Children()[0]->scale == Vec3(scale));
        CHECK(brain.vehicleAnchor->Children()[0]->position.y == height);
        CHECK(brain.vehicleAnchor->FindInTree<Model>()[0]->shading == paint);
    }
    for (const bool visible : {false, true}) {
        brain.MakeCharacterVisible(visible);
        CHECK(Scene().mainCamera->Sees(brain.selectedCharacter->layer, 1) == visible);
        CHECK(brain.vehicleAnchor->IsActive() == visible);
    }
}

TEST_CASE_FIXTURE(MapStage, "a rider turns to where it goes for half a second, and again once it has got off") {
    Object& object = Scene().rootGroup->AddChild("rider");
    auto& brain = object.Add<CharacterBrain>();
    const auto facesAfterGoing = [&](Vec3 way) {
        object.position += way;
        Wait(.6);
        return glm::dot(object.rotation * Vec3(0, 0, 1), way) > .99f;
    };
    Frames(1);
    brain.PlayRidingBikeAni(true);
    CHECK(brain.animate->GetBool("isPedaling"));
    CHECK(facesAfterGoing({1, 0, 0}));
    CHECK_FALSE(facesAfterGoing({0, 0, 1}));
    brain.PlayRidingBikeAni(true);
    brain.PlayRidingBikeAni(false);
    Wait(1);
    CHECK(facesAfterGoing({-1, 0, 0}));
    CHECK(object.scale == Vec3(1));
}

TEST_CASE_FIXTURE(MapStage, "a player whose look is an empty text gets the default one") {
    game::ZVUser& player = *data.CurrentUser();
    player.userLookString = "";
    player.SetUserLookConfig(nullptr);
    Frames(2);
    REQUIRE(player.GetUserLookConfig());
    CHECK_FALSE(player.GetUserLookConfig()->clothesDesignId.empty());
}
