// Leads the player from the start of the program into the game, keeps the session, and begins anew on request.
#pragma once

#include <chrono>
#include <set>

#include "api/user_service.h"
#include "client/frame/game_scene_controller.h"
#include "client/net/handlers.h"
#include "engine/signal.h"

namespace client {

class Alert;
class LoadingPanelController;

enum class LoadingPhase {
    JwtLogin = 0,        // the player's data are here
    DesignTable = 1,     // so are the designs
    GoogleProgress = 2,  // the map around the player is there
    QueryRegion = 3,     // and what the server knows about it
};

class ConnectionManager : public SingletonBehaviour<ConnectionManager> {
public:
    // ---- Where the player is. LatLngChanged tells all who need to know.

    double lat = 0, lng = 0;    // degrees
    bool isPositionKnown = false;
    bool hasGPS = false;        // from the location service
    bool forcedLatLng = false;  // set by hand; taken over at the next start
    std::vector<uint64_t> allCellIds;  // regions around the player
    uint64_t majorCellId = 0;          // the player's own region
    bool tutorial = true;              // off: new players go their own way

    void LatLngChanged(double newLat, double newLng);
    void ResetCellIds();                              // ask for everything around again
    void QueryRoamingCell(double atLat, double atLng);  // look at a place far away

    engine::Signal RegionDataLoaded;  // after each answer; its records are in the store
    engine::Event<game::List<game::ZVSharedUserData>> UsersInRegionLoaded;

    // ---- Loading

    // The map scene's controller, named by itself. Regions are asked for only while it exists.
    engine::Handle<engine::Component> mainScene;
    // The loading panel names itself, too. Without one the game loads unseen.
    engine::Handle<LoadingPanelController> loadingPanelController;
    game::Date LastLoginDateTime;

    bool IsLoaded() const { return loadedPhase.size() >= maxBasicLoadingPhase + maxSceneLoadingPhase; }
    void PhasedLoaded(LoadingPhase phase);
    void PhaseProgressed(LoadingPhase phase, double progress);  // 0 to 1; of the map only
    engine::Signal LoadingDone;  // the loading panel is gone: the camera may fly to the player

    // Forgets the session and begins with the loading scene. While the game loads, it waits for a good moment.
    void Restart();

    void SingletonAwake() override;
    void OnStart() override;
    void OnUpdate(const engine::Frame& frame) override;  // the back key

private:
    static constexpr std::size_t maxBasicLoadingPhase = 2, maxSceneLoadingPhase = 2;

    // start_up.cpp
    engine::Routine StartLoading();
    engine::Routine PostLoadingDone();

    std::set<LoadingPhase> loadedPhase;
    bool hasAccount = true;  // the player has a name
    bool inLoading = true;   // the first scene is still to come
    bool eulaAcceptFromServer = false;
    bool _loadInProgress = false, _reloadRequested = false;
};

}  // namespace client
