#include "client/frame/alerts/game_alerts.h"

#include "client/frame/alerts/alert_elements.h"
#include "engine/world.h"

using namespace engine;

namespace client {

namespace {
constexpr Colour kWhite{0xffffffff};
}

void ZVAlertPanel::Bind(Binder& binder) {
    Alert::Bind(binder);
    BIND(binder, iconImage, ownIcon_, ownIconDisc_, icon, sleepingPig, alertPig, lovePig, shareIcon, giftIcon);
}

void ZVAlertPanel::SetIconColor(Colour colour) {
    iconImage->SetColour(colour);
    ownIcon_->SetColour(colour);
}

std::string ZVAlertPanel::SpriteOf(AlertIconType type) const {
    switch (type) {
        case AlertIconType::SleepingPig: return sleepingPig;
        case AlertIconType::AlertPig: return alertPig;
        case AlertIconType::LovePig: return lovePig;
        case AlertIconType::Share: return shareIcon;
        case AlertIconType::Gift: return giftIcon;
        case AlertIconType::None: return icon;
    }
    return "";
}

void ZVAlertPanel::ShowAlert() {
    const bool hasOwn = !IconSprite.empty();
    ownIcon_->SetPicture(IconSprite);
    iconImage->SetPicture(SpriteOf(DefaultIconType));
    ownIconDisc_->SetActive(hasOwn);
    iconImage->GetObject().SetActive(!hasOwn);
    const auto actions = GetObject().FindInTree<AlertActionElement>(true);
    if (actions.size() == 1) actions.front()->Emphasise();
    Alert::ShowAlert();
}

void ZVAlertPanel::Cleanup() {
    Alert::Cleanup();
    SetDefaults();
}

void ZVAlertPanel::SetDefaults() {
    DefaultIconType = AlertIconType::AlertPig;
    IconSprite.clear();
    SetIconColor(kWhite);
}

}  // namespace client
