#include "client/net/account/cash_monitor.h"

#include "client/net/current.h"
#include "model/user/user.h"

namespace client {

void CashMonitor::OnUpdate(const engine::Frame&) {
    if (const game::ZVUser* player = CurrentPlayer()) SetText(std::to_string(player->Cash()));
}

}  // namespace client
