#include "client/map/trees/road_tree_controller.h"

#include <random>

#include "base/repeatable_run.h"
#include "client/frame/alerts/standard_alerts.h"
#include "client/frame/audio/sound_manager.h"
#include "client/frame/feature_manager.h"
#include "client/frame/rules.h"
#include "client/map/city/map_controller.h"
#include "client/map/drops/droppings.h"
#include "client/map/guide/main_scene_guide_manager.h"
#include "client/map/hud/main_scene_ui_controller.h"
#include "client/map/main_scene_controller.h"
#include "client/map/map_layer.h"
#include "client/map/places/building_event_handler.h"
#include "client/map/player/player_manager.h"
#include "client/map/spirits/spirit_brain.h"
#include "client/map/trees/tree_shapes.h"
#include "client/net/api_controller.h"
#include "client/net/current.h"
#include "design/designs.h"
#include "engine/physics/physics.h"

namespace client {

using namespace engine;

namespace {

constexpr Box kTrunkAndCrown{{-1.6f, 0, -1.6f}, {1.6f, 7, 1.6f}};
constexpr float kMass = 5;           // kilograms: a toy tree, which the push throws over
constexpr float kRoots = 20;         // metres: from so deep it grows back
constexpr int kDropRange = 20;       // metres from the trunk
constexpr float kRocking = 5;        // degrees
constexpr double kRock = .3;         // seconds for the first one to both sides and back
constexpr int kRocks = 4;            // each shorter and weaker than the one before
constexpr double kSpiritFlight = 1;  // seconds

int Whole(int low, int limit) {  // below the limit
    static std::minstd_rand random(base::FreshSeed());
    return std::uniform_int_distribution(low, limit - 1)(random);
}

Vec3 WholePush(Vec3 low, Vec3 limit) {
    const auto along = [&](int axis) {
        return static_cast<float>(Whole(static_cast<int>(low[axis]), static_cast<int>(limit[axis])));
    };
    return {along(0), along(1), along(2)};
}

// How far it leans after so many seconds: to one side, to the other, and back, again and again. 0 at the end.
float Lean(double seconds) {
    for (int rock = 1; rock <= kRocks; ++rock) {
        const double share = seconds * rock / kRock;
        if (share < 1)
            return static_cast<float>((share < .25 ? share : share < .75 ? .5 - share : share - 1) * 4 / rock);
        seconds -= kRock / rock;
    }
    return 0;
}

double ShakeSeconds() {
    double sum = 0;
    for (int rock = 1; rock <= kRocks; ++rock) sum += kRock / rock;
    return sum;
}

}  // namespace

void RoadTreeController::OnCreate() {
    const auto& trees = FruitTrees();
    const FruitTree& tree = trees[static_cast<std::size_t>(Whole(0, static_cast<int>(trees.size())))];
    treeModel = GetObject().AddChild("treeModel");
    treeModel->rotation = glm::angleAxis(glm::radians(static_cast<float>(Whole(0, 360))), Vec3(0, 1, 0));
    Model& model = treeModel->Add<Model>(tree.levels.front().shape);
    model.levels = tree.levels;
    model.isTappable = model.givesWay = true;
    model.castsShadow = false;  // while it stands, its square has the shadow
    fruit_ = treeModel->AddChild("fruit");
    Model& fruit = fruit_->Add<Model>(nullptr);
    fruit.levels = tree.fruit;
    fruit.givesWay = true;
    fruit.castsShadow = false;
}

bool RoadTreeController::InTouchDistance() const {
    if (IsRoaming()) return false;  // the hidden figure stands there, but the player is far away
    return glm::distance(WorldPosition(*PlayerManager::Instance()->characterContainer), WorldPosition(GetObject())) <
           Configuration::TouchDistance;
}

void RoadTreeController::OnClick(const Pointer& pointer) {
    if (IsTap(pointer)) TreeOnClicked();
}

// ---- Tapped

void RoadTreeController::TreeOnClicked() {
    TellGuides();
    if (!InTouchDistance() || shaking) return;
    Run(Shake());
    SoundManager::PlayTapTreeSound();
    if (isDead || --hp > 0) return;
    isDead = true;
    fruit_->SetActive(false);
    LetDrop();
}

void RoadTreeController::LetDrop() {
    const Vec3 stand = WorldPosition(*treeModel);
    const auto away = [] { return static_cast<float>(Whole(-kDropRange, kDropRange)); };
    const LatLng spot =
        MainSceneController::instance->mapController->mapService->ToLatLng(stand + Vec3(away(), 0, away()));
    APIController::Instance()->TreeDropping(std::make_shared<game::ZVLocation>(spot.latitude, spot.longitude),
                                            [stand](const auto& dropping) {
                                                if (dropping)
                                                    Droppings::instance->GenerateDroppingItemOnMap(dropping, false);
                                                else if (const auto hud = MainSceneUIController::instance)
                                                    hud->SendFloatingText("EMPTY", stand, false);
                                            });
}

Routine RoadTreeController::Shake() {
    shaking = true;
    const auto side = [] { return glm::radians(Whole(0, 2) ? kRocking : -kRocking); };
    const Vec3 most(side(), side(), side());
    const Quat upright = treeModel->rotation;
    const double begin = GetWorld().GetFrame().now;
    for (double age = 0; age < ShakeSeconds(); age = GetWorld().GetFrame().now - begin) {
        treeModel->rotation = Quat(most * Lean(age)) * upright;
        co_await NextFrame();
    }
    treeModel->rotation = upright;
    shaking = false;
}

// ---- Felled

// Nobody knows which spirit lives in it, so the player must have a place for each.
bool RoadTreeController::IsSpared() {
    const auto spirits =
        Rules().GetDesigns().spirits.FindAll([](const auto& s) { return s.HasDesignTag("forcuttree"); });
    return std::ranges::any_of(
        spirits, [](const auto& s) { return AlertController::ShowNoPlaceForSpiritAlert(s->spiritDesignId); });
}

bool RoadTreeController::Chopped() {
    if (isDead) return true;
    if (IsSpared()) return false;
    originalPosition = GetObject().position;
    isDead = true;
    stump_ = GetObject().Parent()->AddChild("stump");
    stump_->position = originalPosition;
    stump_->Add<Model>(Stump(), 340.f).castsShadow = false;
    treeModel->Find<Model>()->castsShadow = true;
    GetObject().Add<Collider>(kTrunkAndCrown);
    auto& body = GetObject().Add<RigidBody>(kMass);
    body.AddForce(WholePush({300, 1000, 300}, {1000, 3000, 1000}));
    body.AddTorque(WholePush(Vec3(300), Vec3(1000)));
    APIController::Instance()->PlayerCutTreeResult([this](const auto& spirit) { ShowSpirit(*spirit); });
    Run(RespawnLater());
    return true;
}

// It flies to the player, and comes to stay once the server has heard of it.
void RoadTreeController::ShowSpirit(const game::ZVSpiritDesign& design) {
    const auto model = design.ZvModelAssetDesign(Rules());
    if (!model) return;
    const auto record = std::make_shared<game::ZVSpiritOnUser>();
    record->spiritId = record->spiritDesignId = design.spiritDesignId;
    const auto show = [this, record](const Asset&) {
        Object& spirit = Droppings::instance->droppingItemCollection->AddChild("spirit of a tree");
        spirit.layer = MapLayer::Sign;
        spirit.Add<SpiritBrain>().UpdateSpirit(record);
        const Handle<Object> ground = GetObject().Parent();  // which follows the map's origin
        const auto fly = [&spirit, ground, stand = GetObject().position](float share) {
            if (ground)
                spirit.position =
                    glm::mix(WorldPosition(*ground) + stand, PlayerManager::Instance()->CurrentPlayerPosition(), share);
        };
        GetWorld().tweens.AnimateValue(spirit, 0, 1, kSpiritFlight, fly, {.done = [&spirit] { spirit.Destroy(); }});
    };
    AssetBundlerLoader::Instance()->LoadAsset(model, WhenLoaded(GetObject(), show));
}

Routine RoadTreeController::RespawnLater() {
    co_await Seconds(Whole(45, 70));
    Object& object = GetObject();
    object.Find<RigidBody>()->Destroy();
    object.Find<Collider>()->Destroy();
    treeModel->Find<Model>()->castsShadow = false;
    stump_->Destroy();
    object.rotation = Quat(1, 0, 0, 0);
    object.position = originalPosition - Vec3(0, kRoots, 0);
    GetWorld().tweens.Animate(object, kPosition, originalPosition, 1);
    co_await Seconds(1);
    isDead = false;
}

}  // namespace client
