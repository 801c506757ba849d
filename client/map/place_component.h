#pragma once

#include <string>

#include "client/map/building_visual_helper.h"
#include "engine/maps/features.h"

namespace client {

class MapController;

enum class ExtrudedControlType { None = 0, Selected = 1 };

// On each piece of a building that is a place one can buy rooms in. All pieces with one place id are one place.
class ZVPlaceComponent : public engine::Component {
public:
    explicit ZVPlaceComponent(MapController& map);

    std::string PlaceId;
    bool hasZVData = false;  // bound to a place record
    const engine::MapFeature* extrudedStructureComponent = nullptr;
    const engine::MapFeature* modelStructureComponent = nullptr;
    engine::Handle<engine::Object> gameobjectReference;
    engine::Handle<ExtrudedBuildingVisualHelper> _extrudedBuildingVisualHelper;
    ExtrudedControlType controlType = ExtrudedControlType::None;

    const engine::FeatureData& Feature() const;
    const std::string& PlaceName() const { return Feature().name; }
    const std::string& PlaceUsageType() const { return Feature().usage; }

    void TryAssignSelfZVPlaceId();  // binds to the place record as soon as there is one
    void MakeOutlineNormal();
    void ResetPrice() { _price = 0; }
    int64_t Price();  // of the cheapest room; 0: none, or not known yet
    bool Affordable();
    bool Interactable() const;

    void OnDestroy() override;

private:
    engine::Handle<MapController> map_;
    int64_t _price = 0;
};

}  // namespace client
