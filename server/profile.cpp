// Who the player is: name, gender, look, what was seen and read.
#include "api/in_box_message_service.h"
#include "base/texts.h"
#include "design/cosmetic_design.h"
#include "design/cost_reward_string.h"
#include "design/feature_settings.h"
#include "design/name_validators.h"
#include "design/player_defaults.h"
#include "design/vocabulary.h"
#include "model/user_look.h"
#include "server/subjects.h"

namespace server {
namespace {

constexpr size_t kLongestSuburb = 100, kLongestLook = 4000;

constexpr Text UserLookConfig::* kCosmeticParts[] = {
    &UserLookConfig::hairDesignId,   &UserLookConfig::hairColorDesignId,  &UserLookConfig::beardDesignId,
    &UserLookConfig::eyesDesignId,   &UserLookConfig::beardColorDesignId, &UserLookConfig::clothesDesignId,
    &UserLookConfig::pantsDesignId,  &UserLookConfig::shoesDesignId,      &UserLookConfig::hatDesignId,
    &UserLookConfig::watchDesignId,  &UserLookConfig::earringsDesignId,   &UserLookConfig::lipColor,
    &UserLookConfig::eyeShadowColor, &UserLookConfig::blusherColor,
};

void TakeGender(Player& player, GenderType gender) {
    Require(gender == GenderType::Male || gender == GenderType::Female, "gender is required");
    Require(player.user.IsNewUser() || player.user.genderType == gender, "Your character is complete already.");
    player.user.genderType = gender;
}

// A new player gets for nothing what the first wardrobe offers.
void RequireOwned(Player& player, const Text& cosmeticDesignId) {
    if (cosmeticDesignId.empty() || Contains(player.saved->cosmeticUnlocks->unlockDesignIds, cosmeticDesignId)) return;
    const auto design = player.GetDesigns().cosmetics.FindById(cosmeticDesignId);
    Require(design && player.user.IsNewUser() && design->HasDesignTag(CosmeticSpecialTags::Onboarding),
            "You do not own all of this outfit.");
    player.saved->cosmeticUnlocks->unlockDesignIds.Edit().push_back(cosmeticDesignId);
    player.changes->newUnlockedCosmeticDesignIds.Edit().push_back(cosmeticDesignId);
}

void TakeLook(Player& player, const Ref<UserLookConfig>& look) {
    Require(look && ToJson(*look).size() <= kLongestLook, "userLookConfig is required");
    for (const auto part : kCosmeticParts) RequireOwned(player, (*look).*part);
    const ZVUserDefault& defaults = *player.Config().userDefault;
    const auto before = player.user.GetUserLookConfig();
    player.user.SetUserLookConfig(look);
    player.user.GiveDefaultForMissiongParts(defaults);
    if (!player.user.IsNewUser() && before && player.user.GetUserLookConfig()->IsChangingFace(*before))
        player.Pay(*CostRewardStringHelper::ExtractFromString(player, defaults.changeUserLookingCostString));
}

void OneStepSetAccount(Player& player, const OneStepSetAccountRequest& request, OneStepSetAccountResponse& answer) {
    if (player.user.IsNewUser()) {
        TakeGender(player, request.gender);
        TakeLook(player, request.userLookConfig);
    }
    TakeName(player, request.username, request.suburb);
    answer.user = player.saved->user;
}

void SetName(Player& player, const SetUsernameRequest& request, SetUsernameResponse& answer) {
    Require(!request.username.empty(), "username is required");
    TakeName(player, request.username, request.suburb);
    answer.user = player.saved->user;
}

void SetGender(Player& player, const SetGenderRequest& request, SetGenderResponse& answer) {
    TakeGender(player, request.gender);
    answer.gender = request.gender;
}

void SetLook(Player& player, const SetUserLookingRequest& request, SetUserLookingResponse& answer) {
    TakeLook(player, request.userLookConfig);
    answer.userLookConfig = Clone(*player.user.GetUserLookConfig());
}

void SetLocationSharing(Player& player, const SetLocationSharingTypeRequest& request, SetLocationSharingTypeResponse&) {
    const LocationSharingType type = request.locationSharingType;
    Require(type >= LocationSharingType::NoSharing && type <= LocationSharingType::SharedWithWorld,
            "There is no such setting.");
    player.user.locationSharingType = type;
    Presence outdated;  // others stop seeing the player at once, not at the next heartbeat
    outdated.userId = player.user.userId;
    player.call.store.Remove(outdated);
}

void MarkHint(Player& player, const MarkHintAsFinishedRequest& request, MarkHintAsFinishedResponse& answer) {
    player.user.MarkHintAsFinished(request.hintType);
    answer.userHintFlag = player.user.hintFlag;
}

void ArchiveMessage(Player& player, const ArchiveInBoxMessageRequest& request, ArchiveInBoxMessageResponse&) {
    auto& inbox = player.saved->inbox;
    const auto message =
        FindFirst(inbox, [&](const auto& held) { return held.inBoxMessageId == request.inBoxMessageId; });
    if (!message) return;
    std::erase(inbox.Edit(), message);
    player.Give(message->rewardString);
}

}  // namespace

void TakeName(Player& player, const Text& name, const Text& suburb) {
    if (player.user.userName == name) return;
    Require(player.user.userName.empty(), "You have a name already.");
    if (std::string error; !QuorbitValidator::UserNameValidator(name, error)) throw Refusal(error);
    ZVUniqueCheck claim;
    claim.uniqueId = "name:" + Lowered(name);
    claim.userId = player.user.userId;
    Require(!player.call.store.Find<ZVUniqueCheck>(claim.uniqueId), "This name is taken.",
            ApiStatusCode::UserNameExists);
    player.call.store.Put(claim);
    player.user.userName = name;
    if (!suburb.empty()) player.user.suburb = FirstUnits(suburb, kLongestSuburb);
    for (const auto& room : player.CurrentUserDivisions()) {
        room->ownerName = name;
        player.call.places.Put(room);
    }
}

void AddProfileOperations(Operations& operations) {
    operations.Add(api::oneStepSetAccount, OneStepSetAccount);
    operations.Add(api::registerSetName, SetName);
    operations.Add(api::setGender, SetGender);
    operations.Add(api::setUserLooking, SetLook);
    operations.Add(api::setLocationSharingType, SetLocationSharing);
    operations.Add(api::markHintAsFinished, MarkHint);
    operations.Add(api::archiveInBoxMessage, ArchiveMessage);
}

}  // namespace server
