#include "client/minigames/board/mini_dravik_property_cell_controller.h"

#include "client/frame/rules.h"
#include "client/frame/text/formatting.h"
#include "client/map/hud/character_pivox_helper.h"
#include "client/minigames/board/board_shapes.h"
#include "client/minigames/board/counting.h"
#include "engine/physics/physics.h"
#include "model/division/division.h"

namespace client {

using namespace engine;

namespace {

using Self = MiniDravikPropertyCellController;

constexpr float kLabelHeight = 50;  // points above the house's foot

}  // namespace

void Self::OnCreate() {
    const float wide = kRoadWidth / 2;
    auto& trigger =
        GetObject().Add<Collider>(Box{{-wide, 0, -wide}, {wide, 2, wide}}, Collider::kTrigger | Collider::kFixed);
    trigger.entered.Connect(*this, [this](Object&) {
        if (cellTriggerDelegate) cellTriggerDelegate(*this);
    });
}

Vec3 Self::StandPosition() const {
    const Vec3 place = WorldPosition(GetObject());
    return {place.x, kStandHeight, place.z};
}

Routine Self::SetCashToRoutine(int64_t number) {
    co_await CountFigure(GetWorld(), currentRental, number,
                         [this](int64_t shown) { rentalText->SetText(ToFormattedString(shown)); });
    currentRental = number;
}

Routine Self::LoadImageToCell() {
    if (Division()) AssignHouseModel();
    else spriteRenderer->SetActive(false);
    co_return;
}

void Self::AssignHouseModel() {
    if (house_) house_->Destroy();
    grove->SetActive(false);
    house_ = entranceModelAnchor->AddChild("house");
    house_->Add<Model>(Division()->IsOwnedByUser(Rules()) ? ownPropertyMat : oppositePropertyMat);
    house_->scale = Vec3(.01f);
    GetWorld().tweens.Animate(*house_, kScale, Vec3(1), .3, {.ease = Ease::Back});
}

void Self::Grow(int32_t level) {
    constexpr float kStorey = .13f;
    if (house_) GetWorld().tweens.Animate(*house_, kScale, Vec3(1 + kStorey * level), .4, {.ease = Ease::Back});
}

// In every frame, since the window may change its size and the camera breathes.
void Self::OnLateUpdate(const Frame&) {
    if (!rentalLabelG0 || !rentalLabelG0->IsActive()) return;
    Rect& label = *rentalLabelG0->GetRect();
    const Vec2 house = CharacterPivoxHelper::OnScreen(label.GetScreen(), WorldPosition(*entranceModelAnchor));
    label.SetAnchoredPosition(label.AnchoredPosition() + house + Vec2{0, kLabelHeight + labelLift} -
                              label.WorldPosition());
}

}  // namespace client
