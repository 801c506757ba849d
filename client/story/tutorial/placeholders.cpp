/*
 * Puts translated names from the player's own data in place of the two marks that a tutorial line
 * can hold. Both names depend on the default config's mappings, which pair an item with a building
 * design: one is the first such item the player owns, the other the design that belongs to the
 * first item in the first room. If no name can be found, the mark stays in the text, so a later
 * call can still fill it.
 */
#include "client/story/tutorial/placeholders.h"

#include "client/frame/text/translate.h"
#include "client/net/current.h"
#include "client/net/data_controller.h"
#include "design/config/default_config.h"
#include "design/config/player_defaults.h"
#include "design/designs.h"
#include "design/tables/building_design.h"
#include "design/tables/item_design.h"
#include "model/division/division.h"
#include "model/user/user.h"
#include "model/user/user_items.h"

using namespace game;

namespace client {

namespace {

constexpr const char *kItem = "[itemDesign]", *kDesign = "[buildingdesign]";

std::string Replaced(std::string text, const std::string& what, const std::string& by) {
    // Goes on behind the inserted text, so a name that contains the mark itself is not replaced
    // again: "a" by "aa" turns "a-a" into "aa-aa" and stops. The text looked for must not be
    // empty.
    for (std::size_t at = 0; (at = text.find(what, at)) != std::string::npos; at += by.size())
        text.replace(at, what.size(), by);
    return text;
}

Ref<ZVTutorialItemBuildingDesignMapping> MappingFor(const Text& itemDesignId) {
    // Without defaults, or for an item that is no tutorial gift, the answer is null, and the
    // callers take that as no name.
    const auto& defaults = DataController::Instance()->Config().userDefault;
    if (!defaults) return nullptr;
    for (const auto& mapping : defaults->tutorialItemBuildingDesignMappings)
        if (mapping->itemDesignId == itemDesignId) return mapping;
    return nullptr;
}

std::string DesignOfFirstRoom() {
    const DataController& data = *DataController::Instance();
    const auto rooms = data.CurrentUserDivisions();
    // An empty room has nothing yet that could tell which design was chosen.
    if (rooms.empty() || rooms.front()->buildingItems.empty()) return "";
    const auto mapping = MappingFor(rooms.front()->buildingItems.Get().front()->itemDesignId);
    const auto design = mapping ? data.GetDesigns().buildings.FindById(mapping->buildingDesignId) : nullptr;
    return design ? Translate(design->buildingDesignName) : "";
}

std::string NameOfGift() {
    const DataController& data = *DataController::Instance();
    for (const auto& [id, item] : CurrentPlayer()->userItems) {
        // Items that are used up, are no gift or have no design are passed over, and the search
        // goes on with the next.
        const auto design = item && item->count() > 0 && MappingFor(item->itemDesignId)
                                ? data.GetDesigns().items.FindById(item->itemDesignId)
                                : nullptr;
        if (design) return Translate(design->itemName);
    }
    return "";
}

}  // namespace

std::string ReplaceTutorialCustomiseString(const std::string& text) {
    // NameOfGift reads the player's items without a test of its own, so this has to come first.
    if (!CurrentPlayer()) return text;
    if (text.find(kDesign) != std::string::npos)
        if (const std::string name = DesignOfFirstRoom(); !name.empty()) return Replaced(text, kDesign, name);
    if (text.find(kItem) != std::string::npos)
        if (const std::string name = NameOfGift(); !name.empty()) return Replaced(text, kItem, name);
    return text;
}

}  // namespace client
