#include "client/frame/lists/enhanced_scroll_panel.h"

#include "engine/parse_name.h"

namespace client {

bool ParseText(const std::string& text, LoadMoreDirection& value) {
    return engine::ParseName(text, {"Bottom", "Top"}, value);
}

void LoadMoreCell::SetState(LoadMoreState state) {
    using State = UpdatingIndicator::State;
    constexpr State kShown[] = {State::None, State::Loading, State::EmptyData, State::Error};
    updatingIndicator->SetState(kShown[static_cast<int>(state)]);
}

}  // namespace client
