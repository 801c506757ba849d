// Leads the player from the start of the program into the game, keeps the session, and begins anew on request.
#pragma once

#include <chrono>
#include <optional>
#include <set>

#include "api/account/user_service.h"
#include "api/property/place_service.h"
#include "client/frame/game_scene_controller.h"
#include "client/net/handlers.h"
#include "engine/signal.h"

namespace client {

class Alert;

enum class LoadingPhase {
    JwtLogin = 0,        // the player's data are here
    DesignTable = 1,     // so are the designs
    GoogleProgress = 2,  // the map around the player is there
    QueryRegion = 3,     // and what the server knows about it
};

class ConnectionManager : public SingletonBehaviour<ConnectionManager> {
public:
    // ---- Where the player is. LatLngChanged tells all who need to know.

    double lat = 0, lng = 0;  // degrees
    bool isPositionKnown = false;
    bool hasGPS = false;               // from the location service
    bool forcedLatLng = false;         // set by hand; taken over at the next start
    std::vector<uint64_t> allCellIds;  // regions around the player
    uint64_t majorCellId = 0;          // the player's own region
    bool tutorial = true;              // off: new players go their own way

    void LatLngChanged(double newLat, double newLng);
    void ResetCellIds();                                // ask for everything around again
    void QueryRoamingCell(double atLat, double atLng);  // look at a place far away

    engine::Signal RegionDataLoaded;  // after each answer; its records are in the store
    engine::Event<game::List<game::ZVSharedUserData>> UsersInRegionLoaded;

    // ---- Loading

    // The map scene's controller, named by itself. Regions are asked for only while it exists.
    engine::Handle<engine::Component> mainScene;
    game::Date LastLoginDateTime;  // the one before this one
    bool isGreetingDue = false;    // the player could not collect what it offers: it comes again after the next login
    bool hasArrived = false;       // on the map since this login: whoever comes back to it later was not away

    bool IsLoaded() const { return loadedPhase.size() >= maxBasicLoadingPhase + maxSceneLoadingPhase; }
    void PhasedLoaded(LoadingPhase phase);
    void PhaseProgressed(LoadingPhase phase, double progress);  // 0 to 1; of the map only
    engine::Signal LoadingDone;  // the loading panel is gone: the camera may fly to the player

    // Who plays over midnight (UTC) gets the new day's designs, and a player's record that counts anew.
    bool MayBeginDay() const;
    void BeginDay(std::function<void(bool success)> done);

    // Forgets the session and begins with the loading scene. While the game loads, that happens in the next frame.
    void Restart();

    void OnStart() override;
    void OnUpdate(const engine::Frame& frame) override;

private:
    static constexpr std::size_t maxBasicLoadingPhase = 2, maxSceneLoadingPhase = 2;
    using Outcome = std::shared_ptr<std::optional<bool>>;  // of a request; nothing while it is under way

    // connection_manager.cpp
    std::size_t MaxLoadingPhase() const;
    void ShowProgress(double phases);
    engine::Routine PostLoadingDone();
    void BeginRestart();
    engine::Routine ReturnToLoadingScene();
    void BackKeyPressed();

    // start_up.cpp
    engine::Routine StartLoading();
    engine::Routine RunDeviceLogin();
    engine::Routine ListAllDesign();
    engine::Routine PreJWTLogIn();
    engine::Routine AcceptEULA();
    engine::Routine FindPosition(bool explainsFirst);
    engine::Routine JWTLogin();
    engine::Routine ShowNotifications();
    game::Ref<game::JwtLoginRequest> LoginRequest() const;
    void StartTransition();
    std::string FirstScene() const;
    template <class Operation, class Take>
    Outcome Ask(const Operation& operation, const typename Operation::Request& request, Take takeAnswer);
    engine::Routine Succeeded(Outcome outcome);

    // location_check.cpp
    engine::Routine CheckGPS();
    engine::Routine StartLocationService();
    void ShowLocationWaitAlert();
    void HideLocationWaitAlert();
    void ShowLocationError();

    // regions.cpp
    using CellIds = std::vector<uint64_t>;
    void RegisterNewCellId();
    void QueryRegionData(const CellIds& ids, bool placeOnly, int tries = 0);
    void TakeRegionData(const game::QueryRegionDataResponse& answer);
    engine::Routine QueryRegionDataAgain(CellIds ids, bool placeOnly, int tries);
    void QueryRegionUserData(const CellIds& ids);

    std::set<LoadingPhase> loadedPhase;
    bool hasAccount = true;  // the player has a name
    bool eulaAcceptFromServer = false;
    std::chrono::steady_clock::time_point loadingStartDateTime;
    bool _loadInProgress = false, _reloadRequested = false;
    bool isLeavingSession_ = false;  // on the way back to the loading scene
    bool isDeviceLoginUnderWay_ = false;
    bool _waitingForRetry = false;
    engine::Handle<Alert> _waitingZVAlert;
    CellIds visitedCellIds_;  // around the place that was looked at last, away from the player
};

// Waits for the remote configuration, two seconds at most; after that the built-in switches hold.
engine::Routine SwitchesLoaded();

}  // namespace client
