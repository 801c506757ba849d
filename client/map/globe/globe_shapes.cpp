#include "client/map/globe/globe_shapes.h"

namespace client {

using namespace engine;

ShapeRef MakePin() {
    constexpr float kHeight = .062f, kHead = .02f;
    const Vec3 gold = Rgb(0xffc21a), dark = Rgb(0xe89a05), middle(0, kHeight - kHead, 0);
    auto pin = std::make_shared<Shape>();
    pin->AddTube({}, middle - Vec3(0, kHead * .42f, 0), .0012f, kHead * .86f, dark, 20, false);
    pin->AddBall(middle, Vec3(kHead), glm::mix(dark, gold, .6f), gold, 3);
    pin->AddBall(middle + Vec3(kHead * .6f, 0, 0), Vec3(kHead * .5f), Vec3(1), Vec3(1), 2);
    return pin;
}

ShapeRef MakeStars() {
    constexpr std::uint32_t kCount = 420;
    constexpr float kAway = 8;
    auto stars = std::make_shared<Shape>();
    for (std::uint32_t i = 0; i < kCount; ++i) {
        const float height = 2 * Chance(i * 3) - 1, turn = glm::two_pi<float>() * Chance(i * 3 + 1),
                    luck = Chance(i * 3 + 2);
        const float wide = std::sqrt(1 - height * height);
        const Vec3 colour = glm::mix(Rgb(0x5a72b8), Rgb(0xf4f8ff), luck * luck);
        stars->AddBall(Vec3(wide * std::cos(turn), height, wide * std::sin(turn)) * kAway,
                       Vec3(.012f + .026f * luck * luck * luck), colour, colour, luck > .8f ? 2 : 0);
    }
    return stars;
}

}  // namespace client
