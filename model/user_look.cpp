#include "model/user_look.h"

#include <algorithm>

namespace game {
namespace {

using Shape = float UserLookConfig::*;
using Part = Text UserLookConfig::*;

constexpr Shape shapes[] = {
    &UserLookConfig::eyebrowValue,       &UserLookConfig::eyeSizeValue,
    &UserLookConfig::cheekValue,         &UserLookConfig::jawValue,
    &UserLookConfig::noseSizeValue,      &UserLookConfig::noseHeightValue,
    &UserLookConfig::noseInOutValue,     &UserLookConfig::chinValue,
    &UserLookConfig::mouthValue,         &UserLookConfig::mouthThinThickValue,
    &UserLookConfig::eyeNarrowWideValue, &UserLookConfig::eyeDownUpValue,
    &UserLookConfig::eyeCornerValue,     &UserLookConfig::eyelidValue,
};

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
    return std::any_of(std::begin(shapes), std::end(shapes),
                       [&](Shape shape) { return Differs(this->*shape, original.*shape); }) ||
           std::any_of(std::begin(colours), std::end(colours),
                       [&](Part colour) { return this->*colour != original.*colour; });
}

void UserLookConfig::SetFromUpdated(const UserLookConfig& other) {
    for (const Shape shape : shapes) this->*shape = other.*shape;
    for (const Part part : updatedParts)
        if (!(other.*part).empty()) this->*part = other.*part;
}

}  // namespace game
