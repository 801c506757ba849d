// What narrows a list of items. An element that is no record comes as null.
#pragma once

#include <map>
#include <string>
#include <vector>

#include "model/enums.h"
#include "model/user/user_items.h"

namespace client {

class IFilter {
public:
    using Elements = std::vector<const base::Record*>;

    virtual ~IFilter() = default;
    virtual Elements RunFilter(Elements elements) const = 0;     // keeps their order
    virtual std::vector<std::string> ActiveFilters() const = 0;  // as the player reads them
};

// Lets through what has any of the chosen attributes, and what cannot have attributes at all.
class AttributeFilter : public IFilter {
public:
    bool Comfort = false, Commerce = false, Entertain = false, Food = false, Industry = false, Luxury = false,
         Technology = false;

    bool* FlagOf(game::AttributeType type);  // null for an unknown type

    Elements RunFilter(Elements elements) const override;
    std::vector<std::string> ActiveFilters() const override;
};

class RarityTypeFilter : public IFilter {
public:
    game::RarityType Rarity = game::RarityType::None;  // None lets everything through

    Elements RunFilter(Elements elements) const override;
    std::vector<std::string> ActiveFilters() const override;
};

// Pending moves hide nothing.
class EditItemsFilter : public IFilter {
public:
    std::map<std::string, game::Ref<game::MovingItemWithCount>> removingItem, addingItem;  // by userItemId
    std::vector<std::string> activeFilters;

    Elements RunFilter(Elements elements) const override { return elements; }
    std::vector<std::string> ActiveFilters() const override { return activeFilters; }
};

}  // namespace client
