#include "client/map/places/place_component.h"

#include "client/map/map_controller.h"

namespace client {

ZVPlaceComponent::ZVPlaceComponent(MapController& map) : map_(map) {}

const engine::FeatureData& ZVPlaceComponent::Feature() const {
    return (extrudedStructureComponent ? extrudedStructureComponent : modelStructureComponent)->data;
}

void ZVPlaceComponent::TryAssignSelfZVPlaceId() {
    if (!hasZVData) {
        hasZVData = map_->questions.isKnown && map_->questions.isKnown(PlaceId);
        if (controlType == ExtrudedControlType::None) MakeOutlineNormal();
    }
    ResetPrice();
}

void ZVPlaceComponent::MakeOutlineNormal() {
    if (engine::Solid& solid = _extrudedBuildingVisualHelper->GetSolid(); solid.OutlineWidth() > 0) {
        solid.SetOutline({}, 0);
        _extrudedBuildingVisualHelper->BackToNormalFromBlick();
    }
    controlType = ExtrudedControlType::None;
}

void ZVPlaceComponent::ResetPrice() { _price = 0; }

int64_t ZVPlaceComponent::Price() {
    if (_price == 0 && map_->questions.price) _price = map_->questions.price(*this);
    return _price;
}

bool ZVPlaceComponent::Affordable() {
    return Price() > 0 && map_->questions.cash && map_->questions.cash() > Price();
}

bool ZVPlaceComponent::Interactable() const {
    return map_->questions.hasRoomsToSell && map_->questions.hasRoomsToSell(*this);
}

void ZVPlaceComponent::OnDestroy() {
    if (map_) map_->UnRegisterPlaceComponent(PlaceId, *this);
}

}  // namespace client
