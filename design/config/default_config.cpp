#include "design/config/default_config.h"

#include <algorithm>

#include "base/game_time.h"
#include "base/numbers.h"
#include "base/texts.h"
#include "design/costs/cost_reward_string.h"
#include "design/designs.h"
#include "design/names/storage_names.h"
#include "design/tables/calendar_news.h"
#include "design/tables/sales.h"
#include "model/rule_context.h"
#include "model/user/user.h"
#include "model/user/user_side_tables.h"

namespace game {
namespace {

std::vector<int32_t> ReadVersion(std::string_view text) {
    std::vector<int32_t> numbers;
    for (const std::string_view part : Split(text, ".")) {
        const auto number = ParseWhole<int32_t>(part);
        if (!number || *number < 0) return {};
        numbers.push_back(*number);
    }
    return numbers;
}

std::vector<Ref<ZVSaleBundle>> BundlesOf(const Ref<ZVInAppSale>& sale, size_t session) {
    if (!sale || session >= sale->saleSessions.size()) return {};
    return sale->saleSessions.Get()[session]->saleBundles.Get();
}

Ref<ZVSaleBundle> FindBundle(const ZVSaleSession& session, std::string_view id) {
    for (const auto& bundle : session.saleBundles)
        if (std::string_view(bundle->bundleId) == id) return bundle;
    return nullptr;
}

bool HasBought(const ZVUserIapInfo* purchases, const Text& bundleId) {
    if (!purchases) return false;
    const auto& bought = purchases->purchasedOnceOnlyIaps;
    return std::find(bought.begin(), bought.end(), bundleId) != bought.end();
}

}  // namespace

Ref<const ZVAssetDesign> ZVSaleBundle::BackgroundDesign(const RuleContext& context) const {
    return context.GetDesigns().assets.FindById(backgroundFileDesignId);
}

std::vector<int32_t> ZVDefaultConfig::AndroidGameVersion() const { return ReadVersion(androidGameVersion); }
std::vector<int32_t> ZVDefaultConfig::IOSGameVersion() const { return ReadVersion(iOSGameVersion); }

Ref<ZVCalendarNews> ZVDefaultConfig::TodayNews(const RuleContext& context) const {
    const std::string today = DateTimeHelper::ToUtcDayId(context.UtcNow());
    for (const auto& news : calendarNews)
        if (news->newsType == NewsType::Daily && DateTimeHelper::ToUtcDayId(news->startDate.Time()) == today)
            return news;
    return nullptr;
}

std::string ZVDefaultConfig::LanguageFileName(LanguageType language) {
    return "Language-" + std::string(LanguageName(language));
}

std::string ZVDefaultConfig::LanguageManagementFileUrl(std::string_view assetUrl, LanguageType language) {
    return S3StorageHelper::GetFileUrl(assetUrl, LanguageFileName(language));
}

Ref<CostRewardObject> ZVDefaultConfig::CollectPastDailyRewardCostRewardObject(const RuleContext& context) const {
    return CostRewardStringHelper::ExtractFromString(context, collectPastDailyRewardCostString);
}

std::vector<Ref<ZVSaleBundle>> ZVDefaultConfig::GetAvailablePromotion(const RuleContext& context) const {
    auto bundles = BundlesOf(inAppSale, 0);
    std::erase_if(bundles, [&](const auto& bundle) {
        const ZVUser* player = context.CurrentUser();
        const bool isSoldOut = !bundle->isMultiplePurchaseAllowed && HasBought(context.UserIapInfo(), bundle->bundleId);
        return isSoldOut || !player || !player->IsMeetRequirement(context, bundle->requirementString);
    });
    return bundles;
}

std::vector<Ref<ZVSaleBundle>> ZVDefaultConfig::GetAvailableMembershipSubscription(const RuleContext& context) const {
    const ZVUser* player = context.CurrentUser();
    return player && player->IsMember(context) ? std::vector<Ref<ZVSaleBundle>>() : BundlesOf(inAppSale, 2);
}

Ref<ZVSaleSession> ZVDefaultConfig::FindSaleSessionByBundleId(std::string_view bundleId) const {
    if (bundleId.empty() || !inAppSale) return nullptr;
    for (const auto& session : inAppSale->saleSessions)
        if (FindBundle(*session, bundleId)) return session;
    return nullptr;
}

Ref<ZVSaleBundle> ZVDefaultConfig::FindSaleBundleByBundleID(std::string_view bundleId) const {
    const auto session = FindSaleSessionByBundleId(bundleId);
    return session ? FindBundle(*session, bundleId) : nullptr;
}

}  // namespace game
