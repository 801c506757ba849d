// Which field of a look holds what: for the screens that edit a look and the server that checks it.
#pragma once

#include <array>
#include <optional>
#include <span>

#include "design/tables/cosmetic_design.h"
#include "model/user/user_look.h"

namespace game {

// A field that names a cosmetic, and the designs that belong there.
struct LookPart {
    Text UserLookConfig::* field;
    CosmeticType type;
    SubCosmeticType subType{};  // of make-up only, as is the tag
    std::string_view tag;
    GenderType onlyFor = GenderType::Unknown;

    bool Takes(const ZVCosmeticDesign& design) const;
};

std::span<const LookPart> LookParts();
std::span<float UserLookConfig::* const> FaceShapes();  // what the sliders set
// `subType` counts for make-up only. Null: no field holds that.
const LookPart* FindLookPart(CosmeticType type, SubCosmeticType subType = {});

// In the skin or a slider, which is what the fee for a new face is for.
bool IsReshaped(const UserLookConfig& look, const UserLookConfig& original);
bool HasSoundShape(const UserLookConfig& look);  // every value from 0 to 1

using SkinColour = std::array<float, 3>;
std::string SkinText(const SkinColour& colour);
std::optional<SkinColour> ReadSkinText(std::string_view text);  // three or four numbers from 0 to 1

}  // namespace game
