/*
 * Finds what a drop looks like by letting its type choose both the payload record to parse and the
 * design table to search, and decides whether the map shows it.
 */
#include "model/map/droppings.h"

#include "design/designs.h"
#include "design/tables/item_design.h"
#include "design/tables/npc_design.h"
#include "design/tables/spirit_design.h"
#include "model/rule_context.h"

namespace game {

Ref<const IDroppingFileDesign> ZVDropping::droppingDeisng(const RuleContext& context) const {
    const Designs& designs = context.GetDesigns();
    switch (droppingType) {
        case DroppingType::Item:
            if (const auto info = GetAdditionalObject<DroppingItemInfo>())
                return designs.items.FindById(info->itemDesignId);
            break;
        case DroppingType::Spirit:
            if (const auto info = GetAdditionalObject<DroppingSpiritInfo>())
                return designs.spirits.FindById(info->spiritDesignId);
            break;
        case DroppingType::MissionRelated:
            if (const auto info = GetAdditionalObject<DroppingMissionInfo>())
                return designs.npcs.FindById(info->npcDesignId);
            break;
        case DroppingType::Event: break;
    }
    // Reached by events and by payloads that are absent or unreadable, so callers must expect null
    // for them.
    return nullptr;
}

bool ZVDropping::ShouldShowen(const RuleContext& context) const {
    // The cells must be equal: a mission drop just across a cell border stays hidden, however near
    // it is.
    return droppingType != DroppingType::MissionRelated || regionCellId == context.PlayerRegionCellId();
}

}  // namespace game
