#pragma once

#include "client/figure/body/sculpt.h"

namespace models {

void AddHead(Sculpt& sculpt, const Part& part);  // with beard and glasses
void AddHair(Sculpt& sculpt, const Part& part);  // with hats, and ears where it leaves them free
void AddTop(Sculpt& sculpt, const Part& part);   // with neck, arms and hands
void AddBottom(Sculpt& sculpt, const Part& part);
void AddShoes(Sculpt& sculpt, const Part& part);

float LegsCoveredFrom(std::string_view top);

// A point of the head, without the nose; `elevation` is in degrees from its middle.
Vec3 Skull(float angle, float elevation, const FaceShape& shape = {});
// A pointed lock through these points. It lies flat on the head, or across `up` where that is given.
void AddLock(Sculpt& sculpt, const Paint& paint, const std::vector<Vec3>& points, UV radius,
             std::optional<Vec3> up = {});

}  // namespace models
