#include "client/app/modules.h"

namespace client {

// In the order of the floors, which is also the order in which they add to a scene.
// clang-format off
#define CLIENT_MODULES(MODULE) \
    MODULE(FrameModule) \
    MODULE(EffectsModule) \
    MODULE(WidgetsModule) \
    MODULE(AssetsModule) \
    MODULE(StartModule) \
    MODULE(AccountModule) \
    MODULE(AdsModule) \
    MODULE(CellsModule) \
    MODULE(FigureModule) \
    MODULE(MapModule) \
    MODULE(PlacesModule) \
    MODULE(DropsModule) \
    MODULE(OthersModule) \
    MODULE(MarkersModule) \
    MODULE(BehavioursModule) \
    MODULE(SpiritsModule) \
    MODULE(VehiclesModule) \
    MODULE(TreesModule) \
    MODULE(DroneModule) \
    MODULE(HudModule) \
    MODULE(RevealsModule) \
    MODULE(GuideModule) \
    MODULE(BadgesModule) \
    MODULE(GlobeModule) \
    MODULE(PropertyModule) \
    MODULE(UpgradeModule) \
    MODULE(RenovationModule) \
    MODULE(ResearchModule) \
    MODULE(WishesModule) \
    MODULE(PortfolioModule) \
    MODULE(QuickListModule) \
    MODULE(InventoryModule) \
    MODULE(MarketModule) \
    MODULE(OnlineStoreModule) \
    MODULE(RewardsModule) \
    MODULE(StoresModule) \
    MODULE(AvatarModule) \
    MODULE(MinigamesModule) \
    MODULE(BoardModule) \
    MODULE(ShotBrickModule) \
    MODULE(DialogueModule) \
    MODULE(MissionsModule) \
    MODULE(TutorialModule) \
    MODULE(TasksModule) \
    MODULE(SocialModule) \
    MODULE(ChatModule) \
    MODULE(FriendsModule) \
    MODULE(NewsModule) \
    MODULE(ProfileModule) \
    MODULE(LeaderboardModule) \
    MODULE(ConglomerateModule) \
    MODULE(ScriptModule)
// clang-format on

#define DECLARE(name) Module name();
CLIENT_MODULES(DECLARE)

const std::vector<Module>& Modules() {
#define CALL(name) name(),
    static const std::vector<Module> modules{CLIENT_MODULES(CALL)};
    return modules;
}

}  // namespace client
