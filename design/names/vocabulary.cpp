#include "design/names/vocabulary.h"

#include <algorithm>
#include <array>
#include <stdexcept>

#include "base/texts.h"
#include "design/tables/building_design.h"
#include "model/rule_context.h"

namespace game {
namespace {

constexpr int32_t guildPoints[] = {1, 3, 10, 30, 100, 300, 1000};  // by level or rarity

}  // namespace

int32_t BuildingDesignTags::RewardPointsCount(const RuleContext& context, const ZVBuildingDesign& design) {
    if (!design.HasDesignTag(Conglomerate))
        context.Report({"building design " + design.buildingDesignName.str() + " is not a conglomerate"});
    if (design.level >= 1 && design.level <= 7) return guildPoints[design.level - 1];
    context.Report({"building level " + std::to_string(design.level) + " is out of argument range for reward point"});
    return 0;
}

bool SpecialItemDesignIds::IsSpecialItem(std::string_view id) {
    constexpr std::string_view currencies[] = {CashItemDesignId, SavingsItemDesignId,   XpItemDesignId,
                                               GemItemDesignId,  ResearchPointDesignId, TradingPointDesignId,
                                               InfluenceDesignId};
    return std::find(std::begin(currencies), std::end(currencies), id) != std::end(currencies);
}

std::string SpecialResearchDesignIds::ResearchRequirementString(std::string_view researchDesignId) {
    return "unlock(research:" + std::string(researchDesignId) + ")";
}

std::string ExpressionStringHelper::CostStringToRequirementString(std::string_view costString) {
    return Replaced(Replaced(costString, "=", ">="), ">>=", ">=");
}

std::string_view EnumExtensions::ToReadableString(SpiritType spiritType) {
    switch (spiritType) {
        case SpiritType::RentalModifier: return "Rent";
        case SpiritType::PurchaseCostModifier: return "Purchase Cost";
        case SpiritType::InfinityBattery: return "";
    }
    throw std::out_of_range("spiritType");
}

int32_t RarityTypeExtension::RarityToFriendLevel(RarityType rarity) {
    if (rarity == RarityType::None)
        throw std::invalid_argument("Rarity type must be non-default value (not RarityType.None)");
    if (rarity == RarityType::Legendary) return 2147483647;
    if (rarity < RarityType::None || rarity > RarityType::Legendary) throw std::out_of_range("rarityType");
    return int32_t(rarity) * 8;
}

RarityType RarityTypeExtension::FriendLevelToRarity(int32_t friendLevel) {
    if (friendLevel >= 64) return RarityType::Legendary;
    return friendLevel < 8 ? RarityType::Common : RarityType(friendLevel / 8);
}

int32_t RarityTypeExtension::ConglomerateTradingPrice(const RuleContext& context, RarityType rarity) {
    if (rarity >= RarityType::Common && rarity <= RarityType::Legendary) return guildPoints[int32_t(rarity) - 1];
    context.Report({rarity == RarityType::None ? "trading item rarity = RarityType.None is invalid."
                                               : "trading item rarity out of argument range."});
    return 999999;
}

}  // namespace game
