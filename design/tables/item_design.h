// Kinds of items: currencies, furniture, vehicles, gift boxes, things to use and things to trade.
#pragma once

#include <map>

#include "base/json.h"
#include "design/tables/asset_design.h"

namespace game {

struct CombineDetail;
struct Designs;
struct ZVItemPriceHistory;

struct ZVItemDesign : IAttribute, IRarity, IDroppingFileDesign, DesignRow {
    FIELDS(ZVItemDesign, DesignRow,
        (Text,                     itemDesignId)
        (Text,                     itemName)
        (Text,                     itemShortName)
        (Text,                     description)
        (int32_t,                  storeCashPrice)  // also what the item is worth
        (int32_t,                  storeGemPrice)
        (int32_t,                  itemSpace)       // of one piece, in the inventory and in a room
        (RarityType,               rarityType)
        (double,                   rentalFeeIncreasePercentage)
        (int32_t,                  luxury)
        (int32_t,                  comfort)
        (int32_t,                  technology)
        (int32_t,                  food)
        (int32_t,                  industry)
        (int32_t,                  entertainment)
        (int32_t,                  commerce)
        (int32_t,                  stackCapacity)
        (Text,                     combineFormula)  // ingredients as a cost string; absent: cannot be combined
        (Text,                     modelAssetDesignId)
        (Text,                     iconAssetDesignId)
        (Dict<Text>,               iconAssetDesignIdVariationsStringKey, Empty)  // by the count below which it shows
        (Text,                     additionalObjectJson)
        (int32_t,                  droppingWeight)
        (GetItemEffectType,        getItemEffectType)
        (List<ZVItemPriceHistory>, itemPriceHistories, Empty)
    )
    std::string_view ModelId() const override { return itemDesignId; }

    int32_t Comfort(const RuleContext&) const override { return comfort; }
    int32_t Commerce(const RuleContext&) const override { return commerce; }
    int32_t Entertainment(const RuleContext&) const override { return entertainment; }
    int32_t Food(const RuleContext&) const override { return food; }
    int32_t Industry(const RuleContext&) const override { return industry; }
    int32_t Luxury(const RuleContext&) const override { return luxury; }
    int32_t Technology(const RuleContext&) const override { return technology; }
    RarityType GetRarityType(const RuleContext&) const override { return rarityType; }
    std::string_view ModelAssetDesignId() const override { return modelAssetDesignId; }
    Ref<const ZVAssetDesign> ZvIconAssetDesign(const RuleContext& context) const;  // null when unknown

    bool IsUsableOnPlayer() const { return HasDesignTag("usableonplayer"); }
    bool IsUsableOnSelf() const { return HasDesignTag("usableonself"); }
    bool ShouldShowInInventory() const { return HasDesignTag("shouldshowininventory"); }
    bool IsTradable() const { return HasDesignTag("tradable"); }
    bool CanPutInDivision() const { return HasDesignTag("canputindivision"); }
    bool IsGiftBox() const { return HasDesignTag("giftbox") || HasDesignTag("blueprint"); }
    bool IsVehicle() const;
    // It adds to at least one attribute.
    bool IsFurniture() const;
    // The ride jobs that can be done with it; on foot when it is no vehicle.
    UberJobType GetUberJobType() const;

    // That one has so many, as a requirement.
    std::string ToCostRewardString(int32_t count) const;

    // From which count on which icon stands for the item.
    std::map<int32_t, Text> IconAssetDesignIdVariations() const;
    bool HasIconAssetVariations() const { return !iconAssetDesignIdVariationsStringKey.empty(); }

    // The payload, such as a GiftBox or an ItemEffectCaster; null without one. Throws JsonError.
    template <class Payload> Ref<Payload> GetAdditionalObject() const {
        return FromJson<Payload>(additionalObjectJson);
    }

    // Whether the item is an ingredient of this one.
    bool CanUpgradeFrom(const RuleContext& context, std::string_view itemDesignId) const;
    Rows<ZVItemDesign> UpgradeToDesigns(const RuleContext& context) const;
    // What can be made of the item, a formula for each time it is named; empty when it is no ingredient.
    static const Rows<CombineDetail>& GetFormulasThatConsumeItemDesign(const RuleContext& context,
                                                                       std::string_view itemDesignId);

    // By id. The loot of a truck is drawn from this very order.
    static const Rows<ZVItemDesign>& ForRobTruckItemDesigns(const RuleContext& context);

    // Tradable items whose name contains the text, the closest names first. Fit for worker threads.
    static Rows<ZVItemDesign> Search(const Designs& designs, std::string_view query, size_t maxCount);
};

// The content of an item that can be opened.
struct GiftBox : Record {
    FIELDS(GiftBox, Record,
        (Text, usingTag)
        (Text, rewardString)
    )
};

// What an item does when it is used.
struct ItemEffectCaster : Record {
    FIELDS(ItemEffectCaster, Record,
        (UsableSubtype, usableSubtype)
        (int32_t,       duration)
        (double,        argument)
        (double,        maxLimitation)
        (Text,          usageRequirementString)
    )
};

}  // namespace game
