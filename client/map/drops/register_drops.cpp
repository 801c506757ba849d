#include "client/map/drops/register_drops.h"

#include "client/map/drops/drop_pictures.h"
#include "client/map/drops/droppings.h"
#include "client/map/map_scene.h"

namespace client {

using namespace engine;

namespace {

bool Covers(const Rect& rect, Vec2 point) {
    return rect.ScreenArea().Contains({point.x, rect.GetScreen().Size().y - point.y});
}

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

}  // namespace

void RegisterDrops(Templates& templates) { templates.Register<DropPicture>("DropPicture"); }

void AddDropsToMapScene(Scenes& scenes) {
    scenes.Add("MainScene", [](Scene& scene) { scene.world.AddChild("drops").Add<SceneDrops>(scene.screen); });
}

}  // namespace client
