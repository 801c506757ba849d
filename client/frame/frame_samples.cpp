#include "client/app/samples.h"
#include "client/frame/widgets/updating_indicator.h"
#include "client/net/start/diagnostics.h"

namespace client {

void AddFrameSamples(Samples& samples) {
    samples.Add("ExceptionDebugger", [](ExceptionDebuggerHUD& hud, const SampleTexts& texts) {
        ExceptionDebugger& debugger = *hud.GetObject().FindInTree<ExceptionDebugger>(true).front();
        debugger.GetObject().SetActive(true);
        debugger.ApplicationOnLogMessageReceived("used an object that no longer exists", "OnUpdate");
        debugger.ApplicationOnLogMessageReceived(texts.message, "callback");
        debugger.ShowPanel();
    });
    using State = UpdatingIndicator::State;
    for (const auto& [name, state] : {std::pair{"UpdatingIndicator loading", State::Loading},
                                      {"UpdatingIndicator empty", State::EmptyData},
                                      {"UpdatingIndicator error", State::Error}})
        samples.Add(name, [state](UpdatingIndicator& indicator, const SampleTexts&) { indicator.SetState(state); });
}

}  // namespace client
