#include "client/economy/online_store/bank_menu_panel.h"
#include "client/economy/online_store/festive_widgets.h"
#include "client/economy/online_store/iap_manager.h"
#include "client/economy/online_store/promotions.h"
#include "client/frame/module.h"

using namespace engine;

namespace client {

void AddOnlineStoreSamples(Samples& samples);

namespace {

void RegisterComponents(Templates& templates) {
    templates.Register<BankMenuPanel>("BankMenuPanel");
    templates.Register<FairyLights>("FairyLights");
    templates.Register<MembershipCell>("MembershipCell");
    templates.Register<MembershipDetailPanel>("MembershipDetailPanel");
    templates.Register<MembershipScrollController>("MembershipScrollController");
    templates.Register<OnlineStoreGemsCell>("OnlineStoreGemsCell");
    templates.Register<OnlineStoreSaleScrollController>("OnlineStoreSaleScrollController");
    templates.Register<OnlineStoreSpecialOfferScrollController>("OnlineStoreSpecialOfferScrollController");
    templates.Register<PictureHeap>("PictureHeap");
    templates.Register<PromotionCell>("PromotionCell");
    templates.Register<PromotionDetailPanel>("PromotionDetailPanel");
    templates.Register<StorePurchaseButton>("StorePurchaseButton");
}

void AddToScenes(const GameSetup& game) {
    game.app.scenes.Add("LoadingScene", [](Scene& scene) {
        if (!IAPManager::Instance()) scene.world.AddChild("purchases").Add<IAPManager>();
    });
}

}  // namespace

Module OnlineStoreModule() {
    return {.components = RegisterComponents, .scenes = AddToScenes, .samples = {AddOnlineStoreSamples}};
}

}  // namespace client
