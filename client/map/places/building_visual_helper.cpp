#include "client/map/places/building_visual_helper.h"

namespace client {

using engine::Material;
using engine::Solid;

void ExtrudedBuildingVisualHelper::TryInitAllMat() {
    if (std::exchange(hasMaterials_, true)) return;
    for (const auto slot : {Solid::kWallMaterial, Solid::kRoofMaterial}) allMaterial_[slot] = GetSolid().GetMaterial(slot);
}

void ExtrudedBuildingVisualHelper::UpdateWallMat(const Material& material) {
    TryInitAllMat();
    allMaterial_[Solid::kWallMaterial] = material;
    UpdateFromAllMat();
}

void ExtrudedBuildingVisualHelper::UpdateWallRoof(const Material& material) {
    TryInitAllMat();
    allMaterial_[Solid::kRoofMaterial] = material;
    UpdateFromAllMat();
}

void ExtrudedBuildingVisualHelper::UpdateFromAllMat() { Show(displayType); }
void ExtrudedBuildingVisualHelper::MakeSolid() { Show(DisplayType::Normal); }
void ExtrudedBuildingVisualHelper::MakeTransparent() { Show(DisplayType::Transparent); }

void ExtrudedBuildingVisualHelper::Show(DisplayType type) {
    TryInitAllMat();
    for (const auto slot : {Solid::kWallMaterial, Solid::kRoofMaterial}) {
        Material material = allMaterial_[slot];
        if (type == DisplayType::Transparent) material.opacity = transaprentMaterial.opacity;
        GetSolid().SetMaterial(slot, material);
    }
    displayType = type;
    GetObject().layer = type == DisplayType::Normal ? MapLayer::Building : MapLayer::SeeThroughBuilding;
}

void ExtrudedBuildingVisualHelper::ForceSolidViewOnClicking() {
    if (displayType != DisplayType::Transparent) return;
    requiredDisplayType = DisplayType::Transparent;
    MakeSolid();
}

void ExtrudedBuildingVisualHelper::BackToNormalFromBlick() {
    if (requiredDisplayType == DisplayType::Transparent) MakeTransparent();
    requiredDisplayType = displayType;
}

void ExtrudedBuildingVisualHelper::HighlightFloor(bool isHighlight, float buildingHeight, float from, float to) {
    if (displayType == DisplayType::Transparent) return;
    if (!isHighlight) return GetSolid().EndHighlight();
    const float share = buildingHeight / GetSolid().BuiltBox().high.y;  // pieces of one place differ in height
    GetSolid().Highlight(from * share, to * share);
}

}  // namespace client
