#include "api/economy/item_service.h"
#include "api/tasks/mini_game_service.h"
#include "client/cells/collection/collection_list.h"
#include "client/cells/items/sample_items.h"
#include "client/economy/inventory/collection_book.h"
#include "client/economy/inventory/item_combine.h"
#include "client/economy/inventory/user_item_details.h"
#include "client/frame/feature_manager.h"
#include "client/map/reveals/open_box_controller.h"
#include "client/net/api_controller.h"
#include "client/testing/map_stage.h"
#include "client/testing/session_stage.h"
#include "design/designs.h"
#include "model/user/user_side_tables.h"

using namespace engine;
using namespace client;

namespace {

template <class Stage> struct Things : Stage {
    Things() {
        UseSampleItems();
        this->data.CurrentUser()->userAbility->inventoryCapacity = 10'000;  // one of each is more than a bag holds
    }

    Handle<Object> Open(const std::string& name, const game::Ref<game::ZVUserItem>& item) {
        OpenPanelFor(name, item);
        this->Frames(40);
        return MenuPanelController::GetVisibleMenuPanel()->GetObject();
    }
    Handle<Object> Details(const std::string& id) { return Open("InventoryItemDetailsPanel", SampleItem(id)); }
    void Press(Object& in, const std::string& name) {
        const Area area = in.FindByName(name)->GetRect()->ScreenArea();
        this->Tap(Vec2{area.Middle().x, this->screen.Size().y - area.Middle().y});
    }
    void Dismiss() {
        AlertController::Instance().DismissAllAlerts();
        this->Frames(40);
    }
};

// The buttons with a text; those that are off in brackets.
std::string Buttons(const Object& in) {
    std::string all;
    for (const Button* button : in.FindInTree<Button>())
        if (!button->Text().empty())
            all += button->GetRect().interactable ? button->Text() + ' ' : '(' + button->Text() + ") ";
    return all;
}

}  // namespace

TEST_CASE_FIXTURE(Things<SessionStage>, "the details offer what suits the item, and only to its owner") {
    const std::pair<const char*, const char*> cases[] = {{"mirror", "Combine Sell Send "}, {"crown", "Sell Send "},
                                                         {"plank", "Combine Sell "},       {"ribbonbox", "Use "},
                                                         {"blueprintmuseum", "Sell Use "}, {"bike", "Equip "}};
    for (const auto& [id, buttons] : cases) {
        CHECK(Buttons(*Details(id)) == buttons);
        MenuPanelController::CloseAllMenuPanels(AnimationMode::Instant);
    }
    Player().vehicleItemDesignId = "bike";
    CHECK(Buttons(*Details("bike")) == "(Equipped) ");
    MenuPanelController::CloseAllMenuPanels(AnimationMode::Instant);

    server.requests.clear();
    for (const char* id : {"armchair", "no such thing"}) {
        const auto foreign = std::make_shared<game::ZVUserItem>();
        foreign->userItemId = "in a room";
        foreign->itemDesignId = id;
        foreign->storedCount = 1;
        CHECK(Buttons(*Open("InventoryItemDetailsPanel", foreign)) == "");
        MenuPanelController::CloseAllMenuPanels(AnimationMode::Instant);
    }
    CHECK(server.requests.empty());

    const auto apples = Details("apple");
    SampleItem("apple", 0);
    Frames(60);
    CHECK_FALSE(apples);
}

TEST_CASE_FIXTURE(Things<SessionStage>, "after a refusal or a lost line the buttons work again") {
    bool isLost = false;
    SUBCASE("refused") {}
    SUBCASE("lost") { isLost = true; }
    const auto spoil = [&](const auto& operation) {
        isLost ? server.Fail(operation) : server.Refuse(operation, "No.");
    };
    const auto twice = [&](const Handle<Object>& panel, const char* button, const auto& operation) {
        spoil(operation);
        const std::string before = Buttons(*panel);
        Press(*panel, button);
        Frames(5);
        CHECK(Buttons(*panel) == before);
        AlertController::Instance().DismissAllAlerts();
        Frames(40);
        Press(*panel, button);
        Frames(5);
        CHECK(server.Count(operation) == 2);
        AlertController::Instance().DismissAllAlerts();
        MenuPanelController::CloseAllMenuPanels(AnimationMode::Instant);
    };
    twice(Details("ribbonbox"), "useButton", api::openGiftBox);
    twice(Details("bike"), "useButton", api::equipVehicle);
    twice(Open("ItemCombineMenuPanel", SampleItem("guitar")), "craftButton", api::combineItems);
}

TEST_CASE_FIXTURE(Things<SessionStage>,
                  "a box stays closed while its content has no space, and a blueprint that is known") {
    server.Accept(api::openGiftBox, R"({"rewardString":"gem=3"})");
    data.BuildingDesignUnlocked()->unlockDesignIds = {"museum1"};
    const int32_t used = Player().UsedInventorySpace(data);
    const struct {
        const char *id, *alert;
        int32_t free;  // the chair and the guitar take four, of which the box leaves one
    } cases[] = {{"ribbonbox", "Not enough space", 2}, {"blueprintmuseum", "You know this design", 9}};
    for (const auto& [id, alert, free] : cases) {
        Player().userAbility->inventoryCapacity = used + free;
        Press(*Details(id), "useButton");
        Frames(5);
        CHECK(Contains(AlertsShown(*this).back(), alert));
        Dismiss();
        MenuPanelController::CloseAllMenuPanels(AnimationMode::Instant);
    }
    CHECK(server.Count(api::openGiftBox) == 0);
    Player().userAbility->inventoryCapacity = used + 3;
    Press(*Details("ribbonbox"), "useButton");
    CHECK(server.Count(api::openGiftBox) == 1);
}

TEST_CASE_FIXTURE(Things<SessionStage>, "a broken box asks the player to write to the support") {
    server.Accept(api::openGiftBox, R"({"status":{"code":1000,"info":"Broken."}})");
    Press(*Details("blueprintmuseum"), "useButton");
    Frames(5);
    REQUIRE(AlertsShown(*this).size() == 2);
    CHECK(Contains(AlertsShown(*this).back(), "with this blueprint. Please contact support@"));
}

TEST_CASE_FIXTURE(Things<MapStage>, "a double tap opens one box, which is revealed also if its panel has closed") {
    const auto panel = Details("ribbonbox");
    std::function<void(web::Answer)> answer;
    int requests = 0;
    APIController::Instance()->transport = [&](const web::Request& request, auto done) {
        if (!Contains(request.url, "OpenGiftBox")) return;
        ++requests;
        answer = [done, prepare = request.prepare](const web::Answer& web) {
            if (prepare) prepare(web);
            done(web);
        };
    };
    Press(*panel, "useButton");
    Press(*panel, "useButton");
    REQUIRE(requests == 1);
    MenuPanelController::CloseAllMenuPanels(AnimationMode::Instant);
    Frames(2);
    answer({.status = 200, .body = R"({"rewardString":"gem=3"})"});
    Frames(2);
    CHECK(screen.Root().FindInTree<OpenBoxController>().size() == 1);
}

TEST_CASE_FIXTURE(Things<SessionStage>, "the book covers what the player lacks, the commonest first") {
    data.ItemDesignUnlocked()->unlockDesignIds = {"apple", "no longer made"};
    data.BuildingDesignUnlocked()->unlockDesignIds = {"apartment1"};
    FeatureManager::EnableCollectionPage = false;
    Object& book = *templates.Create("CollectionPanel", screen.Root());
    Frames(2);
    CHECK(book.FindByName("comingSoonContainer")->IsActive());
    CHECK(book.FindInTree<CollectionCell>().empty());

    FeatureManager::EnableCollectionPage = true;
    book.SetActive(false);
    book.SetActive(true);
    Frames(30);
    CHECK_FALSE(book.FindByName("comingSoonContainer")->IsActive());
    const auto uncovered = [&] {
        std::string names;
        for (const CollectionCell* cell : book.FindInTree<CollectionCell>())
            if (!cell->GetObject().FindByName("coverContainer")->IsActive()) names += cell->GetObject().name;
        return names;
    };
    CHECK(uncovered() == "Collectionapple");
    CHECK(book.FindByName("itemsTab")->FindByName("countText")->Find<Label>()->Text() ==
          "2/" + std::to_string(data.GetDesigns().items.AllDesigns().size()));
    const auto items = book.FindInTree<ItemCollectionScrollPanelController>().front()->GetData();
    CHECK(items.front()->itemDesignId == "alarmclock");
    CHECK(items.back()->rarityType == game::RarityType::Legendary);

    Press(book, "buildingsTab");
    Frames(30);
    CHECK(uncovered() == "Collectionapartment1");
}
