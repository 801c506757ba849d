#include "client/frame/layout/fit_height.h"

#include <algorithm>

namespace client {

float FitHeight::ContentHeight(float width) {
    engine::Rect* content = GetObject().Children().front()->GetRect();
    return std::min(content->Preferred(1, width), most_ * GetRect().GetScreen().Size().y);
}

}  // namespace client
