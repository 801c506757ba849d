#pragma once

#include "api/property/division_service.h"
#include "api/property/place_service.h"
#include "api/property/property_auction_service.h"
#include "client/app/script/sight.h"
#include "client/frame/alerts/standard_alerts.h"
#include "client/frame/open_panel.h"
#include "client/property/sample_building.h"
#include "client/property/sheet/building_menu_panel.h"
#include "client/testing/client_stage.h"
#include "client/testing/fake_server.h"
#include "client/testing/test_scene.h"

// A building in the store, a scene for its panels and a server that answers what a test tells it to.
struct PropertyStage : ClientStage {
    explicit PropertyStage(const std::string& plan) : house(plan) { TestScene::In(screen); }

    client::SampleBuilding house;
    FakeServer server;

    template <class Panel> Panel& Open(const std::string& name) {
        Panel* panel = client::OpenPanel<Panel>(name);
        REQUIRE(panel);
        return *panel;
    }
    client::BuildingMenuPanel& OpenSheet(const std::string& placeId = client::SampleBuilding::kPlaceId) {
        auto& sheet = Open<client::BuildingMenuPanel>("BuildingMenuPanel");
        sheet.UpdateBuildingProfile(placeId);
        Frames(40);
        return sheet;
    }

    // Widgets are named as in scripts.
    bool Sees(const std::string& widget) { return client::LookFor(screen, widget).object; }
    bool Reads(const std::string& text) { return Sees('"' + text + '"'); }
    void Use(const std::string& widget) {
        const client::Sighting sighting = client::LookFor(screen, widget);
        REQUIRE_MESSAGE(sighting.object, sighting.whyNot);
        Tap(sighting.point);
        Frames(40);
    }
};
