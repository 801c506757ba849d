#pragma once

#include "engine/template.h"

namespace client {

// On the content of a list that fills the screen. A building's sheet shows the city above itself, so the list fades
// away for as long as one lies over it: <Object><SheetBackstage/>...</Object>
class SheetBackstage : public engine::Component {
public:
    void OnUpdate(const engine::Frame&) override;

private:
    bool isAway_ = false;
};

}  // namespace client
