// Bundles for game money, for a receipt or for nothing, and memberships.
#include "api/economy/iap_service.h"
#include "base/record_table.h"
#include "design/costs/cost_reward_string.h"
#include "design/tables/sales.h"
#include "server/subjects.h"

namespace server {

// What the practice store hands out instead of taking money.
struct PracticeReceipt : Record {
    FIELDS(PracticeReceipt, Record,
        (Text, store)
        (Text, product)
        (Text, id)
    )
};
DEFINE_RECORD(PracticeReceipt)

namespace {

using namespace std::chrono;

Ref<ZVSaleBundle> BundleMeant(const Player& player, const SalePurchaseRequest& request) {
    const auto session = player.Config().FindSaleSessionByBundleId(request.bundleId);
    Require(session && session->sessionIndex == request.sessionIndex, "There is no such offer.");
    return player.Config().FindSaleBundleByBundleID(request.bundleId);
}

// What was paid for in the shop is handed out, however late its receipt comes.
void RequireOffered(const Player& player, const ZVSaleBundle& bundle) {
    const UtcTime now = player.UtcNow();
    Require(bundle.startDate.Time() <= now + kClockTolerance, "This offer has not begun yet.");
    Require(bundle.IsIapPurchase() || now - kClockTolerance < bundle.expiredDate.Time(), "This offer has expired.");
    Require(player.user.IsMeetRequirement(player, bundle.requirementString), "You cannot have this offer yet.");
}

// False if it has bought this bundle for this player before.
bool Redeem(Player& player, const Text& receiptJson, const ZVSaleBundle& bundle) try {
    const auto receipt = FromJson<PracticeReceipt>(receiptJson);
    Require(receipt && receipt->store == "practice" && !receipt->id.empty() &&
                receipt->product == bundle.lastPartOfProductId,
            "The receipt is not for this offer.");
    Store& store = player.call.store;
    if (const auto used = store.Find<UsedReceipt>(receipt->id)) {
        Require(used->userId == player.user.userId && used->bundleId == bundle.bundleId,
                "This receipt has been used already.");
        return false;
    }
    UsedReceipt used;
    used.receiptId = receipt->id;
    used.userId = player.user.userId;
    used.bundleId = bundle.bundleId;
    store.Put(used);
    return true;
} catch (const JsonError&) {
    throw Refusal("The receipt is not for this offer.");
}

// What may be had once only goes to the client's list, too, which hides it from then on.
void Note(Player& player, const ZVSaleBundle& bundle) {
    ZVUserIapInfo& purchases = *player.saved->purchases;
    const auto addOnce = [&](List<Text>& ids) {
        if (!Contains(ids, bundle.bundleId)) ids.Edit().push_back(bundle.bundleId);
    };
    addOnce(purchases.purchasedBundleIds);
    if (bundle.isMultiplePurchaseAllowed) return;
    addOnce(purchases.purchasedOnceOnlyIaps);
    addOnce(player.changes->newlyBoughtPromotions);
}

void ExtendMembership(Player& player) {
    player.user.vipExpiredDate = std::max(player.user.vipExpiredDate.Time(), player.UtcNow()) + days(30);
    GiveDailySpirit(player);
}

void Purchase(Player& player, const SalePurchaseRequest& request, SalePurchaseResponse& answer) {
    const auto bundle = BundleMeant(player, request);
    const auto reward = CostRewardStringHelper::ExtractFromString(player, bundle->rewardString);
    const bool isMembership = bundle->saleBundleType == SaleBundleType::Subscription;
    const bool hasIt = !bundle->isMultiplePurchaseAllowed &&
                       Contains(player.saved->purchases->purchasedOnceOnlyIaps, bundle->bundleId);
    const bool isRepeated = bundle->IsIapPurchase() ? !Redeem(player, request.receipt, *bundle) : hasIt;
    if (!isRepeated) {
        Require(!hasIt, "You have had this offer already.");
        RequireOffered(player, *bundle);
        if (!bundle->IsIapPurchase()) {
            Require(player.user.EnoughInventorySpaceFor(player, reward),
                    "You don't have enough inventory space for this offer.", ApiStatusCode::NoEnoughInventorySpace);
            player.Pay(*CostRewardStringHelper::ExtractFromString(player, bundle->costString));
        }
        player.Give(*reward, Player::Surplus::IsKept);
        if (isMembership) ExtendMembership(player);
    }
    Note(player, *bundle);
    for (const auto& item : reward->allItems) player.Show(item->itemDesignId);  // an earlier answer may have been lost
    if (isMembership) answer.updatedVipExpiredDate = player.user.vipExpiredDate;
    answer.sessionIndex = request.sessionIndex;
    answer.bundleId = bundle->bundleId;
}

}  // namespace

void AddOnlineStoreOperations(Operations& operations) { operations.Add(api::purchase, Purchase); }

}  // namespace server
