#include "server/store.h"

#include <sqlite3.h>

#include "api/property/property_auction_service.h"
#include "base/files.h"
#include "server/testing/test_city.h"

using namespace server;

namespace {

void Execute(const TestCity& city, const char* sql) {
    sqlite3* file = nullptr;
    REQUIRE(sqlite3_open((city.folder.path / "city.db").c_str(), &file) == SQLITE_OK);
    REQUIRE(sqlite3_exec(file, sql, nullptr, nullptr, nullptr) == SQLITE_OK);
    sqlite3_close(file);
}

// Everywhere in the file, as a bad disk does it: behind the back of SQLite.
void Damage(const TestCity& city, const std::string& text, const std::string& by) {
    Execute(city, "PRAGMA wal_checkpoint(TRUNCATE)");
    const auto path = city.folder.path / "city.db";
    std::string bytes = ReadFile(path).value();
    int count = 0;
    for (auto at = bytes.find(text); at != bytes.npos; at = bytes.find(text, at + 1), ++count)
        bytes.replace(at, by.size(), by);
    CHECK(count > 0);
    REQUIRE(WriteFile(path, bytes));
}

}  // namespace

TEST_CASE("a flipped bit is told to the player whom it costs something, and keeps nobody else out") {
    TestCity before;
    Visitor ann(before, "ann"), bob(before, "bob");
    ann.Buy(2);
    ann.Buy(3);
    before.As(ann.userId, [](Player& seller) { seller.user.isEmailVerified = true; });
    ann.Do(
        api::putPropertyOnAuction,
        "{'divisionId':'tower-3-1','expiredInHours':24,'currencyType':1,'forceEvictTenant':true,'basePrice':500000}");
    const std::string player = ann.userId.str(), owner = "\"ownerId\":\"" + player;
    const std::string device = before.store.FindAll<Session>("userId", player).front()->deviceKeyHash.str();
    const auto flipped = [](std::string text) {
        text.back() ^= 1;
        return text;
    };
    struct Case {
        std::string text, by;
        bool isTold = true;
    };
    for (const Case& c : {Case{player + "\",\"user\":{", player + "\",\"user\":["},
                          {player + "\",\"user\":", player + "\",\"uses\":"},
                          {"SavedPlayer" + player, flipped("SavedPlayer" + player)},
                          {"SavedPlayer" + player, flipped("SavedPlayer") + player},
                          {"Device" + device, flipped("Device" + device)},
                          {"tower-2-1{", "tower-2-0{"},
                          {owner, flipped(owner)},
                          {"\"soldRooms\"", "\"soldRoomr\""},
                          {"\"sellerUserId\":\"" + player, flipped("\"sellerUserId\":\"" + player)},
                          {"\"shared\"", "\"sharee\"", false}}) {
        INFO(c.by);
        {
            TestCity damaged(before);
            Damage(damaged, c.text, c.by);
            TestCity city(damaged);
            const auto login = Visitor(city, ann).TryDeviceLogin();
            CHECK(login->IsSuccess() == !c.isTold);
            if (c.isTold) CHECK(login->status->info.str().find("city.db is damaged (") != std::string::npos);
            Visitor neighbour(city, bob);
            neighbour.LogIn();
            CHECK(neighbour.userId == bob.userId);
            CHECK(neighbour.Try(api::heartBeat)->IsSuccess());
        }
    }
}

TEST_CASE("a game from before the checksums goes on") {
    TestCity before;
    Visitor ann(before, "ann");
    ann.Buy(2);
    Execute(before, "ALTER TABLE records DROP COLUMN checksum");
    TestCity city(before);
    CHECK(std::ssize(Visitor(city, ann).LogIn()->divisions) == 1);
}
