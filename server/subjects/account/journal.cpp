// What the player's journal tells, and referral codes.
#include <ctime>

#include "api/messages.h"
#include "base/game_time.h"
#include "base/texts.h"
#include "design/config/player_defaults.h"
#include "design/names/storage_names.h"
#include "model/division/division.h"
#include "model/others/market.h"
#include "model/user/user_audits.h"
#include "server/secrets.h"
#include "server/subjects.h"

namespace server {
namespace {

constexpr size_t kLongestJournal = 100;

// The news name them, for those who know nobody.
constexpr std::string_view kResidentsCodes[] = {"saule10", "timur10"};

// "May 10 at 14:05", as the clock of this machine shows it.
std::string LocalTime(UtcTime time) {
    const std::time_t seconds = DateTimeHelper::ToEpoch(time);
    std::tm local{};
    localtime_r(&seconds, &local);
    char text[32];
    return {text, std::strftime(text, sizeof text, "%b %d at %H:%M", &local)};
}

void RewardOwner(Player& player, const Text& ownerId, int32_t reward) {
    Player owner(player.call, ownerId);
    owner.GiveItem("influence", reward);
    owner.Save();
    InfluenceCodeAddedByPlayerMessage message;
    message.byUserName = player.OwnerName();
    message.updatedInfluence = owner.user.Influence();
    message.impactedUserData = owner.changes;
    player.call.Announce(PusherHelper::PrivateUserChannelName(ownerId), MessageType::InfluenceCodeAddedByPlayer,
                         message);
}

// Both players gain. Codes are read out, so capitals do not matter.
void AddInfluenceCode(Player& player, const AddInfluenceCodeRequest& request, AddInfluenceCodeResponse&) {
    const std::string code = Lowered(request.userInfluenceCode);
    Require(code != Lowered(player.user.influenceCode), "This code is your own.");
    auto& used = player.saved->usedInfluenceCodes;
    Require(!Contains(used, Text(code)), "You have used this code before.");
    const auto players = player.call.store.All<SavedPlayer>();
    const auto owner = std::ranges::find_if(
        players, [&](const auto& other) { return !code.empty() && Lowered(other->user->influenceCode) == code; });
    Require(owner != players.end() || std::ranges::count(kResidentsCodes, code) > 0, "There is no such code.");
    used.Edit().emplace_back(code);
    const int32_t reward = player.Config().userDefault->respectRewardPerCode;
    player.GiveItem("influence", reward);
    if (owner != players.end()) RewardOwner(player, (*owner)->userId, reward);
}

}  // namespace

void WriteJournal(Player& player, AuditType type, const Text& objectId, const Record& object,
                  std::optional<UtcTime> date) {
    const auto audit = std::make_shared<ZVUserAudit>();
    audit->auditId = NewSecret();
    audit->userId = player.user.userId;
    audit->auditType = type;
    audit->objectId = objectId;
    audit->objectJson = ToJson(object);
    audit->recordDate = date.value_or(player.UtcNow());
    auto& journal = player.saved->journal.Edit();
    journal.push_back(audit);
    if (journal.size() > kLongestJournal) journal.erase(journal.begin());
}

void RecordPurchase(Player& player, const ZVDivision& room, int64_t price) {
    ZVBuyDivisionAudit purchase;
    purchase.divisionId = room.divisionId;
    purchase.googlePlaceId = room.googlePlaceId;
    purchase.totalPrice = purchase.finalPrice = price;
    WriteJournal(player, AuditType::BuyDivision, room.divisionId, purchase);
}

void WriteJournalLine(Player& player, const Text& objectId, const std::string& title, const std::string& content) {
    ZVUserInBoxMessage event;
    event.inBoxMessageType = InBoxMessageType::Notification;
    event.title = title;
    event.content = content;
    WriteJournal(player, AuditType::InBoxMessage, objectId, event);
}

void TellOfCopy(Call& call) {
    const auto mark = call.store.Find<CopyMark>(CopyMark().ModelId());
    if (!mark) return;
    const std::string told = "The saved game was damaged. Everybody here goes on from the copy made on " +
                             LocalTime(mark->copyDate.Time()) + ". What came after is lost.";
    Store::Transaction transaction(call.store);
    for (const auto& saved : call.store.All<SavedPlayer>()) {
        Player player(call, saved->userId);
        // One from before that is back unread has become old news.
        std::erase_if(player.saved->inbox.Edit(),
                      [](const auto& one) { return one->inBoxMessageType == InBoxMessageType::Notification; });
        player.Notify(InBoxMessageType::Notification, "", "Saved Game Restored", told, "");
        player.Save();
    }
    for (const auto& session : call.store.All<Session>()) call.store.Remove(*session);  // open games know too much
    call.store.Remove(*mark);
    transaction.Commit();
}

void AddJournalOperations(Operations& operations) { operations.Add(api::addInfluenceCode, AddInfluenceCode); }

}  // namespace server
