#include "client/avatar/onboarding/look_editor.h"

#include "api/account/user_service.h"
#include "api/property/playable_location_service.h"
#include "client/frame/widgets/touch_canvas_controller.h"
#include "client/net/answer_handling.h"
#include "model/user/look_parts.h"
#include "model/user/user.h"

using namespace engine;
using namespace game;

namespace client {

namespace {

using Self = OnboardingCustomiseCharacterPanel;

// Outlasts scenes and reloads.
struct UnsentLooks : Component {
    std::map<GenderType, Ref<UserLookConfig>> newUserLooks;

    static Ref<UserLookConfig> Of(World& world, GenderType gender) {
        auto* kept = world.Root().Find<UnsentLooks>();
        Ref<UserLookConfig>& look = (kept ? *kept : world.Root().Add<UnsentLooks>()).newUserLooks[gender];
        if (!look) look = std::make_shared<UserLookConfig>();
        return look;
    }
};

}  // namespace

void SendFirstLook(Component& asker, Ref<UserLookConfig> look, std::function<void(bool)> endAction) {
    SetUserLookingRequest request;
    request.userLookConfig = std::move(look);
    const auto answered = [end = WhileExists(asker, std::move(endAction))](const auto& answer, ApiState state) {
        const bool success = state == ApiState::Success;
        if (success)
            answer_handling::ChangeUserField("look",
                                             [&](ZVUser& user) { user.SetUserLookConfig(answer.userLookConfig); });
        end(success);
    };
    APIController::Instance()->PrivateApiRoutine(api::setUserLooking, request, answered);
}

void Self::Bind(Binder& binder) {
    BIND(binder, confirmButton, backButton, stage_, touchCanvasController, faceSliderController,
         skinColorPanelController);
    lists_.Bind(binder);
}

void Self::OnCreate() {
    faceSliderController->IsOnBoarding = true;
    faceSliderController->UpdateBlendShapeValueDelegate.Connect(
        *this, std::bind_front(&Self::UpdateUserLookBlendShapePart, this));
    skinColorPanelController->colorChangeDelegate.Connect(*this, std::bind_front(&Self::SkinColorChangeProcess, this));
    for (const auto& list : lists_.All())
        list->changeCosmeticDelegate.Connect(*this, std::bind_front(&Self::CosmeticDesignChangeProcess, this));
    confirmButton->clicked.Connect(*this, [this] { ConfirmBtOnClickDelegate.Raise(); });
    backButton->clicked.Connect(*this, [this] { BackBtOnClickDelegate.Raise(); });
}

// Figure, sliders and marks all begin with the look that would be sent.
void Self::InitCustomiseCharacterPanel() {
    const bool isWoman = CurrentPlayer() && CurrentPlayer()->genderType == GenderType::Female;
    const GenderType gender = isWoman ? GenderType::Female : GenderType::Male;
    newUserLook = UnsentLooks::Of(GetWorld(), gender);
    stage_->SwitchOnDressingCamera().SetCameraPos(CosmeticType::HairStyle);
    touchCanvasController->rotateTargetTransform = stage_->Turntable();
    cosmeticCharacterController = stage_->Characters().Show(gender, newUserLook);
    faceSliderController->CosmeticCharacterController = cosmeticCharacterController;
    faceSliderController->SetBlendShapeSliderValues(*newUserLook);
    lists_.ShowFor(gender);
    InitSelectItem();
}

void Self::InitSelectItem() {
    skinColorPanelController->look = newUserLook;
    if (skinColorPanelController->isInitialled) skinColorPanelController->ResetColorPanelForStore();
    for (const auto& list : lists_.All()) {
        list->selectedCosmeticId =
            ((*newUserLook).*FindLookPart(list->cosmeticType, list->subCosmeticType)->field).str();
        if (list->isInitial) list->ReloadData();
    }
}

void Self::OnDisable() {
    if (!faceSliderController) return;  // all of it is being destroyed
    faceSliderController->CleanSlidersListener();
    ClearBlendShapeSetting();
    ResetCameraDirection();
    for (const auto& list : lists_.All()) list->isInitial = false;
}

void Self::ResetCameraDirection() { touchCanvasController->ResetDirection(); }

void Self::CosmeticDesignChangeProcess(const ZVCosmeticDesign& design, SubCosmeticType subType) {
    if (design.cosmeticType == CosmeticType::Makeup)
        cosmeticCharacterController->ChangeSubTypeCosmeticStyle(subType, design);
    else cosmeticCharacterController->ChangeCosmeticStyle(design);  // new hair keeps its colour
    if (const LookPart* part = FindLookPart(design.cosmeticType, subType))
        (*newUserLook).*part->field = design.cosmeticDesignId;
}

void Self::SkinColorChangeProcess(int32_t, Vec3 colour) {
    cosmeticCharacterController->ChangeSkinColor(colour);
    newUserLook->skinColorRGBString = TextOfColour(colour);
}

}  // namespace client
