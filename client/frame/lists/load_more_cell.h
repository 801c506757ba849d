#pragma once

#include "client/frame/widgets/updating_indicator.h"

namespace client {

// The row at the end of a paged list.
class LoadMoreCell : public engine::Component {
public:
    enum class LoadMoreState { None = 0, Loading = 1, NoMoreToLoad = 2, Failed = 3 };

    engine::Handle<UpdatingIndicator> updatingIndicator;

    void SetState(LoadMoreState state);
    void Bind(engine::Binder& binder) override { BIND(binder, updatingIndicator); }
};

}  // namespace client
