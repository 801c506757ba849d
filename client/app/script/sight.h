// What a player sees of the interface.
#pragma once

#include <string>
#include <vector>

#include "engine/ui/screen.h"

namespace client {

// Widgets are told as in scripts:
//     buyButton            by name; the root of a template also by the template's name
//     Contract/buyButton   inside another one, however deep
//     "Buy"                in quotes, by the text that it shows, or else by a part of that; Contract/"Buy" works too
//     roomButton#3         the third one in sight, in the order of drawing
struct Sighting {
    engine::Object* object = nullptr;
    engine::Vec2 point;  // the middle of what is to be seen of it; points from the lower left corner of the screen
    std::string whyNot;  // without an object
};
Sighting LookFor(engine::Screen& screen, const std::string& widget);

std::vector<std::string> TextsInSight(engine::Object& inside);    // without markup, in the order of drawing
std::vector<Sighting> TouchablesInSight(engine::Screen& screen);  // what takes presses or drags, in that order too
bool IsEnabled(const engine::Object& object);

}  // namespace client
