#include "client/net/sample_data.h"

#include "api/account/general_service.h"
#include "base/folders.h"
#include "base/game_time.h"
#include "client/net/api_controller.h"
#include "client/net/connection_manager.h"
#include "client/net/data_container.h"
#include "client/net/session.h"
#include "design/config/default_config.h"
#include "design/config/player_defaults.h"
#include "design/designs.h"
#include "design/names/place_helper.h"
#include "model/division/tenants.h"
#include "model/user/user_audits.h"

using namespace game;

namespace client {

namespace {

constexpr double kLat = 51.1759, kLng = 71.4386;

void Give(ZVUser& player, const std::string& itemDesignId, int64_t count) {
    const auto stack = std::make_shared<ZVUserItem>();
    stack->userItemId = stack->itemDesignId = itemDesignId;
    stack->storedCount = count;
    player.userItems.Edit()[itemDesignId] = stack;
}

Ref<ZVUser> SamplePlayer(const ZVUserDefault& defaults, const std::string& userName) {
    const auto player = std::make_shared<ZVUser>();
    player->userId = kSampleUserId;
    player->userName = userName;
    player->tutorialPhase = TutorialPhase::Finish;
    player->genderType = GenderType::Female;
    player->userAbility = std::make_shared<ZVUserAbility>();
    player->userAbility->inventoryCapacity = defaults.initialInventorySpace;
    player->userAbility->buildingCapacity = defaults.initialBuildingCapacity;
    player->userAbility->spiritCapacity = defaults.initialSpiritCapacity;
    player->userAbility->droneBatteryCapacity = defaults.initialDroneBatteryCapacity;
    player->userAbility->tenantDurationModifier = 1;
    player->userDrone = std::make_shared<ZVUserDrone>();
    player->dailyResetData = std::make_shared<ZVDailyResetData>();
    Give(*player, "cash", defaults.initialUserCash);
    Give(*player, "researchpoint", defaults.initialResearchPoint);
    Give(*player, "gem", 25);
    Give(*player, "xp", 0);
    return player;
}

template <class T> Ref<T> SideTable() {
    const auto table = std::make_shared<T>();
    table->userIdAdditionalDataType = std::string(kSampleUserId) + typeid(T).name();
    return table;
}

Ref<ZVUserUnlock> Unlocked(const std::string& kind, const List<Text>& designIds) {
    const auto table = std::make_shared<ZVUserUnlock>();
    table->userIdAdditionalDataType = kSampleUserId + kind;
    table->unlockDesignIds.Edit() = designIds.Get();
    return table;
}

}  // namespace

const std::string& SampleDesignsJson() {
    static const std::string json = ReadDesignFolder(ContentFolder() / "design", DateTimeHelper::UtcNow(0));
    return json;
}

Ref<JwtLoginResponse> SampleLogin(const Designs& designs, const std::string& userName) {
    const ZVUserDefault& defaults = *designs.config->userDefault;
    const auto login = std::make_shared<JwtLoginResponse>();
    login->user = SamplePlayer(defaults, userName);
    login->suggestChatChannel = "en@1";
    login->userTenant = SideTable<ZVUserTenant>();
    login->userResearch = SideTable<ZVUserResearch>();
    login->userUberJobPool = SideTable<ZVUserUberJobPool>();
    login->iapInfo = SideTable<ZVUserIapInfo>();
    login->itemDesignUnlock = Unlocked("items", {});
    login->buildingDesignUnlock = Unlocked("buildings", defaults.initialBuildingDesignIds);
    login->cosmeticDesignUnlock = Unlocked("cosmetics", defaults.initialCosmeticDesignIds);
    login->userRank = std::make_shared<QueryUserRankResponse>();
    login->userRank->userRank = std::make_shared<game::UserRank>();
    return login;
}

DataController& UseSampleData(const std::string& userName) {
    AddSession(engine::App::Current().world.Root());
    DataController& data = *DataController::Instance();
    if (data.CurrentUser()) return data;

    if (auto& transport = APIController::Instance()->transport; !transport) transport = [](auto, auto) {};
    ConnectionManager& connection = *ConnectionManager::Instance();
    connection.LatLngChanged(kLat, kLng);
    connection.majorCellId = PlaceHelper::ToRegionId(kLat, kLng);
    data.JWT = "sample-token";
    data.SessionId = "sample-session";
    data.LoadDesigns(*FromJson<LoadDesignsResponse>(SampleDesignsJson()));
    data.PopulateUserData(*SampleLogin(data.GetDesigns(), userName));
    connection.PhasedLoaded(LoadingPhase::DesignTable);
    connection.PhasedLoaded(LoadingPhase::JwtLogin);
    return data;
}

}  // namespace client
