#include "client/frame/module.h"
#include "client/map/drops/drop_pictures.h"
#include "client/map/drops/droppings.h"
#include "client/map/map_scene.h"
#include "client/map/pinned.h"

using namespace engine;

namespace client {

void AddDropSamples(Samples& samples);
void AddDropSteps(ScriptSteps& steps);

namespace {

class SceneDrops : public Component {
public:
    explicit SceneDrops(Object& screen) : screen_(screen) {}

    void OnCreate() override { GetObject().Add<Droppings>(); }

    // A sign lies over a picture, but one that the finger only comes near does not win against it.
    void OnStart() override {
        Droppings& droppings = *GetObject().Find<Droppings>();
        const Handle<DropPictures> pictures = DropPictures::Make(screen_, droppings);
        auto& inFront = droppings.scene->touches->inFront;
        inFront = [pictures, signAt = inFront](Vec2 point) {
            Object* sign = signAt ? signAt(point) : nullptr;
            Object* drop = pictures ? pictures->DropAt(point) : nullptr;
            return drop && !(sign && Covers(*sign->GetRect(), point)) ? drop : sign;
        };
    }

private:
    Object& screen_;
};

void RegisterComponents(Templates& templates) { templates.Register<DropPicture>("DropPicture"); }

void AddToScenes(const GameSetup& game) {
    // After the places, whose signs lie over the drops' pictures.
    game.app.scenes.Add("MainScene", [](Scene& scene) { scene.world.AddChild("drops").Add<SceneDrops>(scene.screen); });
}

}  // namespace

Module DropsModule() {
    return {
        .components = RegisterComponents, .scenes = AddToScenes, .samples = {AddDropSamples}, .steps = {AddDropSteps}};
}

}  // namespace client
