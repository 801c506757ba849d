#include "client/frame/menu_panel.h"
#include "client/map/map_layer.h"
#include "client/map/markers/marker_layer.h"
#include "client/map/markers/special_symbols.h"
#include "client/map/places/building_visual_helper.h"
#include "client/testing/fake_tutorial.h"
#include "client/testing/map_stage.h"

using namespace client;
using namespace engine;
using game::PlayableType;

namespace {

struct MarkerStage : MapStage {
    base::Ref<game::ZVPlayableLocation> Location(const std::string& id, Vec3 metres,
                                                 base::List<PlayableType> types) const {
        const auto location = std::make_shared<game::ZVPlayableLocation>();
        const LatLng at = FromStart(metres);
        location->googlePlaceId = id;
        location->centerPoint = std::make_shared<game::ZVLocation>(at.latitude, at.longitude);
        location->types = types;
        return location;
    }
    static bool IsShown(const FloatingSignController& symbol) {
        return symbol.isWanted && symbol.GetObject().alpha > 0;
    }

    MarkerLayer& layer = *MarkerLayer::instance;
};

}  // namespace

TEST_CASE_FIXTURE(MarkerStage, "a symbol follows its thing, hides with it or at its word, and goes with it") {
    Object& giver = world.Root().AddChild("giver");
    giver.position = Scene().player->position + Vec3(0, 0, -20);
    FloatingSignController& symbol = layer.AddSymbol(MapObjectSpecialSymbolManager::giveMissionSymbol, giver, 10);
    Wait(1);
    CHECK(IsShown(symbol));
    const float before = symbol.GetObject().position.x;
    giver.position.x += 10;
    Wait(.2);
    CHECK(symbol.GetObject().position.x > before + 10);

    symbol.setLayerByParent = MapLayer::Hidden;
    Wait(1);
    CHECK_FALSE(IsShown(symbol));
    symbol.setLayerByParent = 0;
    FakeTutorial& tutorial = world.Root().AddChild("tutorial").Add<FakeTutorial>(game::TutorialPhase::BuyBuilding);
    Wait(1);
    CHECK_FALSE(IsShown(symbol));
    symbol.IsNeedInCurrentTutorial = true;
    Wait(1);
    CHECK(IsShown(symbol));
    tutorial.GetObject().Destroy();

    const Handle<Object> carrier = symbol.GetObject();
    giver.Destroy();
    Wait(.1);
    CHECK_FALSE(carrier);
}

TEST_CASE_FIXTURE(MarkerStage, "a place has one marker, the cash point's first, and none once the map has moved") {
    const auto both = Location("both", {0, 0, -30}, {PlayableType::SHOPPING, PlayableType::ATM});
    layer.GeneratePlayableLocation({both, both, Location("park", {10, 0, -30}, {})});
    REQUIRE(layer.allPlayables.size() == 1);
    Wait(1);
    CHECK(IsShown(layer.allPlayables[0]->Floating()));
    CHECK(layer.allPlayables[0]->GetObject().FindInTree<Image>().front()->GetPicture() == "🏦");
    CHECK(layer.allPlayables[0]->CanClick());
    both->centerPoint->lat += .003;
    CHECK_FALSE(layer.allPlayables[0]->CanClick());
    Controller().MapRelocated.Raise();
    CHECK(layer.allPlayables.empty());
}

TEST_CASE_FIXTURE(MarkerStage, "the theme has what each kind of marker asks for") {
    const Theme& theme = App::Current().theme;
    for (const MarkerKind& kind : MarkerKinds()) {
        const Look* badge = nullptr;
        const ButtonKind* button = nullptr;
        CHECK_MESSAGE(theme.Find(kind.badge, badge), kind.badge);
        if (kind.HasDoor()) CHECK_MESSAGE(theme.Find(kind.door.button, button), kind.door.button);
    }
}

TEST_CASE_FIXTURE(MarkerStage, "no marker floats over a house of another town") {
    layer.GeneratePlayableLocation(Location("shop", {0, 0, -30}, {PlayableType::SHOPPING}));
    Wait(1);
    CHECK(IsShown(layer.allPlayables[0]->Floating()));
    const Handle<Camera> own = App::Current().camera;
    Object& town = world.Root().AddChild("town");
    town.Add<Space>();
    Object& eye = town.AddChild("eye");
    eye.position = own->Eye();
    eye.rotation = WorldRotation(own->GetObject());
    App::Current().camera = eye.Add<Camera>();
    Wait(1);
    CHECK_FALSE(IsShown(layer.allPlayables[0]->Floating()));
    App::Current().camera = own;
}

TEST_CASE_FIXTURE(MarkerStage,
                  "a marker stands on a roof, also of a house that is see-through, or on the open ground") {
    const auto houses = Controller().mapController->AllRepresentativePlaceComponents();
    ZVPlaceComponent& house =
        **std::ranges::max_element(houses, {}, [](const auto* one) { return one->Bounds().high.y; });
    house.GetSolid().SetRise(1);
    const auto roof = Space::Of(house.GetObject())
                          .Cast({house.Bounds().Middle() + Vec3(0, 150, 0), {0, -1, 0}}, 200, 1u << MapLayer::Building);
    REQUIRE_FALSE(roof.empty());
    const struct {
        Vec3 place;
        bool isSeeThrough;
        float height;
    } cases[] = {{roof.front().point, false, roof.front().point.y},
                 {roof.front().point, true, roof.front().point.y},
                 {City().ToScene(kStart), false, 0}};
    for (const auto& [place, isSeeThrough, height] : cases) {
        if (isSeeThrough) house.GetObject().Find<ExtrudedBuildingVisualHelper>()->MakeTransparent();
        layer.GeneratePlayableLocation(Location("shop", place - City().ToScene(kStart), {PlayableType::SHOPPING}));
        layer.allPlayables[0]->FindGround();
        CHECK(layer.allPlayables[0]->Point().y == doctest::Approx(height));
    }
}

TEST_CASE_FIXTURE(MarkerStage, "a marker that goes while the camera flies there still opens its panel") {
    layer.GeneratePlayableLocation(Location("shop", {0, 0, -30}, {PlayableType::SHOPPING}));
    Wait(1);
    layer.allPlayables[0]->StartCameraFlyAni();
    Wait(.5);
    connection.RegionDataLoaded.Raise();  // the store does not know it
    CHECK(layer.allPlayables.empty());
    Wait(1);
    CHECK(MenuPanelController::IsMenuPanelOpen());
    MenuPanelController::GoBack();
    Wait(2);
    CHECK_FALSE(Scene().flyin->IsShown());
}
