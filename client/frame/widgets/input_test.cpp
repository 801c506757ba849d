#include "api/account/user_service.h"
#include "client/frame/widgets/buttons.h"
#include "client/frame/widgets/collapsible_panel.h"
#include "client/frame/widgets/dropdown_controller.h"
#include "client/frame/widgets/generic_button.h"
#include "client/frame/widgets/numpad.h"
#include "client/frame/widgets/stepper_bar.h"
#include "client/frame/widgets/swipe_mask.h"
#include "client/net/account/settings_controls.h"
#include "client/testing/client_stage.h"
#include "client/testing/fake_server.h"
#include "design/formulas/formulas.h"
#include "engine/ui/scrolling/scroll_view.h"
#include "model/user/user.h"

using namespace engine;
using namespace client;

TEST_CASE_FIXTURE(ClientStage, "the number pad builds its value key by key, within its limits") {
    using enum NumpadControl::NumpadInputType;
    constexpr int64_t kMost = std::numeric_limits<int64_t>::max();
    auto& pad = *Make("<NumpadControl/>").Find<NumpadControl>();
    pad.minValue = -100;
    const struct {
        int64_t most, before;
        NumpadControl::NumpadInputType key;
        int64_t argument, after;
    } cases[] = {{kMost, 0, Seven, 0, 7},
                 {kMost, -5, Three, 0, -53},
                 {kMost, -53, Backspace, 0, -5},
                 {kMost, -53, One, 0, -100},
                 {1'000'000, 999'999, Nine, 0, 1'000'000},
                 {kMost, kMost / 10, Nine, 0, kMost},
                 {kMost, kMost / 10, Six, 0, kMost - 1},
                 {kMost, 5, CustomValue, 1000, 1005},
                 {kMost, kMost, CustomValue, 1000, kMost},
                 {50, 5, OverrideValue, 70, 50},
                 {kMost, 5, None, 0, 5}};
    for (const auto& c : cases) {
        pad.maxValue = c.most;
        pad.SetValue(c.before);
        pad.HandleInput(c.key, c.argument);
        CHECK_MESSAGE(pad.GetValue() == c.after, c.before);
    }

    std::string told;
    pad.inputConfirmedDelegate.Connect([&] { told += "confirmed " + std::to_string(pad.GetValue()); });
    pad.inputValueChangedDelegate.Connect([&](int64_t value) { told += ", value " + std::to_string(value); });
    pad.minValue = 20;
    pad.ResetValue();
    CHECK(pad.GetValue() == 0);
    pad.HandleInput(Confirm);
    CHECK(told == "confirmed 20, value 20");
}

TEST_CASE_FIXTURE(ClientStage, "a price is typed with the finger, and begins anew in the other currency") {
    const DataController& data = UseSampleData();
    auto& input =
        *Make(R"(<Use template="NumpadInput" allowCurrencyChange="true" width="300"/>)").Find<NumpadInputController>();
    int confirmed = 0;
    input.confirmPressed.Connect([&] { ++confirmed; });
    input.SetDefaultPrice(1500.9);
    for (const char* key : {"key4", "key2", "backspaceKey", "confirmKey"}) Tap(key);
    CHECK(Get<Label>("valueText").Text() == "15,004");
    CHECK(confirmed == 1);

    Tap("currencyButton");
    CHECK(input.GetCurrentCurrency() == game::CurrencyType::Gem);
    CHECK(input.GetCurrentValue() == game::Formulas::NeedGemForCash(data, 1500));
    CHECK(Get<Image>("currencyIcon").GetPicture() == "💎");
    Tap("currencyButton");
    CHECK(input.GetCurrentValue() == 1500);
}

TEST_CASE_FIXTURE(ClientStage, "a stepper stops at the ends of its range") {
    auto& stepper = *Make(R"(<Use template="StepperBar" showComparisonCount="true" comparisonTextColor="red"/>)")
                         .Find<StepperBar>();
    stepper.SetCountRange(1, 3);
    for (int i = 0; i < 5; ++i) Tap("addButton");
    CHECK(Get<Label>("countText").Text() == "3<color=#EB4B4B>/3</color>");
    CHECK_FALSE(RectOf("addButton").interactable);
    stepper.SetCountRange(1, 2);
    CHECK(stepper.CurrentCount() == 3);
    for (int i = 0; i < 5; ++i) Tap("minusButton");
    CHECK(stepper.CurrentCount() == 1);
}

TEST_CASE_FIXTURE(ClientStage, "a dropdown's own list stays open until a finger comes down elsewhere") {
    auto& dropdown = *Make(R"(<DropdownController name="button" width="150" height="40">
                                  <Object name="listGroup" look="card" left="0" right="0" top="44" height="120">
                                      <Toggle name="choice" top="0" left="0" right="0" height="40"/>
                                  </Object>
                              </DropdownController>)")
                          .Find<DropdownController>();
    std::string told;
    dropdown.dropDownToggledDelegate.Connect([&](bool isOpen) { told += isOpen ? "+" : "-"; });
    CHECK_FALSE(Find("listGroup").IsActive());
    Tap("button");
    Frames(13);
    CHECK(Find("listGroup").alpha == 1);
    Tap("choice");  // a quick finger
    Tap("listGroup");
    Drag(MiddleOf("listGroup"), {150, 0}, 4);
    CHECK(told == "+");
    for (const Vec2 at : {MiddleOf("button"), MiddleOf("button"), Vec2{20, 20}}) {
        Tap(at);
        Frames(25);
    }
    CHECK(told == "+-+-");
    CHECK_FALSE(Find("listGroup").IsActive());
    CHECK(Get<Toggle>("choice").IsOn());
}

TEST_CASE_FIXTURE(ClientStage, "the finger uncovers the signature, and any swipe signs once") {
    auto& mask = *Make(R"(<SwipeMask name="line" width="240" height="100">
                              <Object name="maskRect" left="20" right="20" clips="true"/>
                              <Label name="swipeToSignContainer"/>
                          </SwipeMask>)")
                      .Find<SwipeMask>();
    int signatures = 0;
    mask.completed.Connect([&] { ++signatures; });
    const auto shown = [&] { return RectOf("maskRect").Size().x; };
    CHECK(shown() == 0);
    Tap("line");
    CHECK_FALSE(mask.IsSigned());

    Drag({80, 320}, {60, 0}, 6, false);
    CHECK(shown() == doctest::Approx(60));
    CHECK_FALSE(Find("swipeToSignContainer").IsActive());
    Touch(Touch::Phase::Moved, {100, 320});
    CHECK(shown() == doctest::Approx(20));
    Touch(Touch::Phase::Ended, {100, 320});
    Frames(30);
    CHECK(shown() == doctest::Approx(110).epsilon(0.05));
    Drag({80, 320}, {10, 0}, 40);
    CHECK(shown() == doctest::Approx(200));
    CHECK(signatures == 1);

    mask.Clear();
    CHECK(mask.Reveal());
    Drag({80, 320}, {10, 0}, 2);
    CHECK(signatures == 1);
}

TEST_CASE_FIXTURE(ClientStage, "a double tap does not take back what it has switched or unfolded") {
    Make(R"(<Column width="200">
                <Toggle name="box" height="44"/>
                <Use template="Switch" name="switch"/>
                <CollapsiblePanel name="section" layout="column">
                    <Button name="head" height="44" clicked="Toggle"/>
                    <Object name="viewport"><Object name="content" top="0" height="80"/></Object>
                </CollapsiblePanel>
                <Dropdown name="reasons" options="One|Other" height="44"/>
                <DropdownController name="order" height="44"><Object name="listGroup" top="50" height="80"/></DropdownController>
            </Column>)");
    int changes = 0;
    Get<Toggle>("box").changed.Connect([&] { ++changes; });
    Get<Switch>("switch").onValueChanged.Connect([&] { ++changes; });
    Get<CollapsiblePanel>("section").changed.Connect([&] { ++changes; });
    for (const char* name : {"reasons", "order"}) Get<Dropdown>(name).toggled.Connect([&](bool) { ++changes; });
    for (const char* name : {"box", "switch", "head", "reasons", "order"}) {
        CAPTURE(name);
        changes = 0;
        for (const int pause : {0, 25, 25}) {
            Tap(name);
            Frames(pause);
        }
        CHECK(changes == 2);
    }
}

TEST_CASE_FIXTURE(ClientStage, "a switch flips once for a tap or a drag across it, and lets a list scroll") {
    Make(R"(<Scroll name="list" width="200" height="200"><Column>
                <Switch name="switch" width="100" height="40" handlePadding="4 6 2 2"><Object name="handleRect" width="40"/></Switch>
                <Object height="900"/>
            </Column></Scroll>)");
    auto& control = Get<Switch>("switch");
    int changes = 0;
    control.onValueChanged.Connect([&] { ++changes; });
    const auto handle = [&] {
        Frames(15);
        return RectOf("handleRect").ScreenArea().x - RectOf("switch").ScreenArea().x;
    };
    CHECK(handle() == 4);
    Tap("switch");
    CHECK(handle() == 54);
    Drag(MiddleOf("switch"), {-30, 0}, 4);
    CHECK(handle() == 4);
    Drag(MiddleOf("switch"), {0, 30}, 3);
    CHECK(Get<ScrollView>("list").Position() > 0);
    CHECK(changes == 2);
    control.SetOn(false);
    CHECK(changes == 3);
}

TEST_CASE_FIXTURE(ClientStage, "settings controls show what is stored, and store what the player chooses") {
    settings.SetFloat("volume", 0.25f);
    Make(R"(<Column width="200" height="200">
                <SettingsUISwitch defaultValue="true" height="50">
                    <SettingsHelper storeKey="tips"/><Use template="Switch" name="switchUI"/>
                </SettingsUISwitch>
                <SettingsUISlider defaultValue="1" height="50"><SettingsHelper storeKey="volume"/><Slider name="slider"/></SettingsUISlider>
                <SettingsToggler prefsKey="tips" enabledValue="true" targetObject="on"><Object name="on"/></SettingsToggler>
                <SettingsToggler prefsKey="tips" enabledValue="false" targetObject="off"><Object name="off"/></SettingsToggler>
            </Column>)");
    const auto shown = [&] { return std::pair(Find("on").IsActive(), Find("off").IsActive()); };
    CHECK(Get<Switch>("switchUI").IsOn());
    CHECK(Get<Slider>("slider").value == 0.25f);
    CHECK(shown() == std::pair(false, false));
    Tap("switchUI");
    CHECK(shown() == std::pair(false, true));
    Frames(25);
    Tap("switchUI");
    CHECK(shown() == std::pair(true, false));
    Tap("slider");
    CHECK(settings.Float("volume") == doctest::Approx(0.5));
}

TEST_CASE_FIXTURE(ClientStage, "who may see the player is sent once, and taken back when that fails") {
    game::ZVUser& player = *UseSampleData().CurrentUser();
    player.locationSharingType = game::LocationSharingType::SharedWithFriends;
    FakeServer server;
    server.Accept(api::setLocationSharingType);
    Make(R"(<Use template="LocationSettings" width="300"/>)");
    CHECK(Get<Toggle>("friendSharingToggle").IsOn());
    Tap("worldSharingToggle");
    Frames(5);
    CHECK(server.Count(api::setLocationSharingType) == 1);
    CHECK(player.locationSharingType == game::LocationSharingType::SharedWithWorld);

    server.Refuse(api::setLocationSharingType, "Not now.");
    Tap("noSharingToggle");
    Frames(5);
    CHECK(Get<Toggle>("worldSharingToggle").IsOn());
    CHECK(server.Count(api::setLocationSharingType) == 2);
}

TEST_CASE_FIXTURE(ClientStage, "buttons show their state on what they carry, and tell others of it") {
    Make(R"(<Column width="200" height="200">
                <MultiGraphicButton name="carrier"><Image name="load"/><Image name="apart" tag="IgnoreMultiGraphicButton"/></MultiGraphicButton>
                <EventButton name="teller"><EventButtonHandler/></EventButton>
                <Use template="GenericButton" name="generic"/>
            </Column>)");
    Get<Button>("carrier").SetInteractable(false);
    Frames(10);
    CHECK(Find("load").alpha < 0.5);
    CHECK(Find("apart").alpha == 1);

    std::string told;
    auto& handler = Get<EventButtonHandler>("teller");
    handler.onButtonStatePressed.Connect([&] { told += "pressed "; });
    handler.onButtonStateNormal.Connect([&] { told += "normal "; });
    handler.onButtonStateHighlighted.Connect([&] { told += "highlighted "; });
    handler.onButtonStateDisabled.Connect([&] { told += "disabled "; });
    handler.onButtonStateSelected.Connect([&] { told += "selected "; });
    handler.onButtonInteractableDisabled.Connect([&] { told += "off "; });
    for (const Vec2 at : {MiddleOf("teller") * screen.Scale(), Vec2{-1, -1}})
        Frames(1, {.hovers = true, .hoverX = at.x, .hoverY = at.y});
    Tap("teller");
    Tap("generic");
    Get<Button>("teller").SetInteractable(false);
    Tap("teller");
    CHECK(told == "highlighted normal pressed selected normal off disabled ");

    auto& generic = Get<GenericButton>("generic");
    generic.SetClickAction([&] { generic.SetSupplementaryText("again"); });
    CHECK_FALSE(Find("buttonIcon").IsActive());
    CHECK_FALSE(Find("supplementaryText").IsActive());
    Tap("generic");
    CHECK(Find("supplementaryText").IsActive());
}
