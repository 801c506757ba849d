#include "client/map/places/building_visual_helper.h"

#include "client/map/map_layer.h"
#include "engine/world.h"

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
    ShowDecorations();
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
        if (displayType == DisplayType::Transparent) material.opacity = isBeforeEye ? 0 : transaprentMaterial.opacity;
        GetSolid().SetMaterial(slot, material);
    }
}

void ExtrudedBuildingVisualHelper::MakeSolid() { Show(DisplayType::Normal); }
void ExtrudedBuildingVisualHelper::MakeTransparent() { Show(DisplayType::Transparent); }

void ExtrudedBuildingVisualHelper::ChangeSoftly(DisplayType type) {
    constexpr double kSeconds = .3;
    const engine::Ease ease = type == DisplayType::Normal ? engine::Ease::Out : engine::Ease::In;
    Solid& solid = GetSolid();
    const float before = solid.Opacity();
    Show(type);
    const float after = solid.Opacity();
    solid.SetShownOpacity(before);
    change_ = GetWorld().tweens.AnimateValue(GetObject(), before, after, kSeconds,
                                             [&solid](float opacity) { solid.SetShownOpacity(opacity); },
                                             {.ease = ease, .done = [&solid] { solid.SetShownOpacity({}); }});
}

void ExtrudedBuildingVisualHelper::Show(DisplayType type) {
    GetWorld().tweens.Cancel(std::exchange(change_, 0));
    GetSolid().SetShownOpacity({});
    displayType = type;
    UpdateFromAllMat();
    ShowDecorations();
    GetObject().layer = type == DisplayType::Normal ? MapLayer::Building : MapLayer::SeeThroughBuilding;
}

// On their layer, rays still meet them: a building whose porch hides the player has to stay see-through.
void ExtrudedBuildingVisualHelper::ShowDecorations() {
    for (const auto& decoration : allDecoHelper)
        if (decoration) decoration->layer = displayType == DisplayType::Normal ? MapLayer::Building : MapLayer::Hidden;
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
