#include "client/minigames/shot_brick/shot_brick_game.h"
#include "client/testing/client_stage.h"

using namespace engine;
using namespace client;

TEST_CASE_FIXTURE(ClientStage, "each shot sends off what it hits, once, and a second manager goes") {
    Object& scene = world.Root().AddChild("scene");
    scene.Add<Space>();
    MakeShotBrickScene(scene);
    const auto manager = ShotBrickGameManager::instance;
    Object& second = scene.AddChild("second");
    second.Add<ShotBrickGameManager>();
    const Handle<Object> other = second;
    Frames(2);
    CHECK_FALSE(other);
    CHECK(ShotBrickGameManager::instance.Get() == manager.Get());
    CHECK(manager->allNugguts.size() == 108);

    const auto boosted = [&] {
        return std::ranges::count_if(manager->allNugguts, [](const auto& n) { return n->flied; });
    };
    int hits = 0;
    float fastest = 0;
    for (int frame = 0; frame < 9 * 60; ++frame) {
        Frames(1);
        hits = std::max<int>(hits, static_cast<int>(boosted()));
        for (const auto& nugget : manager->allNugguts)
            fastest = std::max(fastest, glm::length(nugget->GetObject().Find<RigidBody>()->velocity));
    }
    CHECK(hits > 0);
    CHECK(fastest > 20);
    Frames(70);  // the next shot has begun
    CHECK(boosted() == 0);
}
