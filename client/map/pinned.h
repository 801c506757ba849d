#pragma once

#include <string>
#include <vector>

#include "engine/object.h"
#include "engine/ui/rect.h"

namespace client {

// Widgets that stand over points of the city are made from a template in a holder without a size. The holder's
// `position` is a point of the screen, from its lower left corner, and it scales around that point.
engine::Object& MakePinned(const std::string& templateName, engine::Object& layer);  // gives the template's root
void Pin(engine::Object& pinned, engine::Vec2 point, float scale = 1);
void RemovePinned(engine::Object& pinned);

// Where the player sees a point of the city now. z is its distance, and negative behind the camera.
engine::Vec3 SeenAt(engine::Vec3 point);
bool IsInPicture(engine::Vec3 seen);
std::vector<engine::Area> FiguresSeen(const engine::Object& person);  // from the screen's lower left corner
// A finger at that point is on the widget.
bool Covers(const engine::Rect& rect, engine::Vec2 point);

}  // namespace client
