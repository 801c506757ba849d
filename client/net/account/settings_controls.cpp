#include "client/net/account/settings_controls.h"

#include "client/net/api_controller.h"
#include "client/net/data_controller.h"
#include "model/user/user.h"

using namespace engine;
using game::LocationSharingType;

namespace client {

SettingsHelper& SettingsUIBase::Helper() const {
    if (auto* helper = GetObject().Find<SettingsHelper>()) return *helper;
    throw std::logic_error(GetObject().name + " has no SettingsHelper");
}

// Both listen only after they show the setting, so that looking at it stores nothing.
void SettingsUISlider::OnStart() {
    slider->SetValue(App::Current().settings.Float(Helper().storeKey, defaultValue));
    slider->changed.Connect(*this, [this] { Helper().SetFloatValue(slider->value); });
}

void SettingsUISwitch::OnStart() {
    switchUI->SetOn(App::Current().settings.Int(Helper().storeKey, defaultValue) == 1);
    switchUI->onValueChanged.Connect(*this, [this] { Helper().SetBoolValue(switchUI->IsOn()); });
}

void SettingsToggler::OnStart() {
    Configuration::SettingsChanged.Connect(*this, [this] { SettingsChanged(); });
    SettingsChanged();
}

void SettingsToggler::SettingsChanged() {
    targetObject->SetActive((App::Current().settings.Int(prefsKey, !enabledValue) == 1) == enabledValue);
}

void LocationSettings::Bind(Binder& binder) {
    BIND(binder, noSharingToggle, friendSharingToggle, worldSharingToggle, &LocationSettings::ToggleValueChanged);
}

void LocationSettings::ShowStoredValue() {
    const auto data = DataController::Instance();
    if (!data || !data->CurrentUser()) return;
    _cachedCurrentValue = data->CurrentUser()->locationSharingType;
    switch (_cachedCurrentValue) {
        case LocationSharingType::NoSharing: return noSharingToggle->SetOn(true);
        case LocationSharingType::SharedWithFriends: return friendSharingToggle->SetOn(true);
        case LocationSharingType::SharedWithWorld: return worldSharingToggle->SetOn(true);
    }
}

void LocationSettings::ToggleValueChanged() {
    const auto chosen = worldSharingToggle->IsOn()    ? LocationSharingType::SharedWithWorld
                        : friendSharingToggle->IsOn() ? LocationSharingType::SharedWithFriends
                                                      : LocationSharingType::NoSharing;
    if (std::exchange(_cachedCurrentValue, chosen) == chosen) return;
    // Nobody should believe to be hidden who is not.
    const auto done = [this](const std::string&, bool success, int) {
        if (!success) ShowStoredValue();
    };
    APIController::Instance()->SetLocationSharingType(chosen, {*this, done});
}

}  // namespace client
