// On what stands at the top of a page that hides the money: it makes room while coins fly to their counter.
//
//     <Label style="headTitle"><GivesWayToMoney/></Label>
#pragma once

#include "client/map/hud/main_scene_ui_controller.h"

namespace client {

class GivesWayToMoney : public engine::Component {
public:
    void OnLateUpdate(const engine::Frame&) override {
        if (const auto hud = MainSceneUIController::instance) GetObject().alpha = 1 - hud->MoneyAlpha();
    }
};

}  // namespace client
