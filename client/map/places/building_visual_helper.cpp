#include "client/map/places/building_visual_helper.h"

#include "client/map/map_layer.h"

namespace client {

using engine::Material;
using engine::Solid;

void ExtrudedBuildingVisualHelper::TryInitAllMat() {
    if (ownMaterial_) return;
    allMaterial = {GetSolid().GetMaterial(Solid::kWallMaterial), GetSolid().GetMaterial(Solid::kRoofMaterial)};
    ownMaterial_ = allMaterial;
}

const ExtrudedBuildingVisualHelper::Materials& ExtrudedBuildingVisualHelper::OwnMaterials() {
    TryInitAllMat();
    return *ownMaterial_;
}

void ExtrudedBuildingVisualHelper::Wear(const std::optional<BuildingSkin>& skin) {
    const auto& [wall, roof] = OwnMaterials();
    UpdateWallMat(skin ? skin->WallOver(wall) : wall);
    UpdateWallRoof(skin ? skin->RoofOver(roof) : roof);
}

void ExtrudedBuildingVisualHelper::AddDecoration(engine::Object& decoration) {
    std::erase_if(allDecoHelper, [](const auto& old) { return !old; });
    allDecoHelper.emplace_back(decoration);
    decoration.SetActive(displayType == DisplayType::Normal);
}

void ExtrudedBuildingVisualHelper::UpdateWallMat(const Material& material) {
    TryInitAllMat();
    allMaterial[Solid::kWallMaterial] = material;
    UpdateFromAllMat();
}

void ExtrudedBuildingVisualHelper::UpdateWallRoof(const Material& material) {
    TryInitAllMat();
    allMaterial[Solid::kRoofMaterial] = material;
    UpdateFromAllMat();
}

void ExtrudedBuildingVisualHelper::UpdateFromAllMat() {
    TryInitAllMat();
    for (const auto slot : {Solid::kWallMaterial, Solid::kRoofMaterial}) {
        Material material = allMaterial[slot];
        if (displayType == DisplayType::Transparent) material.opacity = transaprentMaterial.opacity;
        GetSolid().SetMaterial(slot, material);
    }
}

void ExtrudedBuildingVisualHelper::MakeSolid() { Show(DisplayType::Normal); }
void ExtrudedBuildingVisualHelper::MakeTransparent() { Show(DisplayType::Transparent); }

void ExtrudedBuildingVisualHelper::Show(DisplayType type) {
    displayType = type;
    UpdateFromAllMat();
    for (const auto& decoration : allDecoHelper)
        if (decoration) decoration->SetActive(type == DisplayType::Normal);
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
    if (!isHighlight) return GetSolid().EndHighlight();  // in either look, or the band would come back with the walls
    if (displayType == DisplayType::Transparent) return;
    const float share = buildingHeight / GetSolid().BuiltBox().high.y;  // pieces of one place differ in height
    GetSolid().Highlight(from * share, to * share);
}

}  // namespace client
