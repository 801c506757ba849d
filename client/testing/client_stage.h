#pragma once

#include "client/panels.h"
#include "client/samples.h"
#include "engine/testing/stage.h"

// A Stage that knows the game's panels.
struct ClientStage : Stage {
    ClientStage() { client::RegisterPanels(templates); }

    engine::Object& OpenSample(const std::string& name) {
        const client::Samples samples;
        for (const auto& sample : samples.All())
            if (sample.name == name) sample.show(screen.Root(), {});
        REQUIRE_FALSE(screen.Root().Children().empty());
        return *screen.Root().Children().back();
    }
};
