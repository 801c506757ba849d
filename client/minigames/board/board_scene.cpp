/*
 * Builds the board in three dimensions and keeps its view in order from frame to frame. OnCreate
 * puts up light, camera, cells, players and die and leaves handles to them in the fields;
 * MakeLabels walks over those cells, so it has to come later. OnUpdate aims the camera.
 * OnLateUpdate then reads where the players' containers and the die are, and from that shifts the
 * figures, lifts the rent labels and lays the die's shadow, without moving the containers or the
 * die.
 */
#include "client/minigames/board/board_scene.h"

#include "client/minigames/board/board_shapes.h"
#include "engine/physics/physics.h"
#include "engine/ui/screen.h"

namespace client {

using namespace engine;

namespace {

constexpr float kLens = 34, kLookDown = 56;
constexpr float kBelowMiddle = .1f;                   // of the picture: the players' cards stand above
constexpr float kHalfWidth = 7.9f, kNearEdge = 4.6f;  // of the board, and how much nearer its front is than its middle
constexpr float kPersonSize = 1.7f;
constexpr float kOverAPerson = 42;  // points by which a label rises over who stands behind it
constexpr std::uint32_t kBlueRoof = 0x3C97F5, kOrangeRoof = 0xFF8A2B;
constexpr std::uint32_t kStreets[] = {0xF9D3DC, 0xFCE7B8, 0xD9D4F7, 0xCDEBDD};  // of empty cells

struct Spot {
    Vec3 place;
    float outward;  // degrees: where the house stands, seen from the road
};

// Clockwise, from the corner at the lower left.
Spot SpotOf(int32_t index) {
    // Index 4 gives side 1 and step 1: the spot (-kRing, 0, kCellWidth / 2) on the left, turned by
    // -90 degrees, comes to (-kCellWidth / 2, 0, -kRing) on the far side. Step 0 is the corner
    // with which a side begins.
    const int32_t side = index / 3, step = index % 3;
    const Quat turn = glm::angleAxis(glm::radians(-90.f * static_cast<float>(side)), Vec3(0, 1, 0));
    const float along[] = {kRing, kCellWidth / 2, -kCellWidth / 2};
    // This angle turns a cell's own +z away from the middle of the board: -90 on the left side,
    // -180 on the far one.
    return {turn * Vec3(-kRing, 0, along[step]), -90.f - 90 * static_cast<float>(side)};
}

}  // namespace

void BoardScene::OnCreate() {
    Space& space = GetObject().Add<Space>();
    space.hasShadows = false;
    space.light.toSun = glm::normalize(Vec3(-.5f, .8f, .45f));
    space.light.sun *= .62f;                           // what lies flat would lose its colour
    GetObject().Add<Physics>().gravity = {0, -32, 0};  // a toy falls fast
    for (const ShapeRef& shape : {MakeTable(), MakeBoard()})
        GetObject().AddChild("furniture").Add<Model>(shape).castsShadow = false;
    camera = GetObject().AddChild("camera").Add<Camera>();
    camera->fieldOfView = kLens;
    camera->offset = {0, kBelowMiddle};
    camera->hasSky = false;
    camera->background = {Rgb(0xf6dfbc), 1};
    AddCells();
    player1Container = AddPlayer("player 1", kBlueRoof);
    player2Container = AddPlayer("player 2", kOrangeRoof);
    AddDie();
    middleRenderer = GetObject().AddChild("middle");
}

void BoardScene::AddCells() {
    const ShapeRef corner = MakeRoadBlock(true), street = MakeRoadBlock(false);
    const ShapeRef blue = MakeBoardHouse(kBlueRoof), orange = MakeBoardHouse(kOrangeRoof);
    for (int32_t index = 0; index < MiniDravikStateMaster::kCells; ++index) {
        const bool isCorner = index % 3 == 0;
        MiniDravikPropertyCellController& cell = AddCell(index, isCorner ? corner : street);
        cell.ownPropertyMat = blue;
        cell.oppositePropertyMat = orange;
        // Indexes 1 and 2 take colours 1 and 2, indexes 4 and 5 take 0 and 1, so the two streets
        // between a pair of corners differ.
        cell.AssignBlockMaterial(isCorner ? Vec3(1) : Rgb(kStreets[index % std::size(kStreets)]));
        (isCorner ? corners : gridCells).emplace_back(cell);
    }
}

MiniDravikPropertyCellController& BoardScene::AddCell(int32_t index, const ShapeRef& road) {
    const Spot spot = SpotOf(index);
    Object& object = GetObject().AddChild("cell " + std::to_string(index + 1));
    object.position = spot.place;
    object.rotation = glm::angleAxis(glm::radians(spot.outward), Vec3(0, 1, 0));
    auto& cell = object.Add<MiniDravikPropertyCellController>();
    // Steps count from 1, while index counts from 0.
    cell.stepIndex = index + 1;
    cell.roadBlock = object.AddChild("road").Add<Model>(road);
    cell.roadBlock->castsShadow = false;
    cell.entranceModelAnchor = object.AddChild("entrance");
    // The middle of a strip 1.75 deep that begins at the outer edge of the road.
    cell.entranceModelAnchor->position = {0, .16f, (kRoadWidth + 1.75f) / 2};
    // Half a turn makes the entrance's +z look back at the road; +z is the side on which
    // MakeBoardHouse has its door.
    cell.entranceModelAnchor->rotation = glm::angleAxis(glm::pi<float>(), Vec3(0, 1, 0));
    if (index % 3 == 0) return cell;
    const auto put = [&](const char* name, const ShapeRef& shape) {
        Object& thing = object.AddChild(name);
        // Only the place is taken from the entrance, not its half turn.
        thing.position = cell.entranceModelAnchor->position;
        thing.Add<Model>(shape).castsShadow = false;
        return Handle(thing);
    };
    cell.spriteRenderer = put("plot", MakePlot());
    cell.grove = put("grove", MakeGrove());
    return cell;
}

Object& BoardScene::AddPlayer(const char* name, std::uint32_t colour) {
    Object& container = GetObject().AddChild(name);
    auto& brain = container.Add<CharacterBrain>();
    // The flag is set before Init, and selectedCharacter is used only after it.
    brain.isMiniDravikGame = true;
    brain.Init();
    // Only the figure grows; the seat and the collider hang on the container and keep their size.
    brain.selectedCharacter->scale = Vec3(kPersonSize);
    Object& seat = container.AddChild("seat");
    seat.Add<Model>(MakeSeat(colour)).castsShadow = false;
    // The ball belongs to the container, so it stays where it is when MakeRoomForBoth shifts the
    // container's children.
    container.Add<Collider>(Collider::Ball{.5f, {0, .6f, 0}});
    return container;
}

void BoardScene::AddDie() {
    constexpr float kWall = 2.9f, kHigh = 8;
    const auto fix = [this](Box box) { GetObject().AddChild("wall").Add<Collider>(box, Collider::kFixed); };
    // The floor's top is at kLawnHeight, the level from which DrawDieShadow measures.
    fix({{-kWall, kLawnHeight - 2, -kWall}, {kWall, kLawnHeight, kWall}});
    for (const float side : {-1.f, 1.f}) {
        // The lower edge has to come first on either side: -3.9 to -2.9 on one, 2.9 to 3.9 on the
        // other. So the walls lie wholly outside the room left to the die.
        const float low = std::min(side * kWall, side * (kWall + 1)), high = low + 1;
        fix({{low, 0, -kWall}, {high, kHigh, kWall}});
        fix({{-kWall, 0, low}, {kWall, kHigh, high}});
    }
    Object& object = GetObject().AddChild("die");
    object.position = {-.5f, 4.4f, .3f};
    object.Add<Model>(MakeDie()).shading = Shading::kGlossy;
    dice = object.Add<MiniDravikDiceController>();
    // A child of the scene and not of the die, or it would tumble along with it.
    dieShadow_ = GetObject().AddChild("die's shadow");
    dieShadow_->Add<Model>(MakeDieShadow()).castsShadow = false;
}

void BoardScene::MakeLabels(Object& layer) {
    // The list copies handles, not cells, so what is set below reaches the scene's own cells.
    for (const auto& cells : {gridCells, corners})
        for (const auto& cell : cells) {
            Object& label = *App::Current().templates.Create("BoardRent", layer);
            cell->rentalLabelG0 = label;
            cell->rentalText = label.FindByName("rentalText")->Find<Label>();
            cell->RentalBGRenderer = label.FindByName("RentalBGRenderer")->Find<Image>();
        }
}

// As near as the picture's width allows, and never quite still.
void BoardScene::OnUpdate(const Frame& frame) {
    const Vec2 size = App::Current().screen.Size();
    // A picture half as wide as it is high gives .153 and a distance of about 56. From .62 upward
    // the distance stays at about 46, so a wider screen brings the camera no nearer.
    const float half = std::tan(glm::radians(kLens / 2)) * std::min(size.x / size.y, .62f);
    const auto now = static_cast<float>(frame.now);
    camera->Orbit({0, 0, 0}, 1.2f * std::sin(now * .31f), kLookDown + .5f * std::sin(now * .23f),
                  kHalfWidth / half + kNearEdge);
}

// When everybody has gone where they wanted to.
void BoardScene::OnLateUpdate(const Frame&) {
    MakeRoomForBoth();
    RaiseLabels();
    DrawDieShadow();
}

// On one cell they stand side by side along the road, and one who passes is let through.
void BoardScene::MakeRoomForBoth() {
    constexpr float kNear = .8f, kFar = 2.2f, kAside = .8f;
    const Vec3 one = player1Container->position, other = player2Container->position, middle = (one + other) / 2.f;
    // The far edge is given first, so the share rises as the two come closer: 0 from 2.2 on, .5 at
    // 1.5 and 1 within .8. It is measured between the containers, which are not shifted here, so
    // the shift doesn't feed back into the distance.
    const float share = glm::smoothstep(kFar, kNear, glm::distance(glm::vec2(one.x, one.z), {other.x, other.z}));
    const Vec3 along = std::abs(middle.x) > std::abs(middle.z) ? Vec3(0, 0, 1) : Vec3(1, 0, 0);
    for (const auto& [container, side] : {std::pair(player1Container, -1.f), std::pair(player2Container, 1.f)})
        for (const auto& part : container->Children())
            part->position = glm::inverse(container->rotation) * along * (side * share * kAside);
}

// The rent of a house in the front row would hide who stands behind the house.
void BoardScene::RaiseLabels() {
    for (const auto& cell : gridCells) {
        const Vec3 place = cell->GetObject().position;
        float nearest = 100;
        for (const auto& player : {player1Container, player2Container})
            nearest =
                std::min(nearest, glm::distance(glm::vec2(place.x, place.z), {player->position.x, player->position.z}));
        // Only in the near row does the entrance lie further towards +z than its cell; labels of
        // the other rows get no lift.
        const bool isInFront = WorldPosition(*cell->entranceModelAnchor).z > place.z + 1;
        // At 1.8 from the nearer player the lift is half of the full one, 21 points.
        cell->labelLift = isInFront ? kOverAPerson * glm::smoothstep(2.4f, 1.2f, nearest) : 0;
    }
}

// Smaller the higher it flies.
void BoardScene::DrawDieShadow() {
    const Vec3 die = dice->GetObject().position;
    // A die lying flat on the lawn gives 0 and a shadow of full size; 2 higher, the scale is 1 /
    // 1.7, about .59. The lower limit keeps a die that dips into the lawn from making the shadow
    // larger.
    const float height = std::max(die.y - kLawnHeight - kDieSize / 2, 0.f);
    dieShadow_->position = {die.x, kLawnHeight, die.z};
    dieShadow_->scale = Vec3(1 / (1 + height * .35f));
}

}  // namespace client
