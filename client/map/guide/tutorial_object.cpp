#include "client/map/guide/tutorial_object.h"

#include "client/net/current.h"
#include "engine/parse_name.h"
#include "engine/ui/stand_in.h"
#include "engine/world.h"

using namespace engine;

namespace client {

namespace {

void PopUp(Object& object) {
    object.SetActive(true);
    object.scale = Vec3(0.01f);
    object.GetWorld().tweens.Animate(object, kScale, Vec3(1), 0.2);
}

}  // namespace

bool ParseText(const std::string& text, TutorialGuideAction& value) {
    return ParseName(text,
                     {"None",
                      "RequireVacantBuilding",
                      "RequirePurchaseBuildingButton",
                      "TapOnAssetPanel",
                      "TapCloseMenu",
                      "TapOnDivisionCell",
                      "TapOnEditButton",
                      "TapOnItemCell",
                      "TapOnOkSendItem",
                      "TapOnUpgradeButton",
                      "TapOnBuildingDesign",
                      "SignOnContract",
                      "PickDroppingItem",
                      "TapCollectRental",
                      "TapOnProfileButton",
                      "TapOnResearchTab",
                      "TapOnResearchBattery",
                      "TapOnStartResearch",
                      "TapOnAchievementTab",
                      "TapOnCollectAchievementReward",
                      "TapOnSelectTenantButton",
                      "TapOnFirstTenant"},
                     value) ||
           ParseName(text, {"TapOnLeaderboard", "OpenOnboardingPanel"}, value,
                     static_cast<int>(TutorialGuideAction::TapOnLeaderboard));
}

// --- Shown from a phase on

void TutorialObject::Bind(Binder& binder) {
    int phase = static_cast<int>(displayPhase);
    binder.Bind("displayPhase", phase);
    displayPhase = static_cast<game::TutorialPhase>(phase);
}

void TutorialObject::OnCreate() {
    if (TutorialInterface* tutorial = TutorialInterface::Current()) tutorial->TutorialObjectProduced(*this);
}

void TutorialObject::OnDestroy() {
    if (TutorialInterface* tutorial = TutorialInterface::Current()) tutorial->TutorialObjectDestroyed(*this);
}

void TutorialObject::EvaluateVisiability() {
    const TutorialInterface* tutorial = TutorialInterface::Current();
    const auto phase = tutorial ? tutorial->CurrentPhase() : std::nullopt;
    if (!phase) return PopUpHidenUI();
    if (displayPhase <= game::TutorialPhase::HelloWorld) return;
    *phase >= displayPhase ? PopUpHidenUI() : HideAll();
}

void TutorialObject::PopUpHidenUI() {
    if (hideByTutorial) ShowAll();
}

void TutorialObject::ShowAll() {
    hideByTutorial = false;
    PopUp(GetObject());
}

void TutorialObject::HideAll() {
    hideByTutorial = true;
    GetObject().SetActive(false);
}

// --- Pointed at

void TutorialRequiredObject::Mark(Object& widget, TutorialGuideAction action) {
    if (IsTutorialRunning() && !widget.Find<TutorialRequiredObject>()) widget.Add<TutorialRequiredObject>(action);
}

void TutorialRequiredObject::Bind(Binder& binder) {
    TutorialObject::Bind(binder);
    BIND(binder, guideAction, assiciateObjects);
}

void TutorialRequiredObject::OnDestroy() {
    BackToOriginParent();
    TutorialObject::OnDestroy();
}

void TutorialRequiredObject::ShowAll() {
    TutorialObject::ShowAll();
    for (const auto& object : assiciateObjects)
        if (object) PopUp(*object);
}

void TutorialRequiredObject::HideAll() {
    TutorialObject::HideAll();
    for (const auto& object : assiciateObjects)
        if (object) object->SetActive(false);
}

void TutorialRequiredObject::Lift(Object& layer) {
    BackToOriginParent();
    standIn = layer.AddChild("lifted " + GetObject().name, false);
    standIn->SetParent(layer, 0);
    standIn->Add<StandIn>().original = GetObject();
    standIn->SetActive(true);
    standIn->Find<StandIn>()->Follow();
}

void TutorialRequiredObject::BackToOriginParent() {
    if (standIn) standIn->Destroy();
}

}  // namespace client
