#include "client/frame/widgets/stepper_bar.h"

#include <cstdio>

#include "client/frame/text/translate.h"

using namespace engine;

namespace client {

void StepperBar::Bind(Binder& binder) {
    BIND(binder, minusButton, addButton, countText, showComparisonCount, comparisonTextColor, countChanged,
         &StepperBar::AddButtonOnClick, &StepperBar::MinusButtonOnClick);
}

void StepperBar::SetCurrentCount(int64_t count) {
    _currentCount = count < _lowerLimit ? _lowerLimit : std::min(count, _upperLimit);
    UpdateCounts();
    countChanged.Raise();
}

void StepperBar::SetCountRange(int64_t lower, int64_t upper) {
    _lowerLimit = lower;
    _upperLimit = upper;
    UpdateCounts();
}

void StepperBar::UpdateCounts() {
    std::string text = std::to_string(_currentCount);
    if (showComparisonCount) {
        char colour[7];
        std::snprintf(colour, sizeof colour, "%06X", comparisonTextColor.rgba >> 8);
        text += Fill("<color=#{0}>/{1}</color>", std::string(colour), _upperLimit);
    }
    countText->SetText(text);
    minusButton->SetInteractable(_currentCount > _lowerLimit);
    addButton->SetInteractable(_currentCount < _upperLimit);
}

}  // namespace client
