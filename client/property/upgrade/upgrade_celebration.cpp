#include "client/property/upgrade/upgrade_celebration.h"

#include "client/assets/asset_bundler_loader.h"
#include "client/frame/alerts/standard_alerts.h"
#include "client/frame/colour_tables.h"
#include "client/frame/open_panel.h"
#include "client/frame/rules.h"
#include "client/frame/text/translate.h"
#include "engine/motion/sprinkler.h"

namespace client {

using namespace engine;
using namespace game;
using Celebration = UpgradeAnimateViewPanelController;

void Celebration::Bind(Binder& binder) {
    MenuPanel::Bind(binder);
    BIND(binder, _buildingImage, _buildingDesignText, _loadingText, _completeText, _confettiContainer, _stars,
         _loadingSlider, rarityUiController_, &Celebration::OkClicked);
}

void Celebration::OpenFor(const ZVBuildingDesign& design) {
    auto* panel = OpenPanel<Celebration>("UpgradeCelebrationPanel");
    if (!panel) return;
    panel->UpdateWith(design, design.IconImageDesign(Rules()));
    panel->animateFinishDelegate = [panel] { panel->CloseMenu(); };
}

void Celebration::UpdateWith(const ZVBuildingDesign& targetDesign, Ref<const ZVAssetDesign> targetSprite) {
    AssetBundlerLoader::Show(*_buildingImage, std::move(targetSprite));
    _buildingImage->GetObject().alpha = 0.01f;
    GetWorld().tweens.Animate(_buildingImage->GetObject(), kAlpha, 1.f, 1);
    for (int i = 0; i < std::ssize(_stars); ++i) _stars[i]->SetActive(i < targetDesign.level);
    _buildingDesignText->SetText(Translate(targetDesign.buildingDesignName));
    rarityUiController_->SetRarityColor(targetDesign.rarityType);
}

void Celebration::OpenAnimationFinished() { Run(FillBar()); }

// A new level may still cover it.
Routine Celebration::FillBar() {
    while (AlertController::Instance().IsAlertShown()) co_await NextFrame{};
    TweenOptions options;
    options.done = [this] { AnimateComplete(); };
    GetWorld().tweens.AnimateValue(
        GetObject(), 0.01f, 1, 1, [this](float share) { _loadingSlider->value = share; }, std::move(options));
}

void Celebration::AnimateComplete() {
    if (!IsShown()) return;
    _loadingText->SetText(Translate("Congrats!"));
    _completeText->SetActive(true);
    _confettiContainer->SetActive(true);
    Run(WaitForConfettiEffect());
}

Routine Celebration::WaitForConfettiEffect() {
    Sprinkler& confetti = *_confettiContainer->FindInTree<Sprinkler>().front();
    confetti.Play();
    co_await Seconds(confetti.duration + confetti.Lifetime());
    countingDown_ = Run(CountCallClose());
}

Routine Celebration::CountCallClose() {
    co_await Seconds(1);
    Finish();
    if (IsShown()) CloseMenu();
}

void Celebration::OkClicked() {
    if (countingDown_) countingDown_->Stop();
    Finish();
}

void Celebration::Finish() {
    if (const auto finish = std::exchange(animateFinishDelegate, nullptr); finish && IsShown()) finish();
}

}  // namespace client
