// All that the game knows of the player and the world. Answers and messages of the server write into it;
// screens read it and watch its records with a ModelUpdateTracker. Rules get it as their context:
//
//     room->TotalRent(*DataController::Instance());
#pragma once

#include <set>

#include "base/translate.h"
#include "client/frame/game_scene_controller.h"
#include "client/net/answer_order.h"
#include "client/net/record_list.h"
#include "engine/signal.h"
#include "model/enums.h"
#include "model/rule_context.h"
#include "model/user/impacted_user_data.h"

namespace game {
struct ApiResponseBase;
struct BindEmailToQuorIdResponse;
struct DivisionBoostedModifierUpdate;
struct DivisionBuildingDesignUpdate;
struct HeartBeatResponse;
struct JwtLoginResponse;
struct LoadDesignsResponse;
struct LoginResponse;
struct OAuthPlatformUserInfo;
struct PreJwtLoginResponse;
struct PusherMessage;
struct QueryUserRankResponse;
struct ZVCalendarNews;
struct ZVFriendship;
struct ZVMarketPlaceItem;
struct ZVPlayableLocation;
struct ZVPropertyAuction;
struct ZVUserAchievement;
struct ZVUserItemsOnSale;
struct ZVWeather;
}  // namespace game

namespace engine {
class Sprite;
}

namespace client {

struct ChatChannel;
struct DataContainer;

// A listener that throws is reported. The other listeners go on, and so does the merge that has raised the event.
template <class... Values> class StoreEvent : private engine::Event<Values...> {
public:
    using Listener = std::function<void(Values...)>;
    using engine::Event<Values...>::Disconnect;
    using engine::Event<Values...>::Raise;

    void Connect(Listener listener) { engine::Event<Values...>::Connect(Guarded(std::move(listener))); }
    void Connect(const engine::Mortal& owner, Listener listener) {
        engine::Event<Values...>::Connect(owner, Guarded(std::move(listener)));
    }

private:
    static Listener Guarded(Listener listener) {
        return [listener = std::move(listener)](Values... values) {
            engine::App::Current().world.Guard("listener of the store", [&] { listener(values...); });
        };
    }
};

class DataController : public SingletonBehaviour<DataController>,
                       public game::RuleContext,
                       public game::ImpactReceiver {
public:
    template <class T> using Ref = game::Ref<T>;
    template <class T> using List = game::List<T>;

    explicit DataController(double clockSpeed = 1);  // a practice server's game time may run faster
    ~DataController();

    // ---- Events

    StoreEvent<> friendshipsUpdated;                    // also after each merge of a list
    StoreEvent<std::string> divisionPurchasedDelegate;  // place id
    StoreEvent<std::string> divisionUpgradedDelegate;   // place id
    StoreEvent<Ref<game::ZVDropping>> newZVDroppingDelegate;
    StoreEvent<Ref<game::ZVPlayableLocation>> newZVPlayableLocationDelegate;
    StoreEvent<Ref<game::ZVPlace>> placeUpdatedDelegate;  // its buildings on the map need another look
    StoreEvent<List<game::DivisionBoostedModifierUpdate>> boostsUpdatedDelegate;
    StoreEvent<> NewPlaceExploredDelegate;
    StoreEvent<> dayBegun;  // the player's record counts anew, by new designs

    // ---- The session

    std::string JWT;  // proves to the server who asks; empty before login
    std::string SessionId;
    int32_t RandomKey = 0;  // seed of the rewards that the client draws itself

    // What the device proves its identity with; kept in the settings, for each server apart.
    static std::string DevicePassword();
    static void SetDevicePassword(const std::string& password);

    // ---- Records. References are good until the next restart, the records themselves as long as somebody holds them.

    game::ZVUser* CurrentUser() const override;
    const Ref<game::ZVUser>& CurrentUserRecord() const;  // to be held or watched
    bool IsDesignLoaded() const { return designs_ != nullptr; }
    Ref<const game::ZVDefaultConfig> DefaultConfig() const;  // null before the designs are there

    const RecordList<game::ZVPlace>& AllPlaces() const;
    const RecordList<game::ZVDropping>& AllDroppingItems() const;
    const RecordList<game::ZVPlayableLocation>& AllPlayableLocations() const;
    const RecordList<game::ZVDeliveryTruck>& AllTrucks() const;
    const RecordList<game::ZVUser>& Users() const;
    const RecordList<game::ZVFriendship>& Friendships() const;
    const RecordList<game::ZVPropertyAuction>& UserPropertyAuctions() const;
    const List<game::ZVUserAudit>& UserAudits() const;
    const List<game::Text>& PickupHistory() const;                                   // drop ids
    const game::Dict<game::OAuthPlatformUserInfo>& PlatformUserInfoMapping() const;  // by sign-in provider

    const Ref<game::ZVUserAchievement>& UserAchievement() const;
    const Ref<game::ZVUserItemsOnSale>& UserItemsOnSale() const;
    const Ref<game::ZVUserUberJobPool>& UserUberJobPool() const;
    const Ref<game::ZVWeather>& Weather() const;
    const Ref<game::QueryUserRankResponse>& UserRank() const;
    int64_t TimeDiffInSeconds() const;
    bool IsEulaAccepted() const;

    Ref<ChatChannel> SuggestChatChannel() const;

    // ---- What rules ask

    const game::Designs& GetDesigns() const override;
    Ref<const game::Designs> DesignsRecord() const { return designs_; }  // to be held by workers
    game::UtcTime UtcNow() const override;
    Ref<const game::ZVLocation> PlayerLocation() const override;
    uint64_t PlayerRegionCellId() const override;
    bool IsTutorialRunning() const override;
    game::ZVUserIapInfo* UserIapInfo() const override;
    game::ZVUserResearch* UserResearch() const override;
    game::ZVUserStoryline* UserStoryline() const override;
    game::ZVUserTenant* UserTenant() const override;
    game::ZVUserUnlock* ItemDesignUnlocked() const override;
    game::ZVUserUnlock* BuildingDesignUnlocked() const override;
    game::ZVUserUnlock* CosmeticDesignUnlocked() const override;
    Ref<game::ZVPlace> FindPlace(std::string_view googlePlaceId) const override;
    Ref<game::ZVDivision> FindDivision(std::string_view divisionId) const override;
    std::vector<Ref<game::ZVDivision>> AllDivisions() const override;
    std::vector<Ref<game::ZVDivision>> DivisionsOfPlace(std::string_view googlePlaceId) const override;
    std::vector<Ref<game::ZVDivision>> CurrentUserDivisions() const override;
    std::vector<Ref<game::ZVDeliveryTruck>> AllDeliveryTrucks() const override;
    void Report(const game::RuleError& error) const override;

    std::vector<Ref<game::ZVDeliveryTruck>> GetTrucksHeadingToDivision(std::string_view divisionId) const;
    std::vector<Ref<game::ZVDeliveryTruck>> GetTrucksHeadingToInventory() const;
    std::vector<Ref<game::ZVDeliveryTruck>> GetTrucksHeadingToUser(std::string_view userId) const;
    bool IsFollowingUser(std::string_view userId) const;
    bool HasUnlockedPVPBoardGame() const;

    // ---- What the server tells. A record that is here already takes over the new values, unless a newer request has
    // told of it; null changes nothing.

    AnswerOrder answers;

    void PopulateLoginData(const game::PreJwtLoginResponse& answer);
    void PopulateLoginData(const game::LoginResponse& answer);
    void PopulateLoginData(const game::BindEmailToQuorIdResponse& answer);
    void PopulateLoginData(const game::HeartBeatResponse& answer);
    void PopulateUserData(const game::JwtLoginResponse& answer);
    // Downloads all designs. Those that cannot be used count as a failure, and the old ones stay.
    void ListAllDesign(std::function<void(bool success)> endAction,
                       std::function<void(const game::ApiResponseBase&)> errorHandler = {});
    void LoadDesigns(const game::LoadDesignsResponse& answer);  // throws JsonError
    void UserImpactComesIn(const game::ImpactedUserData* changes);
    void ForceApproveEULA();

    // Works for the records that have a Merge below, and lists of them.
    template <class T> void NewDataReceived(const Ref<T>& record) {
        if (!record) return;
        Merge(record);
        answers.ChangeAgain();
        if constexpr (std::is_same_v<T, game::ZVFriendship>) friendshipsUpdated.Raise();
    }
    template <class T> void NewDataReceived(const game::Shared<std::vector<Ref<T>>>& records) {
        if (records.IsAbsent()) return;
        for (const auto& record : records)
            if (record) Merge(record);
        answers.ChangeAgain();
        friendshipsUpdated.Raise();
    }
    void NewDataReceived(const List<game::ZVUserItem>& stacks);  // of the player's
    void NewDataReceived(const List<game::ZVAchievement>& achievements) override;
    void NewDataReceived(const List<game::ZVDropping>& droppings) override;
    void NewDataReceived(const Ref<game::ZVUserUberJobPool>& pool) override;
    void NewUJournalMessageReceieve(const List<game::ZVUserInBoxMessage>& messages) override;
    void TaskComplete(const Ref<game::ZVUserTask>& task) override;

    // What an answer tells of a room besides whole records.
    void Change(const Ref<game::ZVDivision>& room, std::function<void(game::ZVDivision&)> change);

    void RemoveData(const game::ZVPlace& place);
    void RemoveData(const game::ZVDivision& division);
    void RemoveData(const game::ZVPlayableLocation& location);
    void RemoveData(const game::ZVUser& user);
    void RemoveData(const game::ZVDeliveryTruck& truck);
    void RemoveData(const game::ZVPropertyAuction& auction);
    void RemoveData(const game::ZVFriendship& friendship);
    void RemoveData(const game::ZVMarketPlaceItem& item);
    void AddDroppingPickupHistory(const game::ZVDropping& dropping);

    // The player is among these regions now. What lies in those that were left long ago is forgotten, as are old drops.
    void KeepRegions(const std::vector<uint64_t>& around);
    void ClearMapData();   // the map moves elsewhere
    void ClearUserData();  // the game begins anew

    // ---- Pictures of buildings, by the id of a room or a place and that of a design (picture_cache.cpp)

    using Picture = std::shared_ptr<const engine::Sprite>;
    // The first one under a key stays, and is also kept on the device.
    void AddDivisionSpriteToCache(const std::string& divisionId, const std::string& buildingDesignId, Picture picture);
    Picture GetDivisionSpriteFromCache(const std::string& divisionId, const std::string& buildingDesignId) const;
    void ClearDivisionSpriteFromCache(const std::string& divisionId, const std::string& buildingDesignId);

    // ---- What happens by itself (store_upkeep.cpp)

    // Once a second: takes in arrived trucks, ends what has expired.
    void ProcessActionableUserData();
    // A request that the game sends by itself, again and again until it succeeds.
    bool BeginErrand(const std::string& name);  // false: it is under way, or has failed a moment ago
    void EndErrand(const std::string& name, bool success);
    void NewPusherMessageReceived(const game::PusherMessage& message);

    // ---- Chat messages of blocked players are hidden; kept in the settings

    static constexpr const char* BlockedUsersPlayerPrefsKey = "ChatBlockedUserIds";
    void BlockUser(const std::string& userId);
    bool IsUserBlocked(const std::string& userId) const { return blockedUsers.contains(userId); }

    void SingletonAwake() override;
    void OnStart() override;
    void OnDestroy() override;

private:
    void Merge(const Ref<game::ZVPlace>& place);
    void Merge(const Ref<game::ZVDivision>& division);
    void Merge(const Ref<game::DivisionBuildingDesignUpdate>& update);
    void Merge(const Ref<game::DivisionBoostedModifierUpdate>& update);
    void Merge(const Ref<game::ZVPlayableLocation>& location);
    void Merge(const Ref<game::ZVUser>& user);
    void Merge(const Ref<game::ZVDeliveryTruck>& truck);
    void Merge(const Ref<game::ZVFriendship>& friendship);
    void Merge(const Ref<game::ZVDropping>& dropping);
    void Merge(const Ref<game::ZVPropertyAuction>& auction);  // the player's own only
    void Merge(const Ref<game::ZVCalendarNews>& news);
    void Merge(const Ref<game::ZVUserUberJobPool>& pool);
    void Merge(const Ref<game::ZVAchievement>& achievement);
    void Merge(const Ref<game::ZVUserItemsOnSale>& items);
    void Merge(const Ref<game::ZVMarketPlaceItem>& item);  // the player's own only

    void FollowDay();
    void CheckPurse();
    void CollectArrivedTrucks();
    void EndExpiredAuctions();
    void ArchiveMarketNotices();
    void FinishResearch();

    std::unique_ptr<DataContainer> _currentDataContainer;  // never null
    Ref<const game::Designs> designs_;
    std::set<std::string> blockedUsers;
    const double clockSpeed_;
    bool isInUse_ = false;  // not a later copy, which goes at once
};

}  // namespace client
