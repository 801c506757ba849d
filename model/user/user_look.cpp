#include "model/user/user_look.h"

#include <algorithm>

#include "model/user/look_parts.h"

namespace game {
namespace {

using Part = Text UserLookConfig::*;

constexpr Part colours[] = {&UserLookConfig::skinColorRGBString, &UserLookConfig::lipColor,
                            &UserLookConfig::eyeShadowColor, &UserLookConfig::blusherColor};

// Eye colour, hat, watch and earrings stay as they are.
constexpr Part updatedParts[] = {
    &UserLookConfig::skinColorRGBString, &UserLookConfig::hairColorDesignId,  &UserLookConfig::lipColor,
    &UserLookConfig::eyeShadowColor,     &UserLookConfig::blusherColor,       &UserLookConfig::hairDesignId,
    &UserLookConfig::beardDesignId,      &UserLookConfig::beardColorDesignId, &UserLookConfig::eyesDesignId,
    &UserLookConfig::clothesDesignId,    &UserLookConfig::pantsDesignId,      &UserLookConfig::shoesDesignId,
};

bool Differs(float a, float b) { return a != b && !(a != a && b != b); }

}  // namespace

bool UserLookConfig::IsChangingFace(const UserLookConfig& originalLook) const {
    const auto& original = originalLook;
    return std::ranges::any_of(FaceShapes(), [&](auto shape) { return Differs(this->*shape, original.*shape); }) ||
           std::ranges::any_of(colours, [&](Part colour) { return this->*colour != original.*colour; });
}

void UserLookConfig::SetFromUpdated(const UserLookConfig& other) {
    for (const auto shape : FaceShapes()) this->*shape = other.*shape;
    for (const Part part : updatedParts)
        if (!(other.*part).empty()) this->*part = other.*part;
}

}  // namespace game
