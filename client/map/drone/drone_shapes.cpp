#include "client/map/drone/drone_shapes.h"

#include "client/map/drops/drop_shapes.h"

namespace client::DroneShapes {

using namespace engine;

namespace {

constexpr float kArm = 2.5f;  // metres from the middle to a rotor, along x and along z

}  // namespace

const std::array<Vec3, 4>& RotorPlaces() {
    static const std::array<Vec3, 4> places{
        Vec3{-kArm, 1.05f, kArm}, {kArm, 1.05f, kArm}, {-kArm, 1.05f, -kArm}, {kArm, 1.05f, -kArm}};
    return places;
}

ShapeRef Body() {
    static const ShapeRef body = [] {
        const Vec3 shell = Rgb(0xFFFFFF), under = Rgb(0xC7D3E6), dark = Rgb(0x2C3242), blue = Rgb(0x2F8DF5);
        Shape shape;
        shape.AddBall({0, .2f, 0}, {1.45f, .95f, 1.8f}, under, shell, 2);
        shape.AddBall({0, .62f, -.15f}, {.95f, .68f, 1.15f}, blue, Rgb(0x6DB8FF), 2);
        for (const Vec3 rotor : RotorPlaces()) {
            const Vec3 root(rotor.x * .3f, .25f, rotor.z * .36f), motor = rotor - Vec3(0, .42f, 0);
            shape.AddTube(root, motor, .34f, .22f, shell * .94f, 8, false);
            shape.AddTube(motor - Vec3(0, .28f, 0), rotor, .34f, .26f, dark, 10);
        }
        shape.AddBall({0, -.25f, 1.5f}, {.52f, .5f, .42f}, dark, dark, 2);  // its eye
        shape.AddBall({0, -.22f, 1.86f}, {.26f, .26f, .14f}, Rgb(0x6FC3F7), Rgb(0xD6F0FF), 1);
        for (const float side : {-1.f, 1.f}) {  // tail lights and skids
            shape.AddBox({side * .62f, .62f, -1.42f}, {.2f, .12f, .16f}, {1, 1}, Rgb(0xFF4A42), true);
            for (const float end : {-.7f, .7f})
                shape.AddTube({side * .75f, -.3f, end}, {side * 1.1f, -1.15f, end}, .09f, .09f, dark, 6);
            shape.AddTube({side * 1.1f, -1.15f, -1.25f}, {side * 1.1f, -1.15f, 1.25f}, .11f, .11f, dark, 6);
        }
        return DropShapes::Shaded(std::move(shape), .2f);
    }();
    return body;
}

ShapeRef Rotor() {
    static const ShapeRef rotor = [] {
        const Vec3 blur = Rgb(0x9BD6FA), blade = Rgb(0xE8F6FF);
        auto shape = std::make_shared<Shape>();
        shape->AddTube({0, 0, 0}, {0, .07f, 0}, 1.55f, 1.55f, blur, 20);
        shape->AddBox({0, .1f, 0}, {1.5f, .03f, .2f}, {1, 1}, blade);
        shape->AddBall({0, .12f, 0}, {.24f, .16f, .24f}, Rgb(0x2C3242), Rgb(0x2C3242), 1);
        shape->AddBox({0, .28f, 0}, {.13f, .05f, .13f}, {.8f, .8f}, Rgb(0xC9F4FF), true);
        return shape;
    }();
    return rotor;
}

ShapeRef LandingRing(float radius) {
    constexpr int kDashes = 22;
    auto shape = std::make_shared<Shape>();
    for (int i = 0; i < kDashes; ++i) {
        const auto at = [&](float share) {
            const float angle = glm::two_pi<float>() * (static_cast<float>(i) + share) / kDashes;
            return Vec3(std::sin(angle), 0, std::cos(angle)) * radius;
        };
        shape->AddTube(at(0), at(.62f), .42f, .42f, Vec3(1), 6);
    }
    shape->AddBall({}, {.9f, .4f, .9f}, Vec3(1), Vec3(1), 1);
    return shape;
}

}  // namespace client::DroneShapes
