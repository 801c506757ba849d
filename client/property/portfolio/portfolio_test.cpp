#include "api/account/user_service.h"
#include "client/frame/feature_manager.h"
#include "client/map/guide/tutorial_object.h"
#include "client/property/portfolio/assets_menu_panel.h"
#include "client/property/portfolio/flat_list.h"
#include "client/testing/fake_tutorial.h"
#include "client/testing/property_stage.h"
#include "model/others/social.h"
#include "model/user/user.h"

using namespace client;
using namespace engine;
using namespace game;
using namespace std::chrono_literals;

namespace {

struct Portfolio : PropertyStage {
    explicit Portfolio(const std::string& plan = "mmm") : PropertyStage(plan) { house.SetCash(0); }
    ~Portfolio() { FeatureManager::UseGridAssetPage = true; }

    void Show(Ref<ZVUserItem> item = nullptr) {
        Open<AssetsMenuPanel>("AssetsMenuPanel").InitPanel(std::move(item));
        Frames(40);
    }
    void Close() {
        MenuPanelController::CloseAllMenuPanels();
        Frames(40);
    }
    void DismissTheAlert() {
        REQUIRE(AlertController::GetFocusedAlert());
        AlertController::Instance().DismissAllAlerts();
        Frames(40);
        CHECK_FALSE(AlertController::Instance().IsAlertShown());
    }
    void Move(int room, const char* suburb) {
        house.Room(1, room)->address = Clone(*house.place->address);
        house.Room(1, room)->address->suburb = suburb;
    }
    Ref<ZVUserItem> Sofa() {
        const auto sofa = std::make_shared<ZVUserItem>();
        sofa->userItemId = sofa->itemDesignId = "sofa";
        sofa->storedCount = 1;
        return sofa;
    }
    // The rows from top to bottom: a header's titles, "room" or "nearby".
    std::string Rows() {
        std::string rows;
        engine::List& list = *screen.Root().FindInTree<RoomList>().at(0)->GetObject().FindInTree<engine::List>().at(0);
        for (int row = 0; row < list.Count(); ++row) {
            list.SetPosition(list.RowTop(row));
            const Object& cell = *list.FindCell(row);
            if (const auto* header = cell.Find<ListHeader>())
                rows += "[" + header->titleText->Text() + header->secondText->Text() + "] ";
            else rows += cell.Find<RoomCell>() ? "room " : "nearby ";
        }
        return rows;
    }
};

}  // namespace

TEST_CASE("rooms stand under their suburbs, and the player's own ends with the way to the quick list") {
    Portfolio stage("mmmmm");
    int room = 0;
    for (const char* suburb : {"Zoo", "harbour", "", "Zoo", "Mill"}) stage.Move(++room, suburb);
    stage.house.data.CurrentUser()->suburb = "Mill";
    stage.Show();
    CHECK(stage.Rows() == "[] room [harbour] room [Mill] room nearby [Zoo] room room ");
    stage.house.Room(1, 3)->UpdateToSystemHold();
    ++stage.house.Room(1, 3)->ModelVersion;
    stage.Frames(20);
    CHECK(stage.Rows() == "[harbour] room [Mill] room nearby [Zoo] room room ");
    stage.Close();

    FeatureManager::UseGridAssetPage = false;
    stage.house.data.CurrentUser()->suburb = "Zoo";
    stage.Show();
    CHECK(stage.Rows() == "[harbourRevenue] room [Mill] room [Zoo] room room nearby ");
}

TEST_CASE("a cell offers what its room allows") {
    struct Case {
        const char* design;
        bool isLet, hasWish, hasGift, isInAuction;
        std::string offered;
    };
    for (const Case& room : {Case{"apartment1", false, false, false, false, "assignTenantButton "},
                             Case{"apartment1", true, true, false, false, "rentCollectButton tenantEventButton "},
                             Case{"apartment1", true, true, true, false, "rentCollectButton tenantRewardButton "},
                             Case{"apartment1", true, true, false, true, "auctionButton "},
                             Case{"vacant", false, false, false, false, "upgradeButton "},
                             Case{"clubroom", false, false, false, false, "rentCollectButton \"Visit\" "}}) {
        Portfolio stage("m");
        ZVDivision& division = room.isLet ? *stage.house.Let(1, 1) : *stage.house.Room(1, 1);
        division.buildingDesignId = room.design;
        if (room.hasWish) division.ongoingTenantEventDesignIds.Edit() = {"softerchair"};
        if (room.hasGift) division.giftRewardString = "cash=500";
        if (room.isInAuction) division.propertyAuctionId = "auction";
        stage.Show();
        std::string offered;
        for (const std::string widget : {"assignTenantButton", "rentCollectButton", "tenantEventButton",
                                         "tenantRewardButton", "auctionButton", "upgradeButton", "\"Visit\""})
            if (stage.Sees(widget)) offered += widget + " ";
        CHECK(offered == room.offered);
        CHECK(stage.Sees("collectAllButton") == room.isLet);
    }
}

TEST_CASE("rent is asked for once, and a refusal or a lost line frees the buttons") {
    for (const bool hasSections : {true, false})
        for (const std::string button : {"rentCollectButton", "collectAllButton"}) {
            CAPTURE(hasSections);
            CAPTURE(button);
            Portfolio stage("m");
            FeatureManager::UseGridAssetPage = hasSections;
            stage.house.Let(1, 1);
            stage.Show();
            stage.server.Refuse(api::collectRental, "Not now.");
            stage.Use(button);
            stage.DismissTheAlert();
            stage.server.Fail(api::collectRental);
            stage.Use(button);
            stage.DismissTheAlert();
            CHECK_FALSE(stage.Reads("Collected!"));

            stage.server.replies.clear();
            stage.server.requests.clear();
            const Vec2 point = LookFor(stage.screen, button).point;
            for (int taps = 0; taps < 2; ++taps) stage.Tap(point);
            CHECK(stage.server.Count(api::collectRental) == 1);
            CHECK(stage.Reads(hasSections ? "Collecting" : "Collecting..."));
            stage.Close();
        }
}

TEST_CASE("a lease that has run out can be ended, also where no rent waits") {
    for (const bool hasSections : {true, false}) {
        Portfolio stage("m");
        FeatureManager::UseGridAssetPage = hasSections;
        ZVDivision& room = *stage.house.Let(1, 1);
        room.tenantLeavingDate = room.lastCollectionDate = stage.house.data.UtcNow() - 1h;
        stage.Show();
        CHECK(stage.Reads("Collect"));
        stage.Use("rentCollectButton");
        CHECK(stage.server.Count(api::collectRental) == 1);
        stage.Close();
    }
}

TEST_CASE("a room is still collecting when it has scrolled out of sight and back") {
    Portfolio stage("mmmmmmmmmmmm");
    for (int room = 1; room <= 12; ++room) stage.house.Let(1, room);
    stage.Show();
    stage.Use("rentCollectButton");
    engine::List& list = *stage.screen.Root().FindInTree<engine::List>().at(0);
    list.SetNormalPosition(1);
    stage.Frames(1);
    CHECK_FALSE(stage.Reads("Collecting"));
    list.SetNormalPosition(0);
    stage.Frames(1);
    CHECK(stage.Reads("Collecting"));
}

TEST_CASE_FIXTURE(Portfolio, "a gift is shown only when the server has given it, also after the panel has closed") {
    house.Room(1, 1)->giftRewardString = "count(useritem:sofa)=100000";
    house.Room(1, 1)->lastTenantDesignId = "greataunt";
    Show();
    Use("tenantRewardButton");
    CHECK(Reads("Not enough space"));
    DismissTheAlert();

    house.Room(1, 1)->giftRewardString = "cash=500";
    server.Refuse(api::collectDivisionGift, "Not now.");
    Use("tenantRewardButton");
    Frames(120);
    CHECK_FALSE(Sees("fakeTitle"));
    DismissTheAlert();

    server.On(api::collectDivisionGift, [](const auto&, auto& answer) { answer.isCollected = true; });
    Get<Button>("tenantRewardButton").clicked.Raise();
    MenuPanelController::CloseAllMenuPanels(AnimationMode::Instant);
    Frames(40);
    CHECK(server.Count(api::collectDivisionGift) == 2);
    CHECK(Sees("fakeTitle"));
}

TEST_CASE("the giver's thanks come once, wherever the player goes while the box opens") {
    for (const std::string way : {"stays", "scrolls", "closes"}) {
        CAPTURE(way);
        Portfolio stage("mmmmmmmmmmmm");
        stage.house.Room(1, 1)->giftRewardString = "cash=500";
        stage.house.Room(1, 1)->lastTenantDesignId = "greataunt";
        stage.server.On(api::collectDivisionGift, [](const auto&, auto& answer) { answer.isCollected = true; });
        stage.Show();
        stage.Get<Button>("tenantRewardButton").clicked.Raise();
        stage.Frames(30);
        CHECK_FALSE(stage.Sees("fakeTitle"));
        if (way == "scrolls") stage.screen.Root().FindInTree<engine::List>().at(0)->SetNormalPosition(1);
        if (way == "closes") MenuPanelController::CloseAllMenuPanels();
        stage.Frames(100);
        REQUIRE(stage.Sees("fakeTitle"));
        stage.DismissTheAlert();
        if (way == "scrolls") stage.screen.Root().FindInTree<engine::List>().at(0)->SetNormalPosition(0);
        stage.Frames(120);
        CHECK_FALSE(stage.Sees("fakeTitle"));
    }
}

TEST_CASE_FIXTURE(Portfolio, "an item goes to one room with space, and is announced when it has gone") {
    house.Let(1, 1)->spaceOfItemOnTheWay = 100'000;
    Show(Sofa());
    Frames(200);  // the cells' refresh keeps the mode
    CHECK((Reads("Full") && !Sees("rentCollectButton") && !Sees("assignTenantButton") && !Sees("collectAllButton")));

    server.Refuse(api::transferUserItems, "Not now.");
    Use("sendItemButton#2");
    CHECK_FALSE(Reads("Item Send"));
    DismissTheAlert();

    server.On(api::transferUserItems, [](const auto& request, auto&) {
        CHECK(request.divisionId == "room-1-2");
        CHECK(request.toDivisionItemList.Get().at(0)->count == 1);
    });
    for (const char* button : {"sendItemButton#2", "sendItemButton#3"})
        LookFor(screen, button).object->Find<Button>()->clicked.Raise();
    Frames(40);
    CHECK(server.Count(api::transferUserItems) == 2);
    CHECK(Reads("Item Send"));
    CHECK_FALSE(MenuPanelController::IsMenuPanelOpen());
    DismissTheAlert();

    FeatureManager::UseGridAssetPage = false;  // no room of this layout takes an item
    Show(Sofa());
    CHECK((Sees("waitingRent") && !Sees("itemSummary") && !Sees("collectAllButton")));
}

TEST_CASE("the tutorial finds its targets in both layouts, and closes the panel after the rent") {
    for (const bool hasSections : {true, false}) {
        Portfolio stage("mm");
        FeatureManager::UseGridAssetPage = hasSections;
        stage.house.Let(1, 1);
        auto& tutorial = stage.world.Root().AddChild("tutorial").Add<FakeTutorial>(TutorialPhase::TapOnCollectRental);
        stage.Show();
        CHECK(tutorial.heard == " action 4");
        using enum TutorialGuideAction;
        for (const auto action : {TapOnDivisionCell, TapOnSelectTenantButton, TapCollectRental, TapCloseMenu})
            CHECK(std::ranges::count(stage.screen.Root().FindInTree<TutorialRequiredObject>(), action,
                                     &TutorialRequiredObject::guideAction) > 0);
        stage.Use("rentCollectButton");
        CHECK(MenuPanelController::IsMenuPanelOpen());
        tutorial.allowed = TouchTargetType::CollectRentalButton;
        stage.Use("rentCollectButton");
        CHECK_FALSE(MenuPanelController::IsMenuPanelOpen());
    }
}

TEST_CASE("another player's rooms have no actions, and open as far as their owner shares them") {
    using enum LocationSharingType;
    for (const auto& [sharing, isFriend, opens] : {std::tuple{NoSharing, true, false},
                                                   {SharedWithFriends, false, false},
                                                   {SharedWithFriends, true, true},
                                                   {SharedWithWorld, false, true}}) {
        Portfolio stage("t");
        stage.house.Let(1, 1);
        const auto friendship = std::make_shared<ZVFriendship>();
        friendship->friendshipId = "friends";
        friendship->user1Id = kSampleUserId;
        friendship->user2Id = "player-2";
        friendship->user1FriendStatus = FriendshipStatus::FollowingTheOther;
        if (isFriend) friendship->user2FriendStatus = FriendshipStatus::FollowingTheOther;
        stage.house.data.NewDataReceived(friendship);

        auto& list =
            *stage.templates.Create("DivisionList", stage.screen.Root())->Find<DivisionScrollPanelController>();
        list.SetPrivacy(sharing);
        list.CreatePropertyCells(stage.house.data.AllDivisions(), true);
        stage.Frames(2);
        CHECK_FALSE((stage.Sees("rentCollectButton") || stage.Sees("rentDetailsContainer")));
        bool hasOpened = false;
        list.GetObject().FindInTree<PropertyCell>().at(0)->ClickedDelegate = [&] { hasOpened = true; };
        stage.Use("openRoom");
        CHECK(hasOpened == opens);
        CHECK(stage.Reads("Sorry") != opens);
    }
}
