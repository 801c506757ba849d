#include "client/frame/widgets/numpad.h"

#include "base/numbers.h"
#include "client/frame/audio/sound_manager.h"
#include "client/frame/rules.h"
#include "client/frame/text/formatting.h"
#include "design/formulas/formulas.h"
#include "engine/parse_name.h"

using namespace engine;
using game::CurrencyType;

namespace game {
// For the attribute defaultCurrency.
static bool ParseText(const std::string& text, CurrencyType& value) {
    return ParseName(text, {"Cash", "Gem"}, value, 1);
}
}  // namespace game

namespace client {

bool ParseText(const std::string& text, NumpadControl::NumpadInputType& value) {
    return ParseName(text,
                     {"Zero", "One", "Two", "Three", "Four", "Five", "Six", "Seven", "Eight", "Nine", "Backspace",
                      "Confirm", "CustomValue", "OverrideValue"},
                     value);
}

// A key beyond what the number can hold leads to the highest value.
int64_t NumpadControl::After(NumpadInputType type, int64_t argument) const {
    using enum NumpadInputType;
    int64_t value = _currentValue;
    bool isTooMuch = false;
    if (type >= Zero && type <= Nine) {
        const int64_t digit = static_cast<int64_t>(type);
        isTooMuch = __builtin_mul_overflow(value, 10, &value) ||
                    __builtin_add_overflow(value, value < 0 ? -digit : digit, &value);
    }
    if (type == Backspace) value /= 10;
    if (type == CustomValue) isTooMuch = __builtin_add_overflow(value, argument, &value);
    if (type == OverrideValue) value = argument;
    return isTooMuch ? maxValue : value;
}

void NumpadControl::HandleInput(NumpadInputType type, int64_t argument) {
    KeepLimits(After(type, argument));  // before it is confirmed, too
    if (type == NumpadInputType::Confirm) {
        inputConfirmedDelegate.Raise();
        KeepLimits(_currentValue);  // whoever heard of it may have changed the limits
    }
    inputClickedDelegate.Raise(type);
    inputValueChangedDelegate.Raise(_currentValue);
}

void NumpadButton::Bind(Binder& binder) {
    Button::Bind(binder);
    BIND(binder, inputType, argument);
}

void NumpadButton::OnClick(const Pointer& pointer) {
    Button::OnClick(pointer);
    ButtonClicked();
}

void NumpadButton::ButtonClicked() {
    if (auto* pad = GetObject().FindInParents<NumpadControl>()) pad->HandleInput(inputType, argument);
}

void NumpadInputController::Bind(Binder& binder) {
    BIND(binder, numpadControl, valueLabelText, valueText, infoText, currencyIcon, currencyButton_, currencyChangeHint_,
         cashSprite, gemSprite, cashColor, gemColor, allowCurrencyChange, valueChanged, confirmPressed,
         currencyTypeChanged);
    binder.Bind("defaultCurrency", _currencyType);
}

void NumpadInputController::OnCreate() {
    numpadControl->inputConfirmedDelegate.Connect(*this, [this] { confirmPressed.Raise(); });
    numpadControl->inputValueChangedDelegate.Connect(*this, [this](int64_t value) {
        valueText->SetText(ToGroupedString(value));
        valueChanged.Raise();
    });
    currencyButton_->clicked.Connect(*this, [this] { CurrencyButtonClicked(); });
    if (currencyChangeHint_) currencyChangeHint_->SetActive(allowCurrencyChange);
    ShowCurrency();
}

void NumpadInputController::SetDefaultPrice(double cash) {
    _defaultValue = cash;
    const int64_t whole = base::Truncate<int64_t>(cash);
    if (_currencyType == CurrencyType::Cash) numpadControl->SetValue(whole);
    if (_currencyType == CurrencyType::Gem) numpadControl->SetValue(game::Formulas::NeedGemForCash(Rules(), whole));
}

void NumpadInputController::SetDefaultCurrency(CurrencyType currency) {
    _currencyType = currency;
    ShowCurrency();
}

void NumpadInputController::SetInfoText(const std::string& text) {
    infoText->SetText(text);
    infoText->GetObject().SetActive(!text.empty());
}

void NumpadInputController::CurrencyButtonClicked() {
    if (!allowCurrencyChange) return;
    SoundManager::PlayTapSound();
    SetDefaultCurrency(_currencyType == CurrencyType::Cash ? CurrencyType::Gem : CurrencyType::Cash);
    SetDefaultPrice(_defaultValue);
    currencyTypeChanged.Raise();
}

void NumpadInputController::ShowCurrency() {
    const bool isGem = _currencyType == CurrencyType::Gem;
    valueText->SetColour(isGem ? gemColor : cashColor);
    currencyIcon->SetPicture(isGem ? gemSprite : cashSprite);
}

void NumpadInputController::ResetValueText() {
    valueText->SetText("0");
    numpadControl->ResetValue();
}

}  // namespace client
