#include "client/figure/body/parts.h"

namespace models {

namespace {

const Paint kLeather{Figure::kShoes, Vec3(1.05f), .3f}, kCanvas{Figure::kShoes}, kWhite = Colour(0xFFFFFF),
                                                                                 kDarkSole = Colour(0x3A2B24);

// Makes the left shoe. On `upper`, the height runs from 0 at the sole to 1 at the ankle.
class Cobbler {
public:
    struct Last {
        float sole = .022f, toe = .058f, ankle = .115f;  // heights; that of the toe is above the sole
        float width = .066f, length = .125f;             // from the middle
        float opening = .044f;
        float heel = 0;  // lifts the back
    };

    Cobbler(Sculpt& sculpt, Last last) : sculpt(sculpt), last_(last) {}
    Cobbler(const Cobbler&) = delete;

    Sculpt& sculpt;
    const Surface upper = [this](float angle, float v) { return Upper(angle, v); };

    void Cover(const Paint& paint, const Curve& low = 0, const Curve& high = 1, float lift = 0) const {
        const Surface lifted = [&](float angle, float v) {
            return Upper(angle, v) + (lift > 0 ? NormalOf(upper, {angle, v}) * lift : Vec3(0));
        };
        if (lift == 0 || !sculpt.IsCoarse())
            sculpt.Wrap(paint, lifted, low, high, sculpt.Steps(26, 6), sculpt.Steps(lift > 0 ? 6 : 10, 2));
    }
    void Sole(const Paint& paint, float from = 0, float welt = .006f) const {
        const std::vector<UV> profile = sculpt.IsCoarse()
                                            ? std::vector<UV>{{1, 0}, {1, 1}}
                                            : std::vector<UV>{{0, 0}, {.95f, 0}, {1, .25f}, {1, .8f}, {.9f, 1.05f}};
        const int rows = static_cast<int>(profile.size()) - 1;
        sculpt.Sheet(paint, sculpt.Steps(26, 6), rows, [&](float u, float v) {
            const UV at = profile[std::lround(v * static_cast<float>(rows))];
            const Vec3 rim = Outline(360 * u - 180, welt), middle(kLegX, 0, .035f), flat = glm::mix(middle, rim, at.x);
            return Sculpt::Point{flat + Vec3(0, glm::mix(from, last_.sole, at.y) + Raised(flat.z), 0)};
        });
    }
    void Heel(const Paint& paint) const {
        const Surface block = [](float angle, float y) {
            return Vec3(kLegX + Sin(angle) * .052f, y, -.016f + Cos(angle) * .048f);
        };
        if (!sculpt.IsCoarse()) sculpt.Wrap(paint, block, 0, last_.heel + .006f, sculpt.Steps(14, 6), 1);
        sculpt.Lid(paint, block, 0, sculpt.Steps(14, 6));
    }
    void Laces(const Paint& paint) const {
        for (const float v : {.62f, .72f, .82f})
            sculpt.Ribbon(paint, upper, {{-24, v}, {0, v}, {24, v}}, {.0055f, .005f}, .002f);
    }
    void Collar(const Paint& paint) const { sculpt.Band(paint, upper, .985f, {.009f, .008f}, 16); }

private:
    float Raised(float z) const { return last_.heel * Ramp(.085f, .015f, z); }
    Vec3 Outline(float angle, float more) const {
        const float front = Cos(angle), square = 1 + .1f * Sin(2 * angle) * Sin(2 * angle);
        return {kLegX + Sin(angle) * (last_.width * (.93f + .1f * front) + more) * square, 0,
                .035f + front * ((front > 0 ? last_.length : .1f) + more) * square};
    }
    Vec3 Upper(float angle, float v) const {
        const Vec3 ankle(kLegX + Sin(angle) * last_.opening, 0, Cos(angle) * last_.opening);
        Vec3 at = glm::mix(Outline(angle, 0), ankle, 1 - Cos(90 * v));
        at.y = last_.sole + last_.toe * Sin(std::min(v * 130, 90.f)) +
               (last_.ankle - last_.sole - last_.toe) * v * v * v + Raised(at.z) * (1 - v * v);
        return at;
    }

    const Last last_;
};

void Sneakers(Sculpt& sculpt) {
    const Cobbler shoe(sculpt, {.sole = .026f});
    shoe.Cover(kCanvas);
    shoe.Sole(kWhite);
    shoe.Laces(Colour(0xB9C2D2));
    shoe.Collar(kCanvas.Times(.9f));
    sculpt.Band(Colour(0x3F7FD8), shoe.upper, .03f, {.004f, .005f});
    sculpt.Ribbon(Colour(0x3F7FD8), shoe.upper, {{180, .1f}, {180, .9f}}, {.014f, .004f});
}

void RunningShoes(Sculpt& sculpt) {
    const Cobbler shoe(sculpt, {.sole = .052f, .toe = .046f, .ankle = .13f, .length = .13f});
    shoe.Cover(kCanvas);
    shoe.Sole(kWhite, .012f, .014f);
    if (!sculpt.IsCoarse()) Cobbler(sculpt, {.sole = .016f, .length = .13f}).Sole(Colour(0xFF7A3C), 0, .016f);
    shoe.Laces(kWhite);
    shoe.Collar(Colour(0x2B3A4A));
    for (const float side : {-1.f, 1.f})
        sculpt.Ribbon(Colour(0xFFE14A), shoe.upper,
                      {{side * 40, .12f}, {side * 70, .3f}, {side * 100, .14f}, {side * 135, .4f}}, {.006f, .003f});
}

void Boots(Sculpt& sculpt) {
    const Cobbler shoe(sculpt, {.sole = .024f, .toe = .066f, .ankle = .13f, .width = .069f, .heel = .014f});
    shoe.Cover(kLeather);
    shoe.Sole(kDarkSole, 0, .009f);
    shoe.Heel(kDarkSole);
    const Curve radius{{.06f, .058f}, {.14f, .055f}, {.26f, .066f}};
    const Surface shaft = [&](float angle, float y) {
        return Vec3(kLegX + Sin(angle) * radius(y), y, Cos(angle) * radius(y));
    };
    sculpt.Wrap(kLeather, shaft, .06f, .255f, sculpt.Steps(18, 6), sculpt.Steps(8, 1));
    sculpt.Band(kLeather.Times(1.4f), shaft, .245f, {.017f, .009f}, 18);
    for (const float y : {.135f, .165f, .195f})
        sculpt.Ribbon(Colour(0xE6C48A), shaft, {{-26, y}, {0, y}, {26, y}}, {.0045f, .004f}, .002f);
}

void Slippers(const Cobbler& shoe, const Paint& paint, const Paint& foot, const Curve& opening) {
    if (shoe.sculpt.IsCoarse()) return shoe.Cover(paint);
    shoe.Cover(foot, .2f);
    shoe.Cover(paint, 0, opening, .004f);
    shoe.sculpt.Band(paint.Times(.88f), shoe.upper, opening, {.004f, .007f});
}

void Loafers(Sculpt& sculpt) {
    const Cobbler shoe(sculpt,
                       {.sole = .011f, .toe = .048f, .width = .06f, .length = .135f, .opening = .04f, .heel = .026f});
    Slippers(shoe, {Figure::kShoes, Vec3(1.25f), .6f}, Colour(0xE9D9B8),
             {{0, .84f}, {40, .8f}, {80, .62f}, {180, .74f}});
    shoe.Sole(Colour(0xA9743F));
    shoe.Heel(Colour(0x8A5A30));
    sculpt.Ribbon(kGold, shoe.upper, {{-24, .68f}, {0, .68f}, {24, .68f}}, {.006f, .005f}, .007f);
}

void BalletFlats(Sculpt& sculpt) {
    const Cobbler shoe(sculpt, {.sole = .007f, .toe = .042f, .width = .054f, .length = .115f, .opening = .037f});
    Slippers(shoe, kLeather, kSkinPaint, {{0, .56f}, {35, .5f}, {80, .38f}, {180, .6f}});
    shoe.Sole(kLeather.Times(.7f), 0, .004f);
    for (const float side : {-1.f, 1.f})
        if (!sculpt.IsCoarse())
            sculpt.Ball(kLeather.Times(1.12f), shoe.upper(0, .53f) + Vec3(side * .016f, .01f, 0), {.017f, .009f, .012f},
                        8);
}

void PatentShoes(Sculpt& sculpt, const Paint& paint, bool hasBuckle) {
    const Cobbler shoe(sculpt, {.sole = .014f, .toe = .054f, .width = .061f, .length = .135f, .heel = .014f});
    shoe.Cover(paint);
    shoe.Sole(kDarkSole);
    shoe.Heel(kDarkSole);
    shoe.Collar(paint.Times(.8f));
    if (!hasBuckle) return shoe.Laces(paint.Times(.6f));
    sculpt.Ribbon(kWhite, shoe.upper, {{-85, .2f}, {-50, .62f}, {0, .76f}, {50, .62f}, {85, .2f}}, {.011f, .004f},
                  .001f);
    sculpt.Button(kGold, shoe.upper, {46, .64f}, .014f, .004f);
}

void Bootees(Sculpt& sculpt) { sculpt.Ball(kCanvas, {kLegX, .085f, .025f}, {.074f, .085f, .1f}, 18); }

}  // namespace

void AddShoes(Sculpt& sculpt, const Part& part) {
    static const auto& kShoes = *new std::map<std::string_view, void (*)(Sculpt&)>{
        {"running", RunningShoes},
        {"boots", Boots},
        {"loafers", Loafers},
        {"ballet", BalletFlats},
        {"bootees", Bootees},
        {"patent", [](Sculpt& s) { PatentShoes(s, {Figure::kShoes, Vec3(1), .9f, .25f}, true); }},
        {"formal", [](Sculpt& s) { PatentShoes(s, Colour(0x2A2730, .7f), false); }}};
    const auto found = kShoes.find(part.cut);
    sculpt.rig = [](Vec3 at) { return Binding{kShin, kFoot, Ramp(.085f, .15f, at.y) * Ramp(.1f, .06f, at.z)}; };
    sculpt.Mirrored([&] { (found == kShoes.end() ? Sneakers : found->second)(sculpt); });
}

}  // namespace models
