#pragma once

#include <filesystem>
#include <future>
#include <map>
#include <optional>

#include "engine/device/device.h"
#include "engine/device/location.h"
#include "engine/device/settings.h"
#include "engine/scenes.h"
#include "engine/services/services.h"
#include "engine/ui/canvas/canvas.h"
#include "engine/ui/canvas/sprite.h"
#include "engine/ui/screen.h"
#include "engine/web/requests.h"
#include "engine/world.h"

namespace engine {

class Camera;
class Painter;
class Sounds;

// A running program: what all of its parts share, and the way through a frame. The same in a window, for a picture,
// and with nothing drawn at all.
class App {
public:
    struct Options {
        std::filesystem::path data;  // for settings and downloads; empty: nothing is kept
        bool hasSound = false;
    };

    explicit App(const Options& options);
    virtual ~App();
    App(const App&) = delete;

    static App& Current();  // tests make their own

    void Step(double seconds, Input input = {});
    // Reads it beside the main thread, which a large one that is soon to be seen would hold up.
    void PreparePicture(const std::string& name);
    void Quit() { hasQuit_ = true; }
    bool HasQuit() const { return hasQuit_; }

    const std::filesystem::path data;  // empty: nothing is kept
    const std::string deviceId;        // tells this device from others; may be empty
    Settings settings;
    Device device;
    Location location;

    const Theme& theme;
    const Fonts& fonts;
    World world;
    Templates templates;
    Screen screen;
    Canvas canvas;
    Scenes scenes;
    Handle<Sounds> sounds;
    Handle<Camera> camera;       // what it sees lies behind the interface
    Painter* painter = nullptr;  // null: nothing is drawn
    web::Requests requests;
    Services services;

private:
    void AddPicture(const std::string& name, int side);

    std::map<std::string, std::future<std::optional<Bitmap>>> prepared_;  // pictures that were not yet seen
    bool hasQuit_ = false;
};

}  // namespace engine
