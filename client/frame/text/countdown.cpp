#include "client/frame/text/countdown.h"

#include "base/game_time.h"
#include "client/frame/component_extensions.h"
#include "client/frame/rules.h"

using namespace engine;

namespace client {

Label& DateTimeCountdown::Shown() const { return countdownText ? *countdownText : *Handle(GetObject().Find<Label>()); }

void DateTimeCountdown::SetDateTime(base::UtcTime date, bool prioritiseSeconds, const std::string& appendText,
                                    const std::string& endText) {
    _targetDateTime = date;
    _prioritiseSeconds = prioritiseSeconds;
    _appendText = appendText;
    _endText = endText;
    if (GetObject().IsActiveInTree()) StartCountdown();
}

void DateTimeCountdown::SetText(const std::string& text) {
    StopCountdown();
    Shown().SetText(text);
}

void DateTimeCountdown::OnEnable() {
    if (_targetDateTime) StartCountdown();
}

void DateTimeCountdown::StartCountdown() {
    StopCountdown();
    if (_targetDateTime) counting_ = Run(Count());
}

void DateTimeCountdown::StopCountdown() {
    if (counting_) counting_->Stop();
}

int64_t DateTimeCountdown::SecondsLeft() const {
    return base::DateTimeHelper::ToSeconds(*_targetDateTime, Rules().UtcNow());
}

void DateTimeCountdown::Write(int64_t seconds) {
    if (seconds < 0) return Shown().SetText(_endText);
    Shown().SetText(
        base::DateTimeHelper::ToReadableDateString(static_cast<double>(seconds), _prioritiseSeconds, true, true) +
        _appendText);
}

Routine DateTimeCountdown::Count() {
    constexpr double kStep = 0.2;
    Write(SecondsLeft());  // a cell that is used again must not show its last row's time
    while (true) {
        co_await Seconds(kStep);
        const int64_t seconds = SecondsLeft();
        Write(seconds);
        if (seconds < 0) break;
        const int64_t before = std::exchange(_lastSecond, seconds);
        if (before != 0 && seconds != before && seconds <= 60)
            Pulse(Shown().GetObject(), seconds <= 10 ? 1.5f : 1.2f, kStep);
    }
    countdownFinished.Raise();
}

}  // namespace client
