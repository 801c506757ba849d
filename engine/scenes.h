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
// The parts are filled in the order in which they were added. Then every OnCreate of the new scene runs, every
// OnEnable, and the old scene is destroyed; every OnStart follows. All of this takes one frame; whatever
// of a scene can wait spreads its own work.
class Scenes {
public:
    struct Loading {
        bool isDone = false;  // also when there is no such scene
    };

    Scenes(World& world, Screen& screen) : world_(world), screen_(screen) {}

    void Add(const std::string& name, std::function<void(Scene&)> part) { parts_[name].push_back(std::move(part)); }
    // In the next frame, or after the scenes that were ordered before.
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

    void ChangeTo(const Scene& scene);

    World& world_;
    Screen& screen_;
    std::map<std::string, std::vector<std::function<void(Scene&)>>> parts_;
    std::deque<Order> orders_;
    Handle<Object> currentWorld_, currentScreen_;
    std::string current_;
};

}  // namespace engine
