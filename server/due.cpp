#include "server/due.h"

#include "server/subjects.h"

namespace server {
namespace {

const std::vector<DueSource> kSources = {NextResidentGoods, NextResidentRoom, NextOnMarket, NextAuctionEnd};

}  // namespace

void SettleDue(Player& player) {
    for (;;) {
        std::optional<DueEvent> first;
        for (const DueSource source : kSources) {
            auto event = source(player);
            if (event && event->date <= player.UtcNow() && (!first || event->date < first->date))
                first = std::move(event);
        }
        if (!first) return;
        first->settle();
    }
}

}  // namespace server
