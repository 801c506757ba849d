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
    const auto& parts = parts_[order.name];
    if (!nextWorld_) Begin(order.name);
    Scene scene{order.name, *nextWorld_, *nextScreen_};
    if (filled_ < parts.size()) world_.Guard(order.name.c_str(), [&] { parts[filled_](scene); });
    ++filled_;
    order.loading->progress = static_cast<float>(filled_) / static_cast<float>(parts.size());
    if (filled_ < parts.size()) return;
    orders_.pop_front();
    Finish(order.name);
    order.loading->isDone = true;
}

void Scenes::Begin(const std::string& name) {
    filled_ = 0;
    nextWorld_ = world_.Root().AddChild(name, false);
    nextScreen_ = screen_.Root().AddChild(name, false);
    nextScreen_->SetParent(screen_.Root(), 0);  // behind what survives
}

void Scenes::Finish(const std::string& name) {
    const Handle<Object> oldWorld = std::exchange(currentWorld_, std::exchange(nextWorld_, {}));
    const Handle<Object> oldScreen = std::exchange(currentScreen_, std::exchange(nextScreen_, {}));
    current_ = name;
    Object::Activate({currentWorld_.Get(), currentScreen_.Get()});
    if (oldWorld) oldWorld->Destroy();
    if (oldScreen) oldScreen->Destroy();
}

}  // namespace engine
