#include "client/frame/lists/enhanced_scroll_panel.h"

namespace client {

bool ParseText(const std::string& text, LoadMoreDirection& value) {
    value = text == "Top" ? LoadMoreDirection::Top : LoadMoreDirection::Bottom;
    return text == "Top" || text == "Bottom";
}

void LoadMoreCell::SetState(LoadMoreState state) {
    using State = UpdatingIndicator::State;
    constexpr State kShown[] = {State::None, State::Loading, State::EmptyData, State::Error};
    updatingIndicator->SetState(kShown[static_cast<int>(state)]);
}

}  // namespace client
