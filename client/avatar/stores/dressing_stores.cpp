#include "client/avatar/stores/dressing_stores.h"

#include "client/figure/looks.h"
#include "client/net/current.h"
#include "model/user/user.h"

using namespace engine;
using namespace game;

namespace client {

void ClothingStorePanel::Bind(Binder& binder) {
    CustomiseCharacterPanelBase::Bind(binder);
    BIND(binder, topsScrollPanelController, pantsScrollPanelController, shoesScrollPanelController);
}

void ClothingStorePanel::OnEnable() {
    CustomiseCharacterPanelBase::OnEnable();
    outfitCameraController->SetCameraPos(CosmeticType::Shirt);
}

void CustomiseCharacterPanel::Bind(Binder& binder) {
    CustomiseCharacterPanelBase::Bind(binder);
    BIND(binder, faceSliderController, skinColorPanelController);
    lists_.Bind(binder);
}

void CustomiseCharacterPanel::OnCreate() {
    using Self = CustomiseCharacterPanel;
    CustomiseCharacterPanelBase::OnCreate();
    faceSliderController->UpdateBlendShapeValueDelegate.Connect(
        *this, std::bind_front(&Self::UpdateUserLookBlendShapePart, this));
    skinColorPanelController->colorChangeDelegate.Connect(*this, std::bind_front(&Self::SkinColorChangeProcess, this));
}

void CustomiseCharacterPanel::OnEnable() {
    CustomiseCharacterPanelBase::OnEnable();
    faceSliderController->CosmeticCharacterController = cosmeticCharacterController;
    outfitCameraController->SetCameraPos(CosmeticType::HairStyle);
}

void CustomiseCharacterPanel::OnStart() {
    if (CurrentPlayer()) lists_.ShowFor(CurrentPlayer()->genderType);
    faceSliderController->SetBlendShapeSliderValues(*SavedLook());
    CustomiseCharacterPanelBase::OnStart();
}

void CustomiseCharacterPanel::SkinColorChangeProcess(int32_t, Vec3 colour) {
    cosmeticCharacterController->ChangeSkinColor(colour);
    const Text saved = SavedLook()->skinColorRGBString;  // however it is written, the same colour is no new face
    newUserLook->skinColorRGBString = ColourOf(saved.str()) == colour ? saved : Text(TextOfColour(colour));
    UpdateTotalPriceForBlendshapeChanged();
    UpdateSaveBtStatus();
}

void CustomiseCharacterPanel::UpdateUserLookBlendShapePart(const UserLookConfig& look) {
    CopySliderValues(look, *newUserLook);
    UpdateTotalPriceForBlendshapeChanged();
    UpdateSaveBtStatus();
}

void CustomiseCharacterPanel::ResetBtOnClick() {
    CustomiseCharacterPanelBase::ResetBtOnClick();
    faceSliderController->ResetBlendShapeSlider();
    skinColorPanelController->ResetColorPanelForStore();
}

}  // namespace client
