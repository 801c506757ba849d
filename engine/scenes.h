#pragma once

#include <deque>
#include <functional>
#include <map>
#include <memory>
#include <string>
#include <vector>

#include "engine/component.h"

namespace engine {

class Screen;

// What a scene consists of. Both objects go with it when the next scene has been loaded.
struct Scene {
    std::string name;
    Object& world;   // managers and everything in space
    Object& screen;  // the interface; as large as the screen and behind all that survives scenes
};

// Loads scenes by name. Several parts of the program may add to one scene:
//
//     scenes.Add("MainScene", [](Scene& scene) { scene.world.AddChild("pilot").Add<PilotController>(); });
//     scenes.Load("MainScene");
//
// Parts are filled in the order in which they were added, one a frame, while the old scene goes on. Then every
// OnCreate of the new scene runs, every OnEnable, and the old scene is destroyed; every OnStart follows.
class Scenes {
public:
    struct Loading {
        float progress = 0;   // 0 to 1
        bool isDone = false;  // also when there is no such scene
    };

    Scenes(World& world, Screen& screen) : world_(world), screen_(screen) {}

    void Add(const std::string& name, std::function<void(Scene&)> part) { parts_[name].push_back(std::move(part)); }
    // Begins in the next frame, after any scene that is being loaded already.
    std::shared_ptr<const Loading> Load(const std::string& name);
    bool Has(const std::string& name) const { return parts_.contains(name); }
    const std::string& Current() const { return current_; }  // empty before the first scene is there

    // `object` leaves its scene and survives the coming ones; of the interface, it then lies in front of them.
    void Keep(Object& object);

    void Continue();  // called by the App, once a frame

private:
    struct Order {
        std::string name;
        std::shared_ptr<Loading> loading;
    };

    void Begin(const std::string& name);
    void Finish(const std::string& name);

    World& world_;
    Screen& screen_;
    std::map<std::string, std::vector<std::function<void(Scene&)>>> parts_;
    std::deque<Order> orders_;  // the first one is being loaded
    std::size_t filled_ = 0;    // parts of it
    Handle<Object> nextWorld_, nextScreen_, currentWorld_, currentScreen_;
    std::string current_;
};

}  // namespace engine
