#include "client/map/guide/guide_panel_controller.h"

#include "client/frame/text/translate.h"

using namespace engine;

namespace client {

void GuidePanelController::OnStart() {
    if (currentGuidePanel) currentGuidePanel->Destroy();
    currentGuidePanel = GetObject();
}

void GuidePanelController::SetContent(const std::string& message, int duration, bool showDuration) {
    content->SetText(duration > 0 && showDuration ? Fill("{0}\n({1})", Translate(message), duration)
                                                  : Translate(message));
    _msg = message;
    _duration = duration;
    if (duration > 0 && !timer) timer = Run(CountDown());
}

Routine GuidePanelController::CountDown() {
    constexpr float kClosing = 3;
    co_await Seconds(1);
    while (_duration > 0) {
        SetContent(_msg, _duration - 1, false);
        co_await Seconds(1);
    }
    panelAnimator->Set("state", kClosing);
}

}  // namespace client
