#include "api/property/playable_location_service.h"
#include "client/app/samples.h"
#include "client/cells/items/sample_items.h"
#include "client/economy/stores/atm_menu_panel.h"
#include "client/economy/stores/shop_menu_panel.h"
#include "client/net/current.h"
#include "client/net/sample_data.h"
#include "design/tables/item_design.h"
#include "engine/web/requests.h"
#include "model/user/user.h"
#include "model/user/user_ability.h"

using namespace engine;
using game::PlayableType;

namespace client {

namespace {

Object& Show(Object& parent, const std::string& name, const std::string& opening) {
    Object& panel = *parent.GetRect()->GetScreen().templates.Create(name, parent);
    Animator::Of(panel).SetOn(opening);
    return panel;
}

template <class Panel> Panel& ShowPlace(Object& parent, const char* name, PlayableType type, const std::string& title) {
    UseSampleItems();  // for the designs
    const auto location = std::make_shared<game::ZVPlayableLocation>();
    location->googlePlaceId = "sample";
    location->displayName = title;
    location->types = {type};
    SampleItem("savings", 248'600);
    CurrentPlayer()->userAbility->bankInterestRatePerDay = 0.01;
    Panel& panel = *Show(parent, name, "PanelOpenInstant").Find<Panel>();
    panel.InitPanel(location);
    return panel;
}

game::List<game::ZVStoreItem> SampleStock() {
    game::List<game::ZVStoreItem> stock;
    const auto add = [&](const char* id, int32_t quantity, const char* cost) {
        const auto item = std::make_shared<game::ZVStoreItem>();
        item->itemDesignId = id;
        item->quantity = quantity;
        item->costString = cost;
        stock.Edit().push_back(item);
    };
    add("toaster", 4, "cash=250");
    add("plank", 0, "cash=350");
    add("armchair", 2, "cash=1200");
    add("mirror", 1, "cash=3000");
    add("bike", 1, "cash=3000");
    add("ornatefish", 1, "cash=8000");
    add("telescope", 1, "cash=12000");
    add("citycar", 1, "cash=1200000000");
    add("diamond", 1, "gem=50");
    return stock;
}

// Answers for the server.
void StockStores() {
    APIController::Instance()->transport = [](const web::Request& request, const auto& done) {
        if (request.url.find(api::queryStoreDetail.path) == std::string::npos) return;
        game::QueryStoreDetailResponse answer;
        answer.playableStore = std::make_shared<game::ZVPlayableStore>();
        answer.playableStore->sellingItems = SampleStock();
        const web::Answer web{.status = 200, .body = base::ToJson(answer)};
        if (request.prepare) request.prepare(web);
        App::Current().world.mainQueue.Post([done, web] { done(web); });
    };
}

}  // namespace

void AddStoreSamples(Samples& samples) {
    samples.Add("PlayableLocationEnterPanel", [](Object& parent, const SampleTexts&) {
        ShowPlace<PlayableLocationEnterPanel>(parent, "PlayableLocationEnterPanel", PlayableType::SHOPPING, "");
    });
    samples.Add("ReportLocationMenuPanel", [](Object& parent, const SampleTexts&) {
        Show(parent, "ReportLocationMenuPanel", "PanelOpen-ScaleMiddle");
    });
    samples.Add("ATMMenuPanel", [](Object& parent, const SampleTexts& texts) {
        ShowPlace<ATMMenuPanel>(parent, "ATMMenuPanel", PlayableType::ATM, texts.street);
    });
    samples.Add("ATM number pad", [](Object& parent, const SampleTexts& texts) {
        ATMMenuPanel& panel = ShowPlace<ATMMenuPanel>(parent, "ATMMenuPanel", PlayableType::ATM, texts.street);
        panel.Run(After(0.1, [&panel] { panel.DepositButtonClicked(); }));
    });
    samples.Add("ConvenienceStorePanel", [](Object& parent, const SampleTexts& texts) {
        UseSampleItems();
        StockStores();
        ShowPlace<ShopMenuPanel>(parent, "ConvenienceStorePanel", PlayableType::GROCERY_STORE, texts.street);
    });
    samples.Add("ConvenienceStoreItemDetailsPanel", [](Object& parent, const SampleTexts&) {
        UseSampleItems();
        Show(parent, "ConvenienceStoreItemDetailsPanel", "PanelOpen-ScaleMiddle")
            .Find<ConvenienceStoreDetailsPanelExtension>()
            ->Init(SampleStock().Get()[2]);
    });
}

}  // namespace client
