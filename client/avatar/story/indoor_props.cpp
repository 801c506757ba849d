#include "client/avatar/story/carpentry.h"
#include "client/avatar/story/story_props.h"
#include "client/figure/poses.h"

using namespace engine;

namespace models {

namespace {

constexpr std::uint32_t kWhite = 0xFFFFFF, kWood = 0xB9794B, kDarkWood = 0x8A5A3C, kGold = 0xFFC21A,
                        kLeather = 0xB8433F;
constexpr std::uint32_t kToys[] = {0xFF8FB1, 0x7FC8E8, 0xFFD84D, 0x8FD99B, 0xB9A2F5, 0xFF9F6B};

// A floor of boards and the wall behind it, both larger than any screen.
void AddRoom(Prop& prop, float wallZ, std::uint32_t wall, std::uint32_t stripe, std::uint32_t panel) {
    for (int i = -26; i <= 26; ++i) {
        prop.Block({i * .36f, -.11f, wallZ + 5}, {.36f, .1f, 10}, i % 2 ? 0xF2D3A7 : 0xECC998);
        prop.Block({i * .36f, .7f, wallZ - .05f}, {.36f, 7, .1f}, i % 2 ? wall : stripe);
        if (i % 2) prop.Block({i * .36f, .2f, wallZ}, {.54f, .4f, .05f}, panel);
    }
    prop.Block({0, -.01f, wallZ - .04f}, {19, .75f, .1f}, panel);
    for (const float y : {0.f, .7f}) prop.Block({0, y - .01f, wallZ}, {19, .09f, .08f}, kWhite);
}

void AddCot(Prop& prop, Vec3 foot, std::uint32_t blanket) {
    prop.Block(foot + Vec3(0, .2f, 0), {.86f, .14f, .48f}, blanket);
    prop.Ball(foot + Vec3(-.26f, .37f, 0), {.13f, .06f, .18f}, kWhite);
    for (const float z : {-.26f, .26f}) {
        for (int bar = -4; bar <= 4; ++bar) {
            const bool isPost = std::abs(bar) == 4;
            const Vec3 at = foot + Vec3(bar * .112f, 0, z);
            prop.Rod(at + Vec3(0, isPost ? 0 : .18f, 0), at + Vec3(0, isPost ? .7f : .62f, 0), isPost ? .026f : .012f,
                     kWhite, 10);
            if (isPost) prop.Ball(at + Vec3(0, .72f, 0), Vec3(.045f), blanket);
        }
        for (const float y : {.18f, .62f})
            prop.Rod(foot + Vec3(-.45f, y, z), foot + Vec3(.45f, y, z), .02f, kWhite, 10);
    }
}

void AddBalloon(Prop& prop, Vec3 tied, Vec3 middle, std::uint32_t colour) {
    prop.Rod(tied, middle, .004f, kWhite, 5);
    prop.AddBall(middle, {.15f, .18f, .15f}, Rgb(colour) * .9f, Rgb(colour), 3);
}

void AddBookcase(Prop& prop, Vec3 foot) {
    constexpr std::uint32_t kBindings[] = {0xB8433F, 0x3F6FB5, 0x3E9B76, 0xE8B04A, 0x7B5AA6};
    constexpr float kWidth = 1, kShelf = .42f;
    prop.Block(foot - Vec3(0, 0, .14f), {kWidth, 5 * kShelf, .04f}, 0x6E452D);
    for (const float side : {-.5f, .5f})
        prop.Block(foot + Vec3(side * kWidth, 0, 0), {.06f, 5 * kShelf + .06f, .34f}, kDarkWood);
    for (std::uint32_t shelf = 0; shelf <= 5; ++shelf) {
        prop.Block(foot + Vec3(0, shelf * kShelf, 0), {kWidth, .05f, .32f}, kDarkWood);
        for (std::uint32_t book = 0; book < 9 && shelf < 5; ++book) {
            const float chance = Chance(shelf * 31 + book);
            const Vec3 at = foot + Vec3(-.4f + book * .1f, shelf * kShelf + .05f, 0);
            if (chance > .9f) continue;
            prop.Block(at, {.088f, .24f + chance * .1f, .24f}, kBindings[static_cast<int>(chance * 97) % 5]);
            prop.Block(at + Vec3(0, .17f, 0), {.07f, .018f, .25f}, 0xFFE9A8);
        }
    }
}

void AddDesk(Prop& prop, Vec3 foot) {
    constexpr float kTop = .56f;
    for (const float side : {-.42f, .42f}) {
        prop.Block(foot + Vec3(side, 0, 0), {.36f, kTop - .06f, .56f}, kWood);
        for (const float y : {.06f, .28f}) {
            prop.Block(foot + Vec3(side, y, .01f), {.28f, .17f, .57f}, 0xCB8E5E);
            prop.Ball(foot + Vec3(side, y + .085f, .305f), Vec3(.022f), kGold);
        }
    }
    prop.Block(foot + Vec3(0, kTop - .06f, 0), {1.32f, .06f, .66f}, kDarkWood);
    const Vec3 top = foot + Vec3(0, kTop, 0), phone = top + Vec3(-.42f, 0, .1f);
    prop.Block(phone, {.22f, .09f, .2f}, 0xEB4B4B, {.7f, .6f});
    prop.Rod(phone + Vec3(-.1f, .13f, 0), phone + Vec3(.1f, .13f, 0), .022f, 0xEB4B4B);
    for (const float x : {-.11f, .11f}) prop.Ball(phone + Vec3(x, .115f, 0), {.045f, .04f, .045f}, 0xEB4B4B);
    prop.Rod(phone + Vec3(0, .045f, .06f), phone + Vec3(0, .055f, .095f), .035f, kWhite);
    // The inheritance.
    for (const Vec3 at :
         {Vec3(-.05f, 0, .15f), Vec3(.19f, 0, .15f), Vec3(.43f, 0, .15f), Vec3(.07f, 1, .15f), Vec3(.31f, 1, .15f)}) {
        prop.Block(top + at * Vec3(1, .065f, 1), {.22f, .06f, .13f}, 0x5FC48A);
        prop.Block(top + at * Vec3(1, .065f, 1), {.05f, .063f, .135f}, 0xFFF6E0);
    }
}

}  // namespace

ShapeRef MakeNursery() {
    constexpr float kWall = -1.7f;
    Prop prop;
    AddRoom(prop, kWall, 0xFFF3D6, 0xFFEBC2, 0xBFE8D9);
    prop.Disc({0, -.02f, .1f}, 1.08f, .014f, 0xFFFFFF);
    prop.Disc({0, -.02f, .1f}, 1, .016f, 0xCDBDF7);
    prop.Disc({0, -.02f, .1f}, .8f, .018f, 0xE4DBFC);
    prop.Window({0, 1, kWall}, {.8f, .85f}, 0xA9DCFA);
    for (const float side : {-1.f, 1.f}) {
        const std::uint32_t colour = side < 0 ? 0x8CCBFF : 0xFFA9C4;
        AddCot(prop, {side * .78f, 0, kWall + .42f}, colour);
        const Vec3 post(side * 1.22f, .7f, kWall + .68f);
        AddBalloon(prop, post, {side * .98f, 1.42f, kWall + .6f}, colour);
        AddBalloon(prop, post, {side * .74f, 1.2f, kWall + .75f}, side < 0 ? 0xFFD84D : 0x8FD99B);
        for (int fold = 0; fold < 3; ++fold)
            prop.Rod({side * (.45f + fold * .07f), .85f, kWall + .1f},
                     {side * (.45f + fold * .07f), 1.98f, kWall + .1f}, .045f, 0xFFD0B5);
    }
    prop.Rod({-.7f, 1.98f, kWall + .1f}, {.7f, 1.98f, kWall + .1f}, .025f, kWood);
    int toy = 0;
    for (const Vec3 at : {Vec3(-.1f, 0, .85f), Vec3(.06f, 0, .88f), Vec3(-.02f, .12f, .86f), Vec3(.62f, 0, .78f)}) {
        Prop block;
        block.Block({}, Vec3(.12f), kToys[toy]);
        prop.Put(block, at, 1, 25.f * toy++ - 20);
    }
    prop.AddBall({-.64f, .09f, .74f}, Vec3(.09f), Rgb(0xFF7A6E), Rgb(0xFFB36B), 3);
    return prop.Done();
}

ShapeRef MakeOffice() {
    constexpr float kWall = -1.3f;
    Prop prop;
    AddRoom(prop, kWall, 0xBFDCCB, 0xB4D4C1, 0xC99468);
    prop.Block({0, -.02f, .4f}, {2.7f, .014f, 2.3f}, 0xE8B04A);
    prop.Block({0, -.02f, .4f}, {2.5f, .017f, 2.1f}, 0x5B7FB8);
    AddBookcase(prop, {-1.1f, 0, kWall + .2f});
    AddDesk(prop, {.72f, 0, .05f});
    const Vec3 pot(1.5f, 0, kWall + .35f);
    prop.AddTube(pot, pot + Vec3(0, .5f, 0), .15f, .22f, Rgb(0xFFF1DA), 20);
    for (int leaf = 0; leaf < 7; ++leaf)
        prop.Ball(pot + Vec3(std::cos(leaf * 2.4f) * .17f, .7f + leaf * .08f, std::sin(leaf * 2.4f) * .14f),
                  {.13f, .2f, .13f}, leaf % 2 ? 0x62B257 : 0x7CC768);
    return prop.Done();
}

ShapeRef MakeOfficeChair() {
    Prop prop;
    for (int leg = 0; leg < 5; ++leg) {
        const Vec3 end(std::sin(leg * 1.257f + .63f) * .3f, .04f, std::cos(leg * 1.257f + .63f) * .3f - .08f);
        prop.Rod({0, .09f, -.08f}, end, .022f, 0x3B4863, 8);
        prop.Ball(end, Vec3(.04f), 0x2C3448);
    }
    prop.Rod({0, .08f, -.08f}, {0, kSeatHeight - .06f, -.08f}, .035f, 0xC9D2E0);
    prop.AddBall({0, kSeatHeight - .06f, -.05f}, {.34f, .075f, .3f}, Rgb(kLeather) * .8f, Rgb(kLeather), 3);
    for (int rib = -2; rib <= 2; ++rib) {
        const float height = .48f - .03f * rib * rib;
        prop.AddBall({rib * .135f, kSeatHeight + height - .06f, -.4f + .018f * rib * rib}, {.1f, height, .075f},
                     Rgb(kLeather) * .8f, Rgb(kLeather) * 1.1f, 3);
    }
    for (const float side : {-.37f, .37f}) {
        prop.Ball({side, kSeatHeight + .17f, -.1f}, {.05f, .04f, .24f}, kLeather);
        prop.Rod({side * .85f, kSeatHeight - .06f, 0}, {side, kSeatHeight + .15f, 0}, .018f, kGold, 8);
    }
    return prop.Done();
}

ShapeRef MakePhotoFrame() {
    Prop prop;
    prop.AddBox({0, 0, -.04f}, {kPhotoSide / 2 + .1f, kPhotoSide / 2 + .1f, .015f}, {1, 1}, Rgb(0xFFFDF7));
    const float edge = kPhotoSide / 2 + .09f;
    const Vec3 corners[] = {{-edge, -edge, 0}, {edge, -edge, 0}, {edge, edge, 0}, {-edge, edge, 0}};
    for (int i = 0; i < 4; ++i) {
        prop.Rod(corners[i], corners[(i + 1) % 4], .038f, 0xF2B42A);
        prop.Ball(corners[i], Vec3(.058f), 0xFFD84D);
    }
    return prop.Done();
}

// Models have no textures, but a corner for each pixel will do at this size.
ShapeRef MakePhoto(const Bitmap& picture) {
    constexpr int kSide = 160;
    const Bitmap small = picture.rgba.empty() ? picture : Shrunk(picture, kSide);
    const auto colourAt = [&](glm::vec2 at) {
        if (small.rgba.empty()) {
            const bool isPerson = glm::distance(at, {.5f, .4f}) < .2f || glm::distance(at, {.5f, 1.05f}) < .4f;
            return glm::u8vec3(Rgb(isPerson ? 0x9DB8DA : 0xC7E6FF) * 255.f);
        }
        const glm::ivec2 pixel = glm::round(at * glm::vec2(small.width - 1, small.height - 1));
        const std::uint8_t* rgba = &small.rgba[4 * (pixel.y * small.width + pixel.x)];
        return glm::u8vec3(rgba[0], rgba[1], rgba[2]);
    };
    Prop prop;
    for (int row = 0; row < kSide; ++row)
        for (int column = 0; column < kSide; ++column) {
            const glm::vec2 at = glm::vec2(column, row) / (kSide - 1.f);
            const glm::u8vec3 colour = colourAt(at);
            const Vec3 position = Vec3(at.x - .5f, .5f - at.y, 0) * kPhotoSide;
            prop.vertices.push_back({position, {0, 0, 127, 0}, {colour.r, colour.g, colour.b, 255}});
            prop.box.Add(position);
            if (row == 0 || column == 0) continue;
            for (const int back : {0, kSide, kSide + 1, 0, kSide + 1, 1})
                prop.indices.push_back(row * kSide + column - back);
        }
    return prop.Done();
}

}  // namespace models
