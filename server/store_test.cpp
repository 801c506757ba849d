#include "server/store.h"

#include <sqlite3.h>

#include "server/testing/test_city.h"

using namespace server;

namespace {

// Some bits in the records whose id begins so.
void Damage(const TestCity& city, const std::string& type, const std::string& id, const char* text, const char* by) {
    sqlite3* file = nullptr;
    REQUIRE(sqlite3_open((city.folder.path / "city.db").c_str(), &file) == SQLITE_OK);
    const std::string change = "UPDATE records SET json = replace(json, '" + std::string(text) + "', '" + by +
                               "') WHERE type = '" + type + "' AND id LIKE '" + id + "%'";
    CHECK(sqlite3_exec(file, change.c_str(), nullptr, nullptr, nullptr) == SQLITE_OK);
    CHECK(sqlite3_changes(file) > 0);
    sqlite3_close(file);
}

}  // namespace

TEST_CASE("a flipped bit is told to the player whom it costs something, and keeps nobody else out") {
    TestCity before;
    Visitor ann(before, "ann"), bob(before, "bob");
    ann.Buy(2);
    const std::string player = ann.userId.str();
    struct Case {
        std::string type, id;
        const char *text, *by;
        bool isTold;
    };
    for (const Case& c : {Case{"SavedPlayer", player, "\"user\":{", "\"user\":[", true},
                          {"SavedPlayer", player, "\"user\":", "\"uses\":", true},
                          {"ZVDivision", "tower-2", "\"location\"", "\"locatinn\"", true},
                          {"SavedPlace", "tower", "\"soldRooms\"", "\"soldRoomr\"", true},
                          {"Presence", player, "\"shared\"", "\"sharee\"", false}}) {
        INFO(c.type, c.by);
        {
            TestCity damaged(before);
            Damage(damaged, c.type, c.id, c.text, c.by);
            TestCity city(damaged);
            const auto login = Visitor(city, ann).TryDeviceLogin();
            CHECK(login->IsSuccess() == !c.isTold);
            if (c.isTold) CHECK(login->status->info.str().find("city.db is damaged (" + c.type) != std::string::npos);
            Visitor neighbour(city, bob);
            neighbour.LogIn();
            CHECK(neighbour.Try(api::heartBeat)->IsSuccess());
        }
    }
}
