/*
 * Builds the shapes of the board, the table and the toys from simple solids. Each Make function
 * fills a Prop of its own and returns what Done makes of it, while the Add helpers only put more
 * into the Prop they are given. Table and board are laid out in the scene's coordinates; the other
 * shapes are built about their own origin, to be placed by whoever uses them. No state is kept
 * between calls, so a second call builds the shape again, and a caller who needs many should share
 * one.
 */
#include "client/minigames/board/board_shapes.h"

#include "client/avatar/story/carpentry.h"
#include "engine/scene3d/props.h"

namespace client {

using namespace engine;
using models::Prop;

namespace {

constexpr float kHalf = 7.35f, kPlotHeight = .16f;  // of the board
constexpr std::uint32_t kGrass = 0xBFDD93, kPark = 0x9BD074, kKerb = 0xF8F1E2, kWood = 0xE9C79A, kWater = 0x45B1E4;

// From this far away a few corners make a circle, and few faces a bush.
void AddPillar(Prop& prop, Vec3 foot, float radius, float height, std::uint32_t colour) {
    // Pads with corners of 1 or 1.2 and the players' seats get 28 sides; a radius of exactly .5,
    // as at the pond, still gets 12.
    prop.Rod(foot, foot + Vec3(0, height, 0), radius, colour, radius > .5f ? 28 : 12);
}
void AddBush(Prop& prop, Vec3 middle, Vec3 radius, std::uint32_t colour) {
    prop.AddBall(middle, radius, Rgb(colour) * .88f, Rgb(colour), 1);
}

// A block with round corners, seen from above.
void AddPad(Prop& prop, Vec3 foot, Vec3 size, float radius, std::uint32_t colour) {
    // Two crossing blocks, each short by the radius at both ends of one axis, leave four square
    // gaps that the pillars fill. The pond, 1.5 by 1.1 with radius .5, has blocks of .5 by 1.1 and
    // 1.5 by .1, and pillars at x = ±.25 and z = ±.05. The radius must not be more than half the
    // shorter side.
    prop.Block(foot, size - Vec3(2 * radius, 0, 0), colour);
    prop.Block(foot, size - Vec3(0, 0, 2 * radius), colour);
    for (const float x : {-1.f, 1.f})
        for (const float z : {-1.f, 1.f})
            AddPillar(prop, foot + Vec3(x * (size.x / 2 - radius), 0, z * (size.z / 2 - radius)), radius, size.y,
                      colour);
}

void AddCorners(Prop& prop) {
    constexpr float kOut = 6.35f;
    const Vec3 fountain(-kOut, kPlotHeight, kOut), wood(-kOut, kPlotHeight, -kOut), fair(kOut, kPlotHeight, -kOut),
        pond(kOut, kPlotHeight, kOut);
    prop.Put(*MakeFountain(), fountain, .27f);
    // The offset also picks the kind and the turn: .4 gives a blossom tree turned by 120 degrees,
    // -.45 a round one turned by -135.
    for (const Vec3 by : {Vec3(-.45f, 0, .2f), Vec3(.4f, 0, -.35f), Vec3(-.2f, 0, -.6f)})
        prop.Put(*MakeTree(by.x > 0 ? TreeKind::kBlossom : TreeKind::kRound, 2), wood + by, .26f, by.x * 300);
    prop.Put(*MakeCarousel(), fair, .62f);
    AddPad(prop, pond, {1.5f, .03f, 1.1f}, .5f, kWater);
    prop.Put(*MakeTree(TreeKind::kSlim, 2), pond + Vec3(.5f, 0, .62f), .2f);
    prop.Put(*MakeBench(), pond + Vec3(-.2f, 0, .75f), .36f, 180);
}

// Between the houses.
void AddHedges(Prop& prop) {
    constexpr float kOut = 6.75f;
    // Two sides, three places along and two directions make twelve bushes, each with one blossom.
    for (const float side : {-1.f, 1.f})
        for (const float along : {-3.75f, 0.f, 3.75f})
            for (const Vec3 place : {Vec3(side * kOut, kPlotHeight, along), Vec3(along, kPlotHeight, side * kOut)}) {
                AddBush(prop, place + Vec3(0, .16f, 0), Vec3(.27f), kPark);
                // The blossom's middle lies about .25 from that of the bush, whose radius is .27,
                // so with its own .07 it sticks out.
                prop.AddBall(place + Vec3(.1f, .36f, .12f), Vec3(.07f), Vec3(1), Rgb(along > 0 ? 0xFF8FB1 : 0xFFE27A),
                             1);
            }
}

void AddPencils(Prop& prop, Vec3 foot) {
    prop.AddTube(foot, foot + Vec3(0, 2.5f, 0), 1.05f, 1.15f, Rgb(0x6FB7F2), 40);
    // The disc reaches up to 2.53, just over the tube's end at 2.5, and so shows as the dark
    // inside of the cup.
    prop.Disc(foot + Vec3(0, 2.48f, 0), .98f, .05f, 0x2B5D94);
    const std::uint32_t colours[] = {0xFFC21A, 0xEB6B6B, 0x62C48B, 0xB48CFF};
    for (int i = 0; i < 4; ++i) {
        // The pencils start inside the cup, 1.7 radians apart, and lean outward. The shortest is
        // 1.5 long and ends at a height of about 2.84, still above the rim.
        const Vec3 from = foot + Vec3(.45f * std::cos(i * 1.7f), 1.4f, .45f * std::sin(i * 1.7f));
        const Vec3 way = glm::normalize(Vec3(.28f * std::cos(i * 1.7f), 1, .28f * std::sin(i * 1.7f)));
        const Vec3 end = from + way * (1.5f + .25f * i);
        prop.Rod(from, end, .17f, colours[i], 6);
        // The tip starts with the pencil's radius and its six sides, so that the edges meet.
        prop.AddTube(end, end + way * .4f, .17f, .03f, Rgb(0xF4DDB5), 6);
    }
}

void AddCoins(Prop& prop, Vec3 foot) {
    for (int pile = 0; pile < 3; ++pile)
        for (int coin = 0; coin < 5 - 2 * pile; ++coin) {
            // A coin with its raised face is .162 high, so a step of .17 keeps the next one clear
            // of it. Odd coins are pushed aside by .06, and the middle pile stands .8 further
            // forward.
            const Vec3 at = foot + Vec3(pile * 1.25f + .06f * (coin % 2), coin * .17f, pile % 2 * .8f);
            prop.Disc(at, .6f, .15f, coin % 2 ? 0xFFC21A : 0xF2AE0D);
            prop.Disc(at + Vec3(0, .15f, 0), .46f, .012f, 0xFFD95C);
        }
}

}  // namespace

ShapeRef MakeTable() {
    constexpr float kTop = -.62f, kPlank = 5.2f;
    Prop prop;
    for (int i = -6; i <= 6; ++i) {
        const std::uint32_t colours[] = {0xF6DFBC, 0xF2D8B1, 0xF8E3C3};
        // The planks are .06 apart, and the darker box under them, with its top .1 lower, closes
        // the gaps. Adding 9 keeps the remainder from going negative: i = -6 gives 3 % 3 = 0.
        prop.AddBox({i * kPlank, kTop - .5f, 0}, {kPlank / 2 - .03f, .5f, 60}, {1, 1}, Rgb(colours[(i + 9) % 3]));
    }
    prop.AddBox({0, kTop - .6f, 0}, {34, .5f, 60}, {1, 1}, Rgb(0xD9B98C));
    AddPencils(prop, {6.3f, kTop, -10.6f});
    AddCoins(prop, {-7.4f, kTop, -10.8f});
    return prop.Done();
}

ShapeRef MakeBoard() {
    Prop prop;
    // The wooden rim stands out by .25 on each side. Its top at -.08 is above the grass block's
    // underside at -.1, so no gap opens between them.
    AddPad(prop, {0, -.6f, 0}, {2 * kHalf + .5f, .52f, 2 * kHalf + .5f}, 1.2f, kWood);
    AddPad(prop, {0, -.1f, 0}, {2 * kHalf, .1f + kPlotHeight, 2 * kHalf}, 1, kGrass);
    // The lawn lies lower than the road around it.
    constexpr float kLawn = 2 * kRing - kRoadWidth;
    prop.Block({0, 0, 0}, {kLawn + .3f, kPlotHeight + .08f, kLawn + .3f}, kKerb);
    constexpr int kStripes = 5;
    // kStripes / 2 is a whole number, 2, so the stripes' middles run from -2 to 2 stripe widths
    // and fill the lawn exactly. Their top is kLawnHeight, where AddDie has its floor.
    for (int stripe = 0; stripe < kStripes; ++stripe)
        prop.Block({(stripe - kStripes / 2) * kLawn / kStripes, 0, 0}, {kLawn / kStripes, kLawnHeight, kLawn},
                   stripe % 2 ? kPark : 0xA9D983);
    AddCorners(prop);
    AddHedges(prop);
    return prop.Done();
}

ShapeRef MakeRoadBlock(bool isCorner) {
    Prop prop;
    // A street is .08 shorter than its cell, which leaves a thin joint between neighbours.
    const Vec3 size(isCorner ? kRoadWidth : kCellWidth - .08f, kStandHeight - .04f, kRoadWidth);
    AddPad(prop, {}, size, .16f, 0xFFFFFF);
    // The inner pad is .18 smaller on each side and ends .02 above the outer one, so a white
    // border stays visible around it.
    AddPad(prop, {0, .05f, 0}, size - Vec3(.36f, .03f, .36f), .12f, 0xF2F4F8);
    if (isCorner) AddPillar(prop, {0, .06f, 0}, .42f, size.y, 0xFFFFFF);
    return prop.Done();
}

ShapeRef MakePlot() {
    Prop prop;
    AddPad(prop, {}, {2.9f, .06f, 1.62f}, .2f, 0xFFFFFF);
    AddPad(prop, {0, .01f, 0}, {2.66f, .09f, 1.38f}, .14f, 0xF4E9CF);
    // The bushes leave at least .92 free on either side of the middle, enough for the base of
    // MakeBoardHouse, which reaches .9.
    for (const float x : {-1.12f, 1.12f}) {
        AddBush(prop, {x, .2f, .35f}, {.17f, .16f, .17f}, 0x7CC36A);
        AddBush(prop, {x, .24f, -.3f}, {.2f, .22f, .2f}, 0x8FCF72);
    }
    return prop.Done();
}

ShapeRef MakeGrove() {
    Prop prop;
    prop.Put(*MakeTree(TreeKind::kRound, 1), {-.6f, 0, -.1f}, .27f, 40);
    prop.Put(*MakeTree(TreeKind::kBlossom, 1), {.2f, 0, .25f}, .3f);
    prop.Put(*MakeTree(TreeKind::kFir, 1), {.85f, 0, -.2f}, .19f);
    return prop.Done();
}

ShapeRef MakeSeat(std::uint32_t colour) {
    Prop prop;
    AddPillar(prop, {}, .74f, .05f, 0xFFFFFF);
    // The coloured disc ends .01 above the white one, which shows as a ring .11 wide.
    AddPillar(prop, {0, .01f, 0}, .63f, .05f, colour);
    return prop.Done();
}

ShapeRef MakeBoardHouse(std::uint32_t roof) {
    Prop prop;
    prop.Block({0, 0, 0}, {1.8f, .06f, 1.5f}, kKerb);
    prop.Block({0, .05f, 0}, {1.5f, .95f, 1.15f}, 0xFFFDF6);
    // The roof starts at .98, a little below the top of the walls at 1, so no slit shows between
    // them.
    prop.AddBox({0, 1.36f, 0}, {.92f, .38f, .78f}, {.86f, .02f}, Rgb(roof));
    prop.Block({.42f, 1.3f, -.22f}, {.2f, .55f, .2f}, 0xF3E5D4);
    prop.Block({.42f, 1.83f, -.22f}, {.26f, .07f, .26f}, roof);
    prop.Block({0, .05f, .58f}, {.32f, .58f, .05f}, 0xA8744E);
    prop.Block({0, .62f, .66f}, {.5f, .06f, .22f}, roof);
    // One window is built looking towards +z and put in four times; those in the side walls are
    // turned by 90 degrees either way.
    Prop window;
    window.Window({0, 0, 0}, {.28f, .32f});
    for (const float x : {-.46f, .46f}) prop.Put(window, {x, .42f, .56f});
    for (const float side : {-1.f, 1.f}) prop.Put(window, {side * .73f, .42f, 0}, 1, side * 90);
    return prop.Done();
}

ShapeRef MakeDieShadow() {
    Prop prop;
    AddPillar(prop, {}, kDieSize * .74f, .012f, 0x86BF63);
    // The darker inner disc is .006 higher than the outer one, or it would be hidden inside it.
    AddPillar(prop, {}, kDieSize * .62f, .018f, 0x74AF55);
    return prop.Done();
}

// A cube with round edges: each point of its faces is drawn in to a smaller cube, and then pushed out again all round.
ShapeRef MakeDie() {
    constexpr int kSteps = 10;
    constexpr float kHalfSide = kDieSize / 2, kRound = .3f, kCore = kHalfSide - kRound;
    Prop prop;
    // Moving the components round by one turns an axis into another axis at a right angle to it:
    // (0, 1, 0) becomes (1, 0, 0). This holds only for directions along an axis.
    const auto across = [](Vec3 out) { return Vec3(out.y, out.z, out.x); };
    for (const Vec3 out : kDieFaces) {
        const Vec3 right = across(out), up = glm::cross(out, right);
        // Faces share no vertices: each adds 11 * 11 = 121, so six need 726, which fits the 16-bit
        // indices.
        const auto first = static_cast<std::uint16_t>(prop.vertices.size());
        for (int i = 0; i <= kSteps; ++i)
            for (int j = 0; j <= kSteps; ++j) {
                const float x = 2.f * i / kSteps - 1, y = 2.f * j / kSteps - 1;
                const Vec3 point = (out + right * x + up * y) * kHalfSide, core = glm::clamp(point, -kCore, kCore);
                // Along out the point is always kRound beyond the core, so the difference can't be
                // zero. Where both other coordinates are within the core, the normal is out itself
                // and the face stays flat.
                const Vec3 normal = glm::normalize(point - core);
                Shape::Vertex vertex{core + normal * kRound, {}, {252, 252, 255, 255}};
                for (int part = 0; part < 3; ++part) vertex.normal[part] = static_cast<std::int8_t>(normal[part] * 127);
                prop.vertices.push_back(vertex);
                // Vertices are pushed directly here, so the box has to be widened along with them.
                prop.box.Add(vertex.position);
                // The last row and column only close the squares before them and start none of
                // their own.
                if (i == kSteps || j == kSteps) continue;
                const int corner = first + i * (kSteps + 1) + j, next = corner + kSteps + 1;
                // The first square of a face is 0, 11, 12 and 0, 12, 1, which runs
                // counter-clockwise seen from outside.
                for (const int index : {corner, next, next + 1, corner, next + 1, corner + 1})
                    prop.indices.push_back(static_cast<std::uint16_t>(index));
            }
    }
    // Of a three-by-three grid, the spots that each number has.
    constexpr std::string_view kPips[] = {"4", "08", "048", "0268", "02468", "035268"};
    // The place in kDieFaces decides the number: face 0 bears one pip, face 5 six. Another order
    // there would move the pips.
    for (std::size_t face = 0; face < kDieFaces.size(); ++face) {
        const Vec3 out = kDieFaces[face], right = across(out), up = glm::cross(out, right);
        for (const char spot : kPips[face]) {
            // Digit 5 gives column 1 and row 0, the middle of one edge; digit 4 gives 0 and 0, the
            // centre.
            const int column = (spot - '0') % 3 - 1, row = (spot - '0') / 3 - 1;
            const Vec3 middle = out * (kHalfSide - .015f) + (right * float(column) + up * float(row)) * .42f;
            const float radius = face == 0 ? .26f : .17f;
            // The ball is pressed to .04 along out and keeps its radius across. Its middle lies
            // .015 below the surface, so a pip rises by only .025.
            const Vec3 flat = glm::mix(Vec3(radius), Vec3(.04f), glm::abs(out));
            const std::uint32_t colour = face == 0 ? 0xEB4B4B : 0x1F2A44;
            prop.AddBall(middle, flat, Rgb(colour), Rgb(colour), face == 0 ? 2 : 1);
        }
    }
    return prop.Done();
}

}  // namespace client
