#include "client/economy/rewards/ad_boost_menu_panel.h"

#include "base/game_time.h"
#include "client/frame/rules.h"
#include "client/net/current.h"
#include "client/net/data_controller.h"
#include "design/config/default_config.h"
#include "design/designs.h"
#include "design/names/vocabulary.h"
#include "design/tables/spirit_design.h"
#include "model/user/user.h"
#include "model/user/user_side_tables.h"

namespace client {

using namespace engine;
using namespace game;

namespace {

std::string Duration(int64_t seconds, bool isShort) {
    return DateTimeHelper::ToReadableDateString(double(seconds), false, isShort, true);
}

std::string Describe(const ZVSpiritDesign& boost) {
    std::string text = Translate("Watch a video to get\n<color=#f2a73d>");
    const std::string type(EnumExtensions::ToReadableString(boost.spiritType));
    if (boost.spiritType == SpiritType::PurchaseCostModifier)
        text += Translate(Fill("{0}% off Property {1}", boost.argument * 100, type));
    if (boost.spiritType == SpiritType::RentalModifier) text += Fill("{0}x {1}", boost.argument, type);
    return text + Translate("</color> for <color=#f2a73d>" + Duration(boost.durationInSeconds, false) + "</color>!");
}

}  // namespace

void AdBoostMenuPanel::OnCreate() {
    MenuPanel::OnCreate();
    tracker_.AddTracker(DataController::Instance()->CurrentUserRecord(), [this] { UpdateUI(); });
    adButton->Purpose = AdsPurpose::RentalBoost;
}

void AdBoostMenuPanel::OnEnable() {
    Run(tracker_.CheckEnumerator());
    UpdateUI();
}

void AdBoostMenuPanel::OnDestroy() {
    tracker_.Cleanup();
    MenuPanel::OnDestroy();
}

void AdBoostMenuPanel::UpdateUI() {
    const ZVUser* player = CurrentPlayer();
    const auto design =
        player ? Rules().GetDesigns().spirits.FindById(Rules().Config().adsBoostSpiritDesignId) : nullptr;
    if (!design) return;
    infoText->SetText(Describe(*design));
    maximumText->SetText(Translate("maximum ") + Duration(design->maxDurationInSeconds, true));

    const auto boost = player->GetAdBoostSpirit(Rules());
    const double left = boost ? std::chrono::duration<double>(boost->expiredDate.Time() - Rules().UtcNow()).count() : 0;
    boostIconEffect->SetActive(left > 0);
    boostBarFill->SetFillPercentage(left > 0 ? float(left / design->maxDurationInSeconds) : 0);
    if (left > 0)
        expireTextCountdown->SetDateTime(boost->expiredDate.Time(), false, Translate(" left"),
                                         Translate("No Boost Left!"));
    else expireTextCountdown->SetText(Translate("No Boost Left!"));
}

void AdBoostMenuPanel::Bind(Binder& binder) {
    MenuPanel::Bind(binder);
    BIND(binder, infoText, boostIconEffect, boostBarFill, expireTextCountdown, maximumText, adButton,
         &AdBoostMenuPanel::UpdateUI);
}

}  // namespace client
