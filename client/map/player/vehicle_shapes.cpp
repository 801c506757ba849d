#include "client/map/player/vehicle_shapes.h"

#include "client/figure/poses.h"
#include "engine/scene3d/props.h"

namespace client {

using namespace engine;

namespace {

const Vec3 kRubber = Rgb(0x30343F), kSteel = Rgb(0xD5DAE2), kLeather = Rgb(0x7A4A2E);

void AddWheel(Shape& shape, Vec3 hub, float radius, float tyre) {
    constexpr int kPieces = 18;
    const auto rim = [&](float piece) {
        const float angle = piece * glm::two_pi<float>() / kPieces;
        return hub + Vec3(0, std::sin(angle), std::cos(angle)) * (radius - tyre);
    };
    for (float i = 0; i < kPieces; ++i) shape.AddTube(rim(i - .08f), rim(i + 1.08f), tyre, tyre, kRubber, 6, false);
    for (float i = 0; i < kPieces; i += 2) shape.AddTube(hub, rim(i), tyre / 5, tyre / 5, kSteel, 3, false);
}

void AddHandlebar(Shape& shape, Vec3 foot, Vec3 grip) {
    const Vec3 middle = grip * Vec3(0, 1, 1) + Vec3(0, 0, .04f);
    shape.AddTube(foot, middle, .018f, .018f, kSteel, 6);
    for (const float side : {-1.f, 1.f}) shape.AddTube(middle, grip * Vec3(side * 1.2f, 1, 1), .016f, .02f, kRubber, 6);
}

ShapeRef MakeBicycle() {
    using namespace models;
    auto shape = std::make_shared<Shape>();
    const Vec3 back(0, .25f, -.4f), front(0, .25f, .52f), head(0, .62f, .4f), seat = kSaddle - Vec3(0, .07f, 0);
    for (const auto& [from, to] : {std::pair{back, kCrank},
                                   {back, seat},
                                   {kCrank, seat},
                                   {kCrank, head},
                                   {glm::mix(kCrank, seat, .6f), head},
                                   {front, head}})
        shape->AddTube(from, to, .022f, .022f, Rgb(0xF0553F), 7);
    for (const Vec3 hub : {back, front}) AddWheel(*shape, hub, .25f, .028f);
    shape->AddBall(kSaddle - Vec3(0, .035f, 0), {.085f, .04f, .12f}, kLeather, kLeather, 1);
    shape->AddBall(kCrank, {.03f, .07f, .07f}, kSteel, kSteel, 1);
    AddHandlebar(*shape, head, kGrip);
    return shape;
}

ShapeRef MakeScooter() {
    auto shape = std::make_shared<Shape>();
    const Vec3 paint = Rgb(0x4FC9B0);
    for (const float z : {-.38f, .5f}) AddWheel(*shape, {0, .16f, z}, .16f, .055f);
    shape->AddBall({0, .34f, -.3f}, {.19f, .19f, .34f}, paint * .85f, paint, 2);
    shape->AddBall({0, .53f, -.24f}, {.13f, .06f, .27f}, kLeather, kLeather, 1);
    shape->AddBox({0, .17f, .12f}, {.15f, .025f, .24f}, {1, 1}, paint * .85f);
    shape->AddBall({0, .44f, .37f}, {.18f, .3f, .07f}, paint * .85f, paint, 2);
    shape->AddBall({0, .28f, .5f}, {.08f, .08f, .18f}, paint, paint, 1);
    shape->AddBall({0, .8f, .38f}, Vec3(.06f), kSteel, Vec3(1, .97f, .8f), 1);
    AddHandlebar(*shape, {0, .6f, .37f}, models::kGrip);
    return shape;
}

ShapeRef MakeToyCar(Vec3 paint, CarKind kind) {
    constexpr float kScale = .52f;
    auto shape = std::make_shared<Shape>(*MakeCar(paint, kind));
    for (Shape::Vertex& vertex : shape->vertices) vertex.position *= kScale;
    shape->box = {shape->box.low * kScale, shape->box.high * kScale};
    return shape;
}

}  // namespace

ShapeRef VehicleShape(std::string_view description) {
    if (description == "bicycle") return MakeBicycle();
    if (description == "scooter") return MakeScooter();
    return description == "truck" ? MakeToyCar(Rgb(0xFFC21A), CarKind::kVan)
                                  : MakeToyCar(Rgb(0xE8553F), CarKind::kHatchback);
}

}  // namespace client
