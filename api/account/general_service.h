#pragma once

#include "api/envelope.h"

namespace game {

struct LoadDesignsRequest : ApiRequestBase {
    FIELDS(LoadDesignsRequest, ApiRequestBase,
        (Ref<ZVDesignSummary>, designSummary)
    )

    std::string ToUrlParameters() const override;  // those of the summary alone
};

struct LoadDesignsResponse : ApiResponseBase {
    FIELDS(LoadDesignsResponse, ApiResponseBase,
        (Ref<ZVDefaultConfig>,      defaultConfig)
        (Dict<ZVBuildingDesign>,    buildingDesigns)
        (Dict<ZVItemDesign>,        itemDesigns)
        (Dict<ZVFileDesign>,        fileDesigns)
        (Dict<ZVAssetDesign>,       assetDesigns)
        (Dict<ZVAchievementDesign>, achievementDesigns)
        (Dict<ZVTaskDesign>,        taskDesigns)
        (Dict<ZVSpiritDesign>,      spiritDesigns)
        (Dict<ZVNpcDesign>,         npcDesigns)
        (Dict<ZVResearchDesign>,    researchDesigns)
        (Dict<ZVCosmeticDesign>,    cosmeticDesigns)
        (Dict<ZVTenantDesign>,      tenantDesigns)
        (Dict<ZVTenantEventDesign>, tenantEventDesigns)
        (Dict<ZVTagDesign>,         tagDesigns)
        (Dict<ZVUberJobDesign>,     uberJobDesigns)
        (Dict<ZVImprovementDesign>, improvementDesigns)
    )
    bool MindsListOrder() const override { return true; }  // keeps holes in the tables, so that such a set is refused
};

}  // namespace game

namespace api {

inline constexpr Operation<LoadDesignsRequest, LoadDesignsResponse> loadDesigns{"/GeneralService/LoadDesigns", "GET"};

}  // namespace api
