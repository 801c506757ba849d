#include "client/frame/widgets/updating_indicator.h"
#include "client/samples.h"

namespace client {

void AddFrameSamples(Samples& samples) {
    using State = UpdatingIndicator::State;
    for (const auto& [name, state] : {std::pair{"UpdatingIndicator loading", State::Loading},
                                      {"UpdatingIndicator empty", State::EmptyData},
                                      {"UpdatingIndicator error", State::Error}})
        samples.Add(name, [state](UpdatingIndicator& indicator, const SampleTexts&) { indicator.SetState(state); });
}

}  // namespace client
