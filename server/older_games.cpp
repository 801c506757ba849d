#include "server/older_games.h"

#include "server/store.h"

namespace server {
namespace {

// In fields, in the journal's own JSON and in the lists of what a player may build; not in names and messages.
void RenameBuildingDesign(Store& store, const std::string& before, const std::string& now) {
    const auto rename = [&](const std::string& start, const std::string& end) {
        store.Replace(start + before + end, start + now + end);
    };
    rename(R"(uildingDesignId":")", R"(")");
    rename(R"(uildingDesignId\":\")", R"(\")");
    rename(R"([")", R"(")");
    rename(R"(,")", R"(")");
}

}  // namespace

void BringUpToDate(Store& store) {
    store.Upgrade(1, [&] {
        RenameBuildingDesign(store, "studio", "apartment1");
        RenameBuildingDesign(store, "cottage", "house1");
        RenameBuildingDesign(store, "noodlestand", "cafe1");
        RenameBuildingDesign(store, "deskbywindow", "office1");
    });
    // Rooms in towers had no area.
    store.Upgrade(2, [&] { store.Replace(R"("width":0,"height")", R"("width":1,"height")"); });
}

}  // namespace server
