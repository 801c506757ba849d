// Who the player is: name, gender, what was seen and read.
#include "api/social/in_box_message_service.h"
#include "base/texts.h"
#include "design/config/feature_settings.h"
#include "design/config/player_defaults.h"
#include "design/names/name_validators.h"
#include "model/division/division.h"
#include "model/others/social.h"
#include "server/city/people.h"
#include "server/subjects.h"

namespace server {
namespace {

// Bounds the suburb in TakeName, which shortens a longer one to this length and does not refuse
// the request for it.
constexpr size_t kLongestSuburb = 100;

// Free choice lasts as long as the user is new. Afterwards a request passes only if it repeats the
// stored gender, so a client that sends the same request twice gets no error.
void TakeGender(Player& player, GenderType gender) {
    Require(gender == GenderType::Male || gender == GenderType::Female, "gender is required");
    Require(player.user.IsNewUser() || player.user.genderType == gender, "Your character is complete already.");
    player.user.genderType = gender;
}

void OneStepSetAccount(Player& player, const OneStepSetAccountRequest& request, OneStepSetAccountResponse& answer) {
    // For a player who is no longer new, gender and look in the request are ignored and the name
    // alone is looked at. TakeName accepts the name already held, so the whole request can be
    // repeated.
    if (player.user.IsNewUser()) {
        TakeGender(player, request.gender);
        TakeLook(player, request.userLookConfig);
    }
    TakeName(player, request.username, request.suburb);
    answer.user = player.saved->user;
}

void SetName(Player& player, const SetUsernameRequest& request, SetUsernameResponse& answer) {
    // TakeName cannot catch this case: a nameless player has an empty stored name, so an empty
    // request would equal it and be answered as a success.
    Require(!request.username.empty(), "username is required");
    TakeName(player, request.username, request.suburb);
    answer.user = player.saved->user;
}

void SetGender(Player& player, const SetGenderRequest& request, SetGenderResponse& answer) {
    TakeGender(player, request.gender);
    answer.gender = request.gender;
}

void SetLocationSharing(Player& player, const SetLocationSharingTypeRequest& request, SetLocationSharingTypeResponse&) {
    const LocationSharingType type = request.locationSharingType;
    // The value comes from the client and may be any number. Comparing both ends is enough as long
    // as the settings stay contiguous between these two.
    Require(type >= LocationSharingType::NoSharing && type <= LocationSharingType::SharedWithWorld,
            "There is no such setting.");
    player.user.locationSharingType = type;
    Presence outdated;  // others stop seeing the player at once, not at the next heartbeat
    outdated.userId = player.user.userId;
    player.call.store.Remove(outdated);
}

void GiveBike(Player& player) {
    const Text bike = "bike";
    player.GiveItem(bike, 1);
    // The bike goes into the inventory in any case, but it does not replace a vehicle already
    // chosen. The double assignment keeps the stored choice and the change reported to the client
    // equal.
    if (player.user.vehicleItemDesignId.empty())
        player.changes->updatedUserVehicle = player.user.vehicleItemDesignId = bike;
}

// An envelope of the uncle's is for an almost empty purse, when the game comes with it. A refused one comes again.
void GiveEnvelope(Player& player, int64_t cash) {
    constexpr int64_t kMostInPurse = 49'999;
    // The limit is inclusive: a purse of 49,999 still gets the envelope, one of 50,000 does not.
    Require(player.user.Cash() <= kMostInPurse, "You still have enough cash.");
    player.GiveItem("cash", cash);
}

// Some hints promise something, and keep that once.
void MarkHint(Player& player, const MarkHintAsFinishedRequest& request, MarkHintAsFinishedResponse& answer) {
    const ZVUserDefault& config = *player.Config().userDefault;
    // A hint that is finished already skips the gifts, so repeating the request pays nothing a
    // second time and still returns the current flags.
    if (!player.user.IsHintFinished(request.hintType)) switch (request.hintType) {
            case UserHintType::OutOfCashFirstTime: GiveEnvelope(player, config.outOfCashFirstTimeReward); break;
            case UserHintType::OutOfCashSecondTime: GiveEnvelope(player, config.outOfCashSecondTimeReward); break;
            case UserHintType::GettingBike: GiveBike(player); break;
            default: break;
        }
    // Has to stay behind the gifts. When GiveEnvelope refuses, control leaves before this line and
    // the hint remains open; marked earlier, it would count as finished without its gift.
    player.user.MarkHintAsFinished(request.hintType);
    answer.userHintFlag = player.user.hintFlag;
}

// Tells the player's own goods coming back from the market from other rewards. ArchiveMessage
// keeps the surplus of the former and drops that of the latter.
bool IsReturn(const ZVUserInBoxMessage& message) {
    return message.inBoxMessageType == InBoxMessageType::MarketPlaceItemExpired ||
           message.inBoxMessageType == InBoxMessageType::MarketPlaceItemCancelled;
}

void ArchiveMessage(Player& player, const ArchiveInBoxMessageRequest& request, ArchiveInBoxMessageResponse&) {
    auto& inbox = player.saved->inbox;
    const auto message =
        FindFirst(inbox, [&](const auto& held) { return held.inBoxMessageId == request.inBoxMessageId; });
    // An unknown id is no error, so archiving the same message again succeeds and gives nothing.
    if (!message) return;
    // The local pointer keeps the message alive after it has left the inbox, which is why its
    // reward can still be read below.
    std::erase(inbox.Edit(), message);
    player.Give(message->rewardString, IsReturn(*message) ? Player::Surplus::IsKept : Player::Surplus::IsDropped);
}

}  // namespace

bool IsLegible(std::string_view name) {
    static constexpr std::u16string_view kBlanks = u" \u00A0\u00AD\u3000\u3164\uFEFF";
    // One such character anywhere spoils the name: control characters and the two Unicode
    // separators for lines and paragraphs.
    const auto breaksLine = [](char16_t unit) {
        return unit < 0x20 || (unit >= 0x7F && unit < 0xA0) || unit == 0x2028 || unit == 0x2029;
    };
    // Blanks are allowed next to something visible; a name fails when it has nothing else. With
    // U+3000 between two letters it passes, U+3000 alone does not. The range also covers dashes
    // and quotation marks such as U+2014, so a name made of these alone fails too.
    const auto isBlank = [](char16_t unit) {
        return (unit >= 0x2000 && unit <= 0x206F) || kBlanks.find(unit) != kBlanks.npos;
    };
    const std::u16string units = ToUtf16(name);
    // An empty name is refused as well, because all_of is true for an empty sequence.
    return std::ranges::none_of(units, breaksLine) && !std::ranges::all_of(units, isBlank);
}

// Sets the name once. All checks come before the first write, so a refusal leaves claim, player,
// rooms and friendships as they were. Repeating the held name returns at once and does not touch
// the suburb either.
void TakeName(Player& player, const Text& name, const Text& suburb) {
    if (player.user.userName == name) return;
    Require(player.user.userName.empty(), "You have a name already.");
    if (std::string error; !QuorbitValidator::UserNameValidator(name, error)) throw Refusal(error);
    Require(IsLegible(name), "A name needs letters, and has to fit on one line.");
    ZVUniqueCheck claim;
    // The lowered name is the key, so "Ann" and "ANN" compete for the same claim, while the player
    // keeps the spelling that was sent.
    claim.uniqueId = "name:" + Lowered(name);
    claim.userId = player.user.userId;
    Require(!IsNameOfResident(name) && !player.call.store.Find<ZVUniqueCheck>(claim.uniqueId), "This name is taken.",
            ApiStatusCode::UserNameExists);
    player.call.store.Put(claim);
    player.user.userName = name;
    if (!suburb.empty()) player.user.suburb = FirstUnits(suburb, kLongestSuburb);
    // Rooms and friendships carry their own copy of the name. Each copy has to be rewritten and
    // stored here, or others would go on seeing the old one.
    for (const auto& room : player.CurrentUserDivisions()) {
        room->ownerName = name;
        player.call.places.Put(room);
    }
    for (const auto& friendship : FriendshipsOf(player)) {
        (friendship->user1Id == player.user.userId ? friendship->user1Name : friendship->user2Name) = name;
        player.call.store.Put(*friendship);
    }
}

void AddProfileOperations(Operations& operations) {
    operations.Add(api::oneStepSetAccount, OneStepSetAccount);
    operations.Add(api::registerSetName, SetName);
    operations.Add(api::setGender, SetGender);
    operations.Add(api::setLocationSharingType, SetLocationSharing);
    operations.Add(api::markHintAsFinished, MarkHint);
    operations.Add(api::archiveInBoxMessage, ArchiveMessage);
}

}  // namespace server
