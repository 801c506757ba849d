#include "client/map/vehicles/vehicle_models.h"

#include <mutex>

#include "client/figure/poses.h"
#include "client/map/city/map_source.h"
#include "engine/scene3d/carving.h"

namespace client {

using namespace engine;

namespace {

const Vec3 kRubber = Rgb(0x2B2F3A), kRim = Rgb(0xE3E8EF), kGlass = Rgb(0x35587C), kLampLight = Rgb(0xFFF3C4),
           kTailLight = Rgb(0xF2453B), kSteel = Rgb(0xC9D0DA), kInk = Rgb(0x2B3140), kLeather = Rgb(0x7A4A2E);

Vec3 Corners(Vec3 p) { return {std::abs(p.x), p.y, std::abs(p.z)}; }

struct Wheels {
    std::vector<float> axles;  // along z
    float x, radius, half;

    float Arches(Vec3 p, float body) const {
        for (const float z : axles)
            body = Without(body, Disc(Mirrored(p), {x + .1f, radius, z}, radius * 1.2f, half + .2f, .02f), .05f);
        return body;
    }
    void AddTo(Carving& carving) const {
        const auto [first, last] = std::ranges::minmax(axles);
        const Vec3 reach(x + half + .1f, radius, radius);
        const Box box{Vec3(0, radius, first) - reach, Vec3(0, radius, last) + reach};
        const auto all = [*this](Vec3 p, float out, float size, float width, float rounding) {
            float nearest = 9;
            for (const float z : axles)
                nearest = std::min(nearest, Disc(Mirrored(p), {x + out, radius, z}, size, width, rounding));
            return nearest;
        };
        carving.Add(kRubber, box, [=, this_ = *this](Vec3 p) { return all(p, 0, this_.radius, this_.half, .06f); });
        carving.Add(kRim, box,
                    [=, this_ = *this](Vec3 p) { return all(p, .03f, this_.radius * .56f, this_.half, .04f); });
    }
};

void AddLamps(Carving& carving, Vec3 front, Vec3 back, Vec3 size) {
    carving.Add(
        kLampLight, {front * Vec3(-1, 1, 1) - size, front + size},
        [=](Vec3 p) { return Oval(Mirrored(p), front, size); }, true);
    carving.Add(
        kTailLight, {back * Vec3(-1, 1, 1) - size, back + size},
        [=](Vec3 p) { return Oval(Mirrored(p), back, size * Vec3(1, .8f, 1)); }, true);
}

// ---- Cars

// The roof narrows upwards; `more` grows it, so that glass lies on it.
float Cabin(Vec3 p, float more) {
    const float up = std::clamp((p.y - .86f) / .8f, 0.f, 1.f);
    const Vec3 q(p.x * (1 + .18f * up), p.y, (p.z + .16f) * (1 + .36f * up));
    return Block(q, {0, 1.18f, 0}, {.8f + more, .56f + more * .2f, 1.16f + more}, .28f) * .8f;
}

// Between the pillars, all round.
float Windows(Vec3 p) {
    const float up = (p.y - .86f) / .8f;
    const float along = std::abs((p.z + .16f) * (1 + .36f * up)), across = std::abs(p.x) * (1 + .18f * up);
    const float pillar = .05f - std::abs(p.z + .12f), corner = std::min(along - .94f, across - .58f);
    return std::max({Cabin(p, .02f), 1.03f - p.y, p.y - 1.5f, std::min(pillar, across - .64f), corner});
}

void AddCarBody(Carving& carving, Vec3 paint) {
    const Wheels wheels{{-1.04f, 1.04f}, .8f, .41f, .16f};
    carving.Add(paint, {{-1, .2f, -1.85f}, {1, 1.85f, 1.85f}}, [wheels](Vec3 p) {
        return wheels.Arches(p, Joined(Block(p, {0, .7f, 0}, {.92f, .39f, 1.74f}, .32f), Cabin(p, 0), .12f));
    });
    carving.Add(kGlass, {{-1, .95f, -1.6f}, {1, 1.6f, 1.3f}}, Windows);
    carving.Add(kRim, {{-.85f, .3f, -1.9f}, {.85f, .55f, 1.9f}},
                [](Vec3 p) { return Block(Corners(p), {0, .43f, 1.7f}, {.74f, .09f, .11f}, .07f); });
    AddLamps(carving, {.58f, .8f, 1.65f}, {.62f, .82f, -1.66f}, {.19f, .16f, .11f});
    wheels.AddTo(carving);
}

void AddTaxi(Carving& carving) {
    AddCarBody(carving, Rgb(0xFFC21A));
    carving.Add(
        Rgb(0xFFF8DC), {{-.4f, 1.6f, -.4f}, {.4f, 2.05f, .15f}},
        [](Vec3 p) { return Block(p, {0, 1.84f, -.14f}, {.36f, .14f, .16f}, .07f); }, true);
    carving.Add(kInk, {{-.97f, .6f, -.62f}, {.97f, .94f, .62f}}, [](Vec3 p) {
        constexpr float kSquare = .15f;  // two rows of them, like a chessboard
        const float shift = p.y > .77f ? kSquare : 0;
        const float along = std::abs(std::fmod(p.z + shift + 30 * kSquare, 2 * kSquare) - kSquare) - kSquare / 2;
        return std::max(
            {std::abs(std::abs(p.x) - .86f) - .075f, along, std::abs(p.y - .77f) - kSquare * .9f, std::abs(p.z) - .6f});
    });
}

// A wedge under a small canopy; `more` grows it, so that the stripes lie on it.
float SportsBody(Vec3 p, float more) {
    const float nose = std::clamp((p.z - .2f) / 1.7f, 0.f, 1.f);
    const float wedge = Block(p + Vec3(0, nose * .14f, 0), {0, .52f, 0}, {.98f + more, .26f + more, 1.95f + more}, .2f);
    return Joined(wedge, Oval(p, {0, .66f, -.3f}, Vec3(.72f, .46f, 1.15f) + more), .14f) * .9f;
}

void AddSportsCar(Carving& carving) {
    const Wheels wheels{{-1.2f, 1.16f}, .86f, .41f, .19f};
    carving.Add(Rgb(0xEB4B4B), {{-1.05f, .15f, -2}, {1.05f, 1.2f, 2}},
                [wheels](Vec3 p) { return wheels.Arches(p, SportsBody(p, 0)); });
    carving.Add(Vec3(.98f), {{-.4f, .3f, -2.05f}, {.4f, 1.2f, 2.05f}},
                [](Vec3 p) { return Without(SportsBody(p, .03f), .1f - std::abs(std::abs(p.x) - .2f), .06f); });
    carving.Add(kGlass, {{-.8f, .75f, -1.4f}, {.8f, 1.1f, .9f}}, [](Vec3 p) {
        const float band = std::max(std::abs(p.y - .92f) - .11f, .05f - std::abs(p.z + .3f));
        return Without(Oval(p, {0, .66f, -.3f}, {.76f, .5f, 1.19f}), -band, .05f);
    });
    carving.Add(kInk, {{-1, .7f, -2.1f}, {1, 1.3f, -1.5f}}, [](Vec3 p) {
        const float wing = Block(p, {0, 1.18f, -1.82f}, {.94f, .05f, .2f}, .04f);
        return std::min(wing, Limb(Mirrored(p), {.6f, .7f, -1.7f}, {.6f, 1.16f, -1.8f}, .06f, .05f));
    });
    AddLamps(carving, {.68f, .56f, 1.78f}, {.66f, .62f, -1.9f}, {.2f, .09f, .12f});
    wheels.AddTo(carving);
}

// ---- Trucks

void AddTruckCab(Carving& carving, const Wheels& wheels, Vec3 paint) {
    carving.Add(paint, {{-1.1f, .2f, .8f}, {1.1f, 2, 2.6f}}, [wheels](Vec3 p) {
        const float cab = Joined(Block(p, {0, 1.16f, 1.7f}, {.98f, .72f, .74f}, .26f),
                                 Block(p, {0, .62f, 1.75f}, {1, .28f, .8f}, .14f), .05f);
        return wheels.Arches(p, cab);
    });
    carving.Add(kGlass, {{-.85f, 1, 2}, {.85f, 1.75f, 2.6f}},
                [](Vec3 p) { return Block(p, {0, 1.4f, 1.78f}, {.8f, .27f, .68f}, .1f); });
    carving.Add(kGlass, {{-1.05f, 1.1f, 1.3f}, {1.05f, 1.72f, 2.3f}},
                [](Vec3 p) { return Block(Mirrored(p), {.86f, 1.42f, 1.78f}, {.14f, .26f, .42f}, .08f); });
    carving.Add(kInk, {{-.8f, .4f, -2.8f}, {.8f, .66f, 1.6f}},
                [](Vec3 p) { return Block(p, {0, .53f, -.6f}, {.72f, .11f, 2.1f}, .03f); });
    AddLamps(carving, {.7f, .74f, 2.52f}, {.8f, .62f, -2.66f}, {.16f, .12f, .08f});
    wheels.AddTo(carving);
}

void AddBoxTruck(Carving& carving, Vec3 cab, Vec3 stripe) {
    AddTruckCab(carving, {{-1.75f, 1.45f}, .86f, .45f, .18f}, cab);
    carving.Add(Vec3(.98f), {{-1.15f, .5f, -2.7f}, {1.15f, 2.75f, 1}},
                [](Vec3 p) { return Block(p, {0, 1.66f, -.84f}, {1.1f, 1.04f, 1.76f}, .14f); });
    carving.Add(stripe, {{-1.2f, 1.4f, -2.7f}, {1.2f, 1.9f, 1}},
                [](Vec3 p) { return Block(p, {0, 1.64f, -.84f}, {1.116f, .17f, 1.68f}, .02f); });
    // Its driver sees it from behind: two doors with their bars, and a bumper.
    carving.Add(stripe, {{-1, .75f, -2.75f}, {1, 2.6f, -2.5f}},
                [](Vec3 p) { return Block(Mirrored(p), {.47f, 1.66f, -2.6f}, {.4f, .86f, .05f}, .05f); });
    carving.Add(kSteel, {{-.4f, .8f, -2.8f}, {.4f, 2.5f, -2.55f}},
                [](Vec3 p) { return Limb(Mirrored(p), {.2f, .92f, -2.67f}, {.2f, 2.4f, -2.67f}, .04f, .04f); });
    carving.Add(kInk, {{-1.05f, .4f, -2.85f}, {1.05f, .62f, -2.55f}},
                [](Vec3 p) { return Block(p, {0, .5f, -2.68f}, {.98f, .07f, .1f}, .05f); });
}

struct Parcel {
    Vec3 middle, half;
    std::uint32_t paper, ribbon;
};
constexpr Parcel kLoad[] = {{{-.46f, 1.3f, .2f}, {.44f, .4f, .42f}, 0x8B5CF6, 0xFFD84A},
                            {{.48f, 1.2f, .24f}, {.4f, .3f, .4f}, 0x2FB7A0, 0xFFFFFF},
                            {{.06f, 1.42f, -.86f}, {.56f, .52f, .5f}, 0xF2607E, 0xFFFFFF},
                            {{-.5f, 1.2f, -1.86f}, {.4f, .3f, .38f}, 0x3E9BF4, 0xFFFFFF},
                            {{.46f, 1.28f, -1.84f}, {.42f, .38f, .4f}, 0xFFB02E, 0xF2453B}};

// Open, so that its load shows from above.
void AddCargoTruck(Carving& carving) {
    AddTruckCab(carving, {{-1.75f, 1.45f}, .86f, .45f, .18f}, Rgb(0xF0553F));
    carving.Add(Rgb(0xF6E7C8), {{-1.15f, .6f, -2.7f}, {1.15f, 1.35f, .95f}}, [](Vec3 p) {
        const float tray = Block(p, {0, .98f, -.84f}, {1.08f, .3f, 1.76f}, .08f);
        return Without(tray, Block(p, {0, 1.3f, -.84f}, {.96f, .4f, 1.64f}, .04f), .04f);
    });
    for (const Parcel& parcel : kLoad) {
        const Box box{parcel.middle - parcel.half - .1f, parcel.middle + parcel.half + Vec3(.1f, .3f, .1f)};
        carving.Add(Rgb(parcel.paper), box, [=](Vec3 p) { return Block(p, parcel.middle, parcel.half, .05f); });
        carving.Add(Rgb(parcel.ribbon), box, [=](Vec3 p) {
            const Vec3 more = parcel.half + .02f;
            const float band = std::min(Block(p, parcel.middle, {.07f, more.y, more.z}, .02f),
                                        Block(p, parcel.middle, {more.x, more.y, .07f}, .02f));
            const Vec3 knot = parcel.middle + Vec3(0, more.y + .05f, 0);
            return std::min(band, Oval(Mirrored(p - knot), {.1f, .03f, 0}, {.12f, .08f, .07f}));
        });
    }
}

// ---- On two wheels

float Tyre(Vec3 p, Vec3 hub, float radius, float thickness) {
    return std::hypot(std::hypot(p.y - hub.y, p.z - hub.z) - radius, p.x) - thickness;
}

void AddHandlebar(Carving& carving, Vec3 foot, Vec3 grip) {
    const Vec3 middle = grip * Vec3(0, 1, 1) + Vec3(0, 0, .04f), low = glm::min(foot, middle), high = grip + .08f;
    carving.Add(kSteel, {{-.24f, low.y - .05f, low.z - .1f}, {.24f, high.y, high.z + .15f}}, [=](Vec3 p) {
        return std::min(Limb(p, foot, middle, .02f, .02f), Limb(Mirrored(p), middle, grip, .017f, .017f));
    });
    carving.Add(kInk, {{-.34f, grip.y - .08f, grip.z - .1f}, {.34f, grip.y + .08f, grip.z + .1f}}, [=](Vec3 p) {
        return Limb(Mirrored(p), grip * Vec3(.8f, 1, 1), grip * Vec3(1.25f, 1, 1), .026f, .028f);
    });
}

void AddBicycle(Carving& carving) {
    using namespace models;
    const Vec3 back(0, .25f, -.4f), front(0, .25f, .52f), head(0, .62f, .4f), seat = kSaddle - Vec3(0, .07f, 0);
    const Box wheels{{-.06f, -.02f, -.7f}, {.06f, .52f, .82f}};
    const auto both = [=](Vec3 p, float radius, float thickness) {
        return std::min(Tyre(p, back, radius, thickness), Tyre(p, front, radius, thickness));
    };
    carving.Add(kRubber, wheels, [=](Vec3 p) { return both(p, .222f, .03f); });
    carving.Add(kRim, wheels, [=](Vec3 p) { return both(p, .19f, .016f); });
    carving.Add(kSteel, wheels, [=](Vec3 p) {
        float nearest = 9;
        for (const Vec3 hub : {back, front})
            for (int i = 0; i < 4; ++i) {
                const float turn = static_cast<float>(i) * glm::quarter_pi<float>();
                const Vec3 way = Vec3(0, std::sin(turn), std::cos(turn)) * .19f;
                nearest = std::min(nearest, Limb(p, hub - way, hub + way, .011f, .011f));
            }
        return nearest;
    });
    carving.Add(Rgb(0x14A8A0), {{-.1f, .15f, -.45f}, {.1f, .7f, .56f}}, [=](Vec3 p) {
        const Vec3 q = Mirrored(p), side(.04f, 0, 0);
        return std::min({Limb(p, kCrank, seat, .026f, .026f), Limb(p, kCrank, head, .03f, .03f),
                         Limb(p, glm::mix(kCrank, seat, .7f), head, .026f, .026f),
                         Limb(q, back + side, seat, .018f, .02f), Limb(q, back + side, kCrank, .018f, .02f),
                         Limb(q, front + side, head, .02f, .028f)});
    });
    carving.Add(kLeather, {kSaddle - .2f, kSaddle + .2f}, [](Vec3 p) {
        return Limb(p, kSaddle + Vec3(0, -.04f, -.06f), kSaddle + Vec3(0, -.03f, .1f), .07f, .035f);
    });
    carving.Add(kSteel, {kCrank - .12f, kCrank + .12f}, [](Vec3 p) { return Disc(p, kCrank, .07f, .025f, .01f); });
    carving.Add(Rgb(0xC58B4E), {{-.2f, .55f, .42f}, {.2f, .82f, .74f}}, [](Vec3 p) {
        const float basket = Block(p, {0, .68f, .58f}, {.15f, .1f, .12f}, .04f);
        return Without(basket, Block(p, {0, .74f, .58f}, {.12f, .12f, .09f}, .03f), .02f);
    });
    AddHandlebar(carving, head, kGrip);
}

// Thin tyres, a full disc behind and a bent handlebar.
void AddRacingBike(Carving& carving) {
    using namespace models;
    const Vec3 back(0, .27f, -.42f), front(0, .27f, .56f), head(0, .68f, .4f), seat = kSaddle - Vec3(0, .05f, 0);
    const Vec3 paint = Rgb(0xEB4B4B);
    const Box wheels{{-.06f, -.02f, -.74f}, {.06f, .58f, .88f}};
    carving.Add(kInk, wheels,
                [=](Vec3 p) { return std::min(Tyre(p, back, .248f, .022f), Tyre(p, front, .248f, .022f)); });
    carving.Add(Rgb(0xFFC21A), wheels, [=](Vec3 p) {
        float nearest = std::min(Disc(p, back, .235f, .017f, .01f), Tyre(p, front, .215f, .018f));
        for (int i = 0; i < 3; ++i) {
            const float turn = glm::half_pi<float>() + static_cast<float>(i) * glm::two_pi<float>() / 3;
            nearest =
                std::min(nearest, Limb(p, front, front + Vec3(0, std::sin(turn), std::cos(turn)) * .21f, .024f, .018f));
        }
        return nearest;
    });
    carving.Add(paint, {{-.1f, .15f, -.5f}, {.1f, .76f, .62f}}, [=](Vec3 p) {
        const Vec3 q = Mirrored(p), side(.035f, 0, 0);
        return std::min({Limb(p, kCrank, seat, .024f, .022f), Limb(p, kCrank, head - Vec3(0, .06f, 0), .034f, .034f),
                         Limb(p, seat - Vec3(0, .04f, 0), head, .022f, .024f),
                         Limb(q, back + side, glm::mix(kCrank, seat, .6f), .015f, .018f),
                         Limb(q, back + side, kCrank, .017f, .02f), Limb(q, front + side, head, .017f, .026f)});
    });
    carving.Add(kInk, {{-.3f, .5f, -.4f}, {.3f, .92f, .55f}}, [=](Vec3 p) {
        const Vec3 q = Mirrored(p), stem = head + Vec3(0, .1f, .06f), bend = kGrip + Vec3(0, .02f, .14f),
                   drop = kGrip + Vec3(0, -.12f, .1f);
        const float saddle = Limb(p, kSaddle + Vec3(0, -.03f, -.1f), kSaddle + Vec3(0, -.02f, .13f), .05f, .022f);
        return std::min({saddle, Limb(p, head, stem, .022f, .022f), Limb(q, stem, kGrip, .02f, .022f),
                         Limb(q, kGrip, bend, .026f, .026f), Limb(q, bend, drop, .022f, .022f),
                         Limb(q, drop, drop - Vec3(0, 0, .1f), .022f, .022f)});
    });
    carving.Add(kSteel, {kCrank - .12f, kCrank + .12f}, [](Vec3 p) { return Disc(p, kCrank, .08f, .025f, .01f); });
}

// One stands on it.
void AddKickScooter(Carving& carving) {
    const Vec3 front(0, .1f, .46f), back(0, .1f, -.46f), foot(0, .16f, .42f), top(0, .9f, .28f);
    const Box wheels{{-.08f, -.02f, -.6f}, {.08f, .24f, .6f}};
    const auto both = [=](Vec3 p, float radius, float half) {
        return std::min(Disc(p, front, radius, half, .025f), Disc(p, back, radius, half, .025f));
    };
    carving.Add(kRubber, wheels, [=](Vec3 p) { return both(p, .1f, .035f); });
    carving.Add(kRim, wheels, [=](Vec3 p) { return both(p, .05f, .045f); });
    carving.Add(Rgb(0x23B573), {{-.2f, .05f, -.62f}, {.2f, .98f, .6f}}, [=](Vec3 p) {
        const float mudguard = Without(Disc(p, back, .135f, .05f, .02f), Disc(p, back, .115f, .2f, .01f), .01f);
        return std::min({Block(p, {0, .13f, -.04f}, {.12f, .035f, .36f}, .03f), Limb(p, foot, top, .036f, .028f),
                         Limb(p, {0, .14f, .28f}, foot, .035f, .035f), Limb(p, front, foot, .03f, .036f),
                         std::max(mudguard, .12f - p.y)});
    });
    carving.Add(kInk, {{-.12f, .14f, -.4f}, {.12f, .2f, .32f}},
                [](Vec3 p) { return Block(p, {0, .165f, -.04f}, {.09f, .012f, .3f}, .01f); });
    carving.Add(
        kLampLight, {{-.08f, .7f, .25f}, {.08f, .86f, .42f}},
        [](Vec3 p) { return Oval(p, {0, .78f, .345f}, {.05f, .05f, .04f}); }, true);
    AddHandlebar(carving, top, {.2f, .96f, .24f});
}

void AddScooter(Carving& carving) {
    const Vec3 front(0, .17f, .52f), back(0, .17f, -.42f), paint = Rgb(0xFF7A59);
    const Box wheels{{-.1f, -.02f, -.64f}, {.1f, .38f, .74f}};
    const auto both = [=](Vec3 p, float radius, float half) {
        return std::min(Disc(p, front, radius, half, .04f), Disc(p, back, radius, half, .04f));
    };
    carving.Add(kRubber, wheels, [=](Vec3 p) { return both(p, .17f, .055f); });
    carving.Add(kRim, wheels, [=](Vec3 p) { return both(p, .09f, .065f); });
    carving.Add(paint, {{-.24f, .1f, -.8f}, {.24f, .86f, .8f}}, [=](Vec3 p) {
        const Vec3 leaning = p - Vec3(0, 0, (.56f - p.y) * .35f);
        float body = Joined(Oval(p, {0, .4f, -.36f}, {.18f, .18f, .34f}),
                            Block(p, {0, .2f, .04f}, {.15f, .04f, .34f}, .035f), .1f);
        body = Joined(body, Block(leaning, {0, .5f, .32f}, {.19f, .29f, .04f}, .035f), .08f);
        const float mudguard = Without(Oval(p, front + Vec3(0, .05f, 0), {.09f, .2f, .24f}), p.y - .2f, .02f);
        return std::min(Without(body, Disc(p, back, .2f, .08f, .02f), .02f), mudguard);
    });
    carving.Add(kLeather, {{-.18f, .5f, -.74f}, {.18f, .68f, 0}},
                [](Vec3 p) { return Block(p, {0, .59f, -.32f}, {.13f, .05f, .29f}, .045f); });
    carving.Add(
        kLampLight, {{-.1f, .72f, .2f}, {.1f, .92f, .46f}},
        [](Vec3 p) { return Oval(p, {0, .82f, .33f}, {.075f, .075f, .06f}); }, true);
    carving.Add(
        kTailLight, {{-.1f, .36f, -.76f}, {.1f, .5f, -.6f}},
        [](Vec3 p) { return Oval(p, {0, .43f, -.69f}, {.07f, .04f, .03f}); }, true);
    AddHandlebar(carving, {0, .6f, .3f}, models::kGrip);
}

// A walker's errands are run by a little robot.
void AddCourier(Carving& carving) {
    const Wheels wheels{{-.5f, 0, .5f}, .42f, .2f, .09f};
    carving.Add(Rgb(0xF7F9FC), {{-.5f, .2f, -.85f}, {.5f, 1, .85f}},
                [wheels](Vec3 p) { return Block(p, {0, .62f, 0}, {.46f, .34f, .74f}, .16f); });
    carving.Add(Rgb(0x2F8DF5), {{-.5f, .78f, -.8f}, {.5f, 1.12f, .8f}},
                [](Vec3 p) { return Block(p, {0, .92f, -.04f}, {.42f, .12f, .62f}, .1f); });
    carving.Add(kInk, {{-.4f, .5f, .5f}, {.4f, .85f, .85f}},
                [](Vec3 p) { return Block(p, {0, .68f, .66f}, {.3f, .1f, .1f}, .07f); });
    carving.Add(
        Rgb(0x8DF0FF), {{-.3f, .6f, .6f}, {.3f, .78f, .85f}},
        [](Vec3 p) { return Oval(Mirrored(p), {.14f, .68f, .75f}, {.05f, .06f, .03f}); }, true);
    carving.Add(kSteel, {{.2f, .9f, -.7f}, {.4f, 2, -.5f}},
                [](Vec3 p) { return Limb(p, {.3f, .9f, -.6f}, {.3f, 1.9f, -.6f}, .04f, .035f); });
    carving.Add(Rgb(0xFFC21A), {{.2f, 1.4f, -1.3f}, {.4f, 1.95f, -.5f}}, [](Vec3 p) {
        const float tip = (p.z + 1.2f) / .6f;
        return std::max({std::abs(p.x - .3f) - .045f, std::abs(p.y - 1.68f) - .22f * tip, p.z + .6f, -1.2f - p.z});
    });
    wheels.AddTo(carving);
}

// ----

struct Design {
    float cell;
    void (*add)(Carving&);
};

Design DesignOf(VehicleKind kind) {
    switch (kind) {
        case VehicleKind::kBicycle: return {.02f, AddBicycle};
        case VehicleKind::kRacingBike: return {.02f, AddRacingBike};
        case VehicleKind::kScooter: return {.03f, AddScooter};
        case VehicleKind::kKickScooter: return {.02f, AddKickScooter};
        case VehicleKind::kSportsCar: return {.045f, AddSportsCar};
        case VehicleKind::kCar: return {.065f, [](Carving& carving) { AddCarBody(carving, Rgb(0x2F8DF5)); }};
        case VehicleKind::kTruck:
            return {.08f, [](Carving& carving) { AddBoxTruck(carving, Rgb(0x14A8A0), Rgb(0xFFC21A)); }};
        case VehicleKind::kTaxi: return {.065f, AddTaxi};
        case VehicleKind::kCargo: return {.08f, AddCargoTruck};
        case VehicleKind::kDelivery:
            return {.08f, [](Carving& carving) { AddBoxTruck(carving, Rgb(0xF0553F), Rgb(0x2F8DF5)); }};
        case VehicleKind::kCourier: break;
    }
    return {.045f, AddCourier};
}

constexpr int kKinds = static_cast<int>(VehicleKind::kCourier) + 1;

}  // namespace

const std::vector<Model::Level>& VehicleLevels(VehicleKind kind) {
    static std::once_flag made[kKinds];
    // Never destroyed: at the program's end a worker may still be at it.
    static auto& all = *new std::array<std::vector<Model::Level>, kKinds>;
    const int index = static_cast<int>(kind);
    std::call_once(made[index], [&] {
        const auto [cell, add] = DesignOf(kind);
        Carving carving(cell);
        add(carving);
        all[index] = carving.Levels({{cell * .1f, 14}, {cell * .4f, 42}, {cell, 100}, {cell * 2.5f, 300}});
    });
    return all[index];
}

void PrepareVehicles() {
    for (int kind = 0; kind < kKinds; ++kind)
        MapSource::Get().workers.Add([kind] { VehicleLevels(static_cast<VehicleKind>(kind)); });
}

VehicleKind KindOfVehicle(std::string_view description) {
    constexpr std::pair<std::string_view, VehicleKind> kDescribed[] = {
        {"bicycle", VehicleKind::kBicycle},      {"bicycle racing", VehicleKind::kRacingBike},
        {"scooter", VehicleKind::kScooter},      {"scooter kick", VehicleKind::kKickScooter},
        {"car sports", VehicleKind::kSportsCar}, {"truck", VehicleKind::kTruck}};
    for (const auto& [words, kind] : kDescribed)
        if (description == words) return kind;
    return VehicleKind::kCar;
}

ShapeRef VehicleShape(std::string_view description) {
    constexpr float kToySize = .52f;  // of what one sits in, beside a person
    const ShapeRef& shape = VehicleLevels(KindOfVehicle(description))[1].shape;
    if (description.starts_with("bicycle") || description.starts_with("scooter")) return shape;
    auto toy = std::make_shared<Shape>(*shape);
    for (Shape::Vertex& vertex : toy->vertices) vertex.position *= kToySize;
    toy->box = {toy->box.low * kToySize, toy->box.high * kToySize};
    return toy;
}

}  // namespace client
