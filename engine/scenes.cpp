#include "engine/scenes.h"

#include "engine/ui/screen.h"
#include "engine/world.h"

namespace engine {

std::shared_ptr<const Scenes::Loading> Scenes::Load(const std::string& name) {
    auto loading = std::make_shared<Loading>();
    if (parts_.contains(name)) {
        orders_.push_back({name, loading});
    } else {
        world_.logError("there is no scene " + name);
        loading->isDone = true;
    }
    return loading;
}

void Scenes::Keep(Object& object) { object.SetParent(object.GetRect() ? screen_.Root() : world_.Root()); }

void Scenes::Continue() {
    if (orders_.empty()) return;
    const Order order = orders_.front();
    orders_.pop_front();
    Scene scene{order.name, world_.Root().AddChild(order.name, false), screen_.Root().AddChild(order.name, false)};
    scene.screen.SetParent(screen_.Root(), 0);  // behind what survives
    for (const auto& part : parts_[order.name]) world_.Guard(order.name.c_str(), [&] { part(scene); });
    ChangeTo(scene);
    order.loading->isDone = true;
}

void Scenes::ChangeTo(const Scene& scene) {
    const Handle<Object> oldWorld = std::exchange(currentWorld_, scene.world);
    const Handle<Object> oldScreen = std::exchange(currentScreen_, scene.screen);
    current_ = scene.name;
    Object::Activate({currentWorld_.Get(), currentScreen_.Get()});
    if (oldWorld) oldWorld->Destroy();
    if (oldScreen) oldScreen->Destroy();
}

}  // namespace engine
