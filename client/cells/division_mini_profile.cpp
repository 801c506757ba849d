#include "client/cells/division_mini_profile.h"

#include "client/frame/rules.h"
#include "client/frame/text/translate.h"
#include "design/designs.h"
#include "design/tables/building_design.h"

namespace client {

void DivisionMiniProfile::Bind(engine::Binder& binder) {
    BIND(binder, buildingDesignIconImage, sqmText, buildingDesignNameText, divisionStarPopulator);
}

void DivisionMiniProfile::UpdateUI(const game::IDivision& division) {
    const auto design = Rules().GetDesigns().buildings.FindById(division.DivisionBuildingDesignId());
    sqmText->SetText(Translate("{0}m²", division.DivisionArea(Rules())));
    buildingDesignNameText->SetText(design ? Translate(design->buildingDesignName) : "");
    if (design) divisionStarPopulator->PopulateStars(design->level, division.DivisionSubLevel(), design->maxSubLevel);
    else divisionStarPopulator->Populate(0);

    if (_downloadHandler) _downloadHandler->Invalidate();
    _downloadHandler =
        AssetBundlerLoader::Show(*buildingDesignIconImage, design ? design->IconImageDesign(Rules()) : nullptr);
}

}  // namespace client
