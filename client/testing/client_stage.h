#pragma once

#include "client/app/game.h"
#include "client/app/samples.h"
#include "engine/testing/stage.h"

// The game without a display, with a fixed clock and a finger.
struct ClientStage : StageOf<client::Game> {
    engine::Object& OpenSample(const std::string& name) {
        const client::Samples samples;
        for (const auto& sample : samples.All())
            if (sample.name == name) sample.show(screen.Root(), {});
        REQUIRE_FALSE(screen.Root().Children().empty());
        return *screen.Root().Children().back();
    }
};
