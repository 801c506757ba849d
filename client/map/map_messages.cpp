#include "client/map/map_messages.h"

#include <random>

#include "api/messages.h"
#include "base/json.h"
#include "base/repeatable_run.h"
#include "client/frame/alerts/standard_alerts.h"
#include "client/frame/audio/sound_manager.h"
#include "client/frame/text/translate.h"
#include "client/net/api_controller.h"
#include "client/net/channels/message_manager.h"
#include "client/net/connection_manager.h"
#include "client/net/data_controller.h"
#include "design/costs/cost_reward.h"
#include "design/formulas/formulas.h"
#include "model/others/shared_user.h"
#include "model/user/user.h"
#include "model/user/user_audits.h"

namespace client {

using namespace game;

namespace {

template <class T> Ref<T> Decode(const PusherMessage& message) {
    try {
        return base::FromJson<T>(message.pusherMessageData);
    } catch (const base::JsonError&) {
        return nullptr;
    }
}

void ShowPigReward() {
    const DataController& data = *DataController::Instance();
    const ZVUser* user = data.CurrentUser();
    if (!user) return;
    int64_t tax = 0;
    const int64_t income = user->dailyResetData ? user->dailyResetData->dailyInCome : 0;
    CostRewardObject reward;
    reward.SetCount("cash", Formulas::InstantPigReward(data, data.CurrentUserDivisions(), income, tax));
    AlertController::ShowRewardAlert(reward, Translate("Bonus Cash Received!"));
}

}  // namespace

void MapMessages::OnCreate() {
    MessageManager::Instance()->newMessageReceivedDelegate.Connect(
        *this, [this](const PusherMessage& message) { NewMessageReceived(message); });
}

void MapMessages::NewMessageReceived(const PusherMessage& message) {
    switch (message.messageType) {
        case MessageType::ItemDropping:
            DataController::Instance()->KeepRegions(ConnectionManager::Instance()->allCellIds);  // the old ones go
            if (const auto read = Decode<NewDroppingItemMessage>(message))
                DataController::Instance()->NewDataReceived(read->droppingItems);
            return;
        case MessageType::ItemDroppingDeleted:
            if (const auto read = Decode<ItemDroppingDeletedMessage>(message)) DroppingDeleted.Raise(read->droppingId);
            return;
        case MessageType::UserMoving:
            if (const auto read = Decode<UserMovingMessage>(message); read && read->location)
                UserMove.Raise(read->userid, *read->location);
            return;
        case MessageType::UserJumpIn:
            if (const auto read = Decode<UserJumpInMessage>(message))
                if (read->jumpedInUser && !read->jumpedInUser->userName.empty()) UserJumpedIn.Raise(read->jumpedInUser);
            return;
        case MessageType::PlaceVerification:
            if (const auto read = Decode<PlaceVerifyMessage>(message)) VerifyFromMessage(read);
            return;
        case MessageType::ItemBeingUsedOnPlayer:
            if (const auto read = Decode<ItemBeingUsedOnPlayerMessage>(message)) SendCasterFromPlayer.Raise(*read);
            return;
        case MessageType::UsingItemOnPlayerHit:
            if (const auto read = Decode<UsingItemOnPlayerTriggeredMessage>(message)) Hit(*read);
            return;
        case MessageType::UsingItemDefended:
            if (const auto read = Decode<UsingItemDefendedMessage>(message)) ItemCasterGotKilled.Raise(*read);
            return;
        case MessageType::AdsReward:
            if (const auto read = Decode<AdRewardMessage>(message)) Reward(*read);
            return;
        default: return;
    }
}

void MapMessages::Hit(const UsingItemOnPlayerTriggeredMessage& message) {
    ItemCasterHit.Raise(message);
    ZVUser* user = DataController::Instance()->CurrentUser();
    if (user && message.user && message.user->userId == user->userId) user->CopyFrom(*message.user);
}

void MapMessages::Reward(const AdRewardMessage& message) {
    if (message.isRentalCollected) APIController::Instance()->FetchDataAfterCollectRewardsFromLogin();
    const Text& purpose = message.adRewardPurpose;
    if (purpose == "ChargeDrone") {
        SoundManager::PlayResearchSound();
    } else if (purpose == "RentalBoost") {
        SoundManager::PlayAfterBoostSound();
    } else if (purpose == "InstantPigReward") {
        ShowPigReward();
        SoundManager::PlayCashRegisterSound();
    } else if (purpose == "LoginDoubleReward") {
        const auto& gain = message.impactedUserData;
        DoubleRewardsCollectedDelegate.Raise(gain ? gain->impactedUserItems : decltype(gain->impactedUserItems)());
        SoundManager::PlayCashRegisterSound();
    }
}

void MapMessages::VerifyFromMessage(Ref<PlaceVerifyMessage> message) { Run(RandomDelayVerify(std::move(message))); }

// Everybody in the region is asked at once; they should not all answer at once.
engine::Routine MapMessages::RandomDelayVerify(Ref<PlaceVerifyMessage> message) {
    static std::minstd_rand random(base::FreshSeed());
    const int hundredths = std::uniform_int_distribution(1, 50)(random);
    co_await engine::Seconds(hundredths * .01);
    VerifyPlace.Raise(*message);
}

}  // namespace client
