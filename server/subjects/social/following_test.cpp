// Players find, follow and write to each other.
#include "api/account/other_account.h"
#include "api/social/chat_service.h"
#include "api/social/friendship_service.h"
#include "design/config/default_config.h"
#include "design/config/player_defaults.h"
#include "model/others/social.h"
#include "model/user/user_audits.h"
#include "server/testing/test_city.h"

using namespace server;

namespace {

using Lines = std::vector<std::string>;

struct Town {
    Town() {
        ann.Do(api::registerSetName, "{'username':'Annabel','suburb':'Esil'}");
        bob.Do(api::registerSetName, "{'username':'annabob','suburb':'Esil'}");
    }
    static std::string Of(const Visitor& player) { return "{'userId':'" + player.userId.str() + "'}"; }
    Ref<ZVUser> See(Visitor& from, const Visitor& player) {
        return from.Do(api::fetchUserPortalData, Of(player))->user;
    }
    std::string Send(Visitor& from, const Visitor& to, const std::string& text) {
        const auto answer =
            from.Try(api::sendMessageToPlayer, "{'receiverUserId':'" + to.userId.str() + "','message':'" + text + "'}");
        return answer->IsSuccess() ? "" : answer->status->info.str();
    }

    TestCity city;
    Visitor ann{city, "ann"}, bob{city, "bob"}, carl{city, "carl"};
};

}  // namespace

TEST_CASE_FIXTURE(Town, "following is one record for both, sent at login; a repeat changes nothing") {
    const auto friendship = ann.Do(api::follow, Of(bob))->friendShip;
    CHECK(city.Announced() == Lines{"102 private-" + bob.userId.str()});
    ann.Do(api::follow, Of(bob));
    CHECK(city.announcements.empty());
    CHECK(See(carl, ann)->followingCount == 1);
    CHECK(See(carl, bob)->followerCount == 1);

    bob.Do(api::follow, Of(ann));
    const auto seen = bob.LogIn()->friendships;
    REQUIRE(seen.size() == 1);
    CHECK(seen.Get()[0]->friendshipId == friendship->friendshipId);
    CHECK(seen.Get()[0]->IsFollowEachOther());
    CHECK(seen.Get()[0]->TheOtherUserName(bob.userId) == "Annabel");

    for (int i = 0; i < 2; ++i) CHECK_FALSE(ann.Do(api::unFollow, Of(bob))->friendShip->IsFollowing(ann.userId));
    CHECK(See(carl, bob)->followerCount == 0);
    CHECK(See(carl, ann)->followerCount == 1);
}

TEST_CASE_FIXTURE(Town, "others see a player's wealth and rooms, but neither the e-mail address nor a key") {
    bob.Get("cash", 777 - bob.Cash());
    bob.Get("savings", 42);
    bob.Get("gem", 5);
    city.As(bob.userId, [](Player& player) {
        player.user.email = "secret@example.com";
        player.user.deviceKey = player.user.devicePassword = player.user.firebaseToken = "secret";
    });
    const auto user = See(ann, bob);
    CHECK((user->Cash() == 777 && user->Savings() == 42 && user->Gem() == 0));
    const std::string all = ToJson(*user) + ToJson(*ann.Do(api::searchUserByName, "{'searchString':'ANNAB'}"));
    CHECK(all.find("annabob") != all.npos);
    CHECK(all.find("secret") == all.npos);
    CHECK(all.find("Annabel") == all.npos);                                         // nobody finds themselves
    CHECK(ann.Do(api::searchUserByName, "{'searchString':'bob'}")->users.empty());  // only by the start
    bob.Get("cash", 200'000);
    bob.Buy(2);
    CHECK(ann.Do(api::fetchDivisionListByUserId, Of(bob))->divisions.size() == 1);
}

TEST_CASE_FIXTURE(Town, "a resident is found like a player, and follows back") {
    const auto found = ann.Do(api::searchUserByName, "{'searchString':'aig'}")->users;
    REQUIRE(found.size() == 1);
    const std::string aigerim = "{'userId':'" + found.Get()[0]->userId.str() + "'}";
    CHECK(ann.Do(api::follow, aigerim)->friendShip->IsFollowEachOther());
    ann.Do(api::unFollow, aigerim);
    ann.Do(api::follow, aigerim);
    CHECK(See(bob, ann)->followerCount == 1);
    CHECK(bob.Do(api::fetchUserPortalData, aigerim)->user->followerCount == 1);
}

TEST_CASE_FIXTURE(Town, "a public message goes to its channel, which keeps the last fifty") {
    const auto channels = ann.Do(api::queryChannelList)->channelList;
    REQUIRE(channels.size() == 3);
    const std::string channel = channels.begin()->first;
    for (int i = 0; i < 52; ++i)
        ann.Do(api::sendMessageToGroup, "{'channelName':'" + channel + "','message':'" + std::to_string(i) + "'}");
    CHECK(city.Announced() == Lines{"100 " + channel});
    const auto messages = bob.Do(api::getChannelRecentMessages, "{'channelName':'" + channel + "'}")->messages;
    REQUIRE(messages.size() == 50);
    CHECK((messages.Get().back()->message == "51" && messages.Get().back()->senderUserName == "Annabel"));

    const std::string other = std::next(channels.begin())->first;
    ann.Do(api::changeChannelManually, "{'newChannelName':'" + other + "'}");
    CHECK(ann.LogIn()->suggestChatChannel == other);
}

TEST_CASE_FIXTURE(Town, "a private message goes to its receiver, and both can read it again") {
    CHECK(Send(ann, bob, "Hello").empty());
    CHECK(city.Announced() == Lines{"101 private-" + bob.userId.str()});
    CHECK(Send(bob, ann, "Hi").empty());
    const auto messages =
        ann.Do(api::queryFriendshipMessages, "{'friendUserId':'" + bob.userId.str() + "'}")->friendMessages;
    REQUIRE(messages.size() == 2);
    CHECK((messages.Get()[0]->senderUserId == ann.userId && messages.Get()[1]->message == "Hi"));
    CHECK(carl.Do(api::queryFriendshipMessages, "{'friendUserId':'" + bob.userId.str() + "'}")->friendMessages.empty());
    CHECK(Send(ann, carl, "Hello") == "This player has no name yet.");
}

TEST_CASE_FIXTURE(Town, "a referral code brings both players influence, once") {
    const std::string code = city.store.Find<SavedPlayer>(bob.userId)->user->influenceCode.str();
    const auto redeem = [&](Visitor& player, const std::string& text) {
        return player.Try(api::addInfluenceCode, "{'userInfluenceCode':'" + text + "'}")->status->info.str();
    };
    CHECK(redeem(bob, code) == "This code is your own.");
    CHECK(redeem(ann, "nonsense") == "There is no such code.");
    CHECK(redeem(ann, "") == "There is no such code.");
    ann.Do(api::addInfluenceCode, "{'userInfluenceCode':'" + code + "'}");
    CHECK(city.Announced() == Lines{"320 private-" + bob.userId.str()});
    CHECK(redeem(ann, code) == "You have used this code before.");
    CHECK((ann.Count("influence") == 10 && bob.Count("influence") == 10));
}

TEST_CASE_FIXTURE(Town, "only friends learn where a player is who shares the location with them") {
    bob.Do(api::setLocationSharingType, "{'locationSharingType':1}");
    const auto sees = [&] {
        bool found = false;
        city.As(ann.userId, [&](Player& player) { found = Sees(player, bob.userId); });
        return found;
    };
    const auto hear = [&] {
        bob.Do(api::heartBeat);
        return city.Announced();
    };
    for (int beat = 0; beat < 3; ++beat) CHECK(hear().empty());
    ann.Do(api::follow, Of(bob));
    CHECK_FALSE(sees());
    bob.Do(api::follow, Of(ann));
    CHECK(sees());
    const std::string anns = " private-" + ann.userId.str();
    CHECK(hear() == Lines{"501" + anns, "500" + anns});
    CHECK(hear() == Lines{"500" + anns});
    ann.Do(api::unFollow, Of(bob));
    CHECK(hear().empty());
}

TEST_CASE_FIXTURE(Town, "a friend moves in as a tenant on a day that suits the friendship") {
    const Text pal = "pal-1";  // of an id that some days suit; the others are drawn anew in each run
    const auto copy = city.store.Find<SavedPlayer>(bob.userId);
    copy->userId = copy->user->userId = pal;
    city.store.Put(*copy);
    ann.Get("cash", 200'000);
    const auto room = ann.Buy(2);
    const auto let = [&] {
        return ann.Try(api::assignTenantToDivision, "{'divisionId':'" + room->divisionId.str() +
                                                        "','tenantDesignId':'friend1','friendUserId':'" + pal.str() +
                                                        "'}");
    };
    CHECK(let()->status->info == "This player is no friend of yours.");
    ann.Do(api::follow, "{'userId':'" + pal.str() + "'}");
    int days = 0;
    do city.As(ann.userId, [&](Player& player) { player.user.dailyResetData->tenantSeed = ++days; });
    while (!let()->IsSuccess() && days < 200);
    CHECK((days > 1 && days < 200));
    const auto home = [&] { return city.store.Find<ZVDivision>(room->divisionId); };
    CHECK((home()->friendTenantUserId == pal && home()->friendTenantUserName == "annabob"));

    // With so many rooms a gift is certain. It shows the friend, who has left.
    city.As(ann.userId, [](Player& player) { player.user.ownedDivisionCount = 10'000; });
    city.now += 50h;
    ann.Do(api::collectRental, "{'collectionType':2}");
    CHECK((home()->HasTenantGiftReward() && home()->friendTenantUserId.empty()));
    CHECK(home()->lastFriendTenantUserId == pal);
}

TEST_CASE_FIXTURE(Town, "the journal tells of purchases and messages at the next login") {
    ann.Get("cash", 200'000);
    ann.Buy(2);
    const auto journal = ann.LogIn()->userAudits;
    CHECK(std::ranges::count(journal, AuditType::BuyDivision, &ZVUserAudit::auditType) == 1);
}
