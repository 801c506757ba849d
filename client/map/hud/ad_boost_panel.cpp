#include "client/map/hud/ad_boost_panel.h"

#include "client/frame/rules.h"
#include "client/net/current.h"
#include "model/user/user.h"
#include "model/user/user_side_tables.h"

namespace client {

void AdBoostPanel::UpdateUI() {
    const game::ZVUser* player = CurrentPlayer();
    const auto boost = player ? player->GetAdBoostSpirit(Rules()) : nullptr;
    const bool isRunning = boost && boost->expiredDate.Time() > Rules().UtcNow();
    boostEffect->SetActive(isRunning);
    boostEnd->SetActive(isRunning);
    if (isRunning) boostEndCountdown->SetDateTime(boost->expiredDate.Time(), false, "", "0s");
}

void AdBoostPanel::Bind(engine::Binder& binder) {
    BIND(binder, boostEffect, boostEnd, boostEndCountdown, &AdBoostPanel::CountdownFinishedEvent);
}

}  // namespace client
