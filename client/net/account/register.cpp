#include "client/frame/module.h"
#include "client/net/account/account_panels.h"
#include "client/net/account/cash_monitor.h"
#include "client/net/account/login_buttons.h"
#include "client/net/account/settings_controls.h"

using namespace engine;

namespace client {

void AddAccountSamples(Samples& samples);

namespace {

void RegisterComponents(Templates& templates) {
    templates.Register<CashMonitor>("CashMonitor");
    templates.Register<FacebookLoginButton>("FacebookLoginButton");
    templates.Register<LocationSettings>("LocationSettings");
    templates.Register<LoginMenuPanel>("LoginMenuPanel");
    templates.Register<QuorIDBanner>("QuorIDBanner");
    templates.Register<QuorIDLoginButton>("QuorIDLoginButton");
    templates.Register<QuorIDMenuPanel>("QuorIDMenuPanel");
    templates.Register<SettingsMenuPanel>("SettingsMenuPanel");
    templates.Register<SettingsToggler>("SettingsToggler");
    templates.Register<SettingsUISlider>("SettingsUISlider");
    templates.Register<SettingsUISwitch>("SettingsUISwitch");
}

}  // namespace

Module AccountModule() { return {.components = RegisterComponents, .samples = {AddAccountSamples}}; }

}  // namespace client
