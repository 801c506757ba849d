// Each leg is a closed tube that widens into its half of the hips, so nothing is stretched between the two.
#include "client/figure/body/parts.h"

namespace models {

namespace {

constexpr float kWaist = .72f, kBootTop = .25f;
const Curve kLegRadius{{.06f, .038f}, {.14f, .039f}, {.27f, .054f}, {.36f, .055f}, {.52f, .074f}, {.62f, .08f}};

struct Trousers {
    Paint cloth{Figure::kBottom};
    float hem = .125f;
    Curve ease = .008f;  // by the height
    enum Trim { kJeans, kSlim, kShorts, kCargo, kNone } trim = kNone;
};

const Trousers* TrousersOf(std::string_view cut) {
    const auto cloth = [](Pattern pattern, float sheen = .12f) {
        return Paint{Figure::kBottom, Vec3(1.08f), 0, sheen, pattern};
    };
    static const auto& kAll = *new std::map<std::string_view, Trousers>{
        {"jeans",
         {cloth({0, .07f, 0, .5f, {1, 150}, Vec3(.7f, .8f, 1)}, .2f),
          .125f,
          {{.12f, .024f}, {.36f, .014f}, {.6f, .008f}},
          Trousers::kJeans}},
        {"cropped", {{Figure::kBottom}, .19f, {{.2f, .009f}, {.6f, .006f}}, Trousers::kJeans}},
        {"slim", {cloth({}), .14f, .007f, Trousers::kSlim}},
        {"pinstripe", {cloth({.6f, 0, 0, .1f, {16, 1}, Vec3(.8f, .83f, .92f)}), .115f, {{.12f, .026f}, {.6f, .008f}}}},
        {"velvet", {{Figure::kBottom, Vec3(.95f), .22f, .8f}, .105f, {{.1f, .046f}, {.34f, .009f}, {.6f, .007f}}}},
        {"shorts", {{Figure::kBottom}, .45f, {{.45f, .018f}, {.6f, .008f}}, Trousers::kShorts}},
        {"cargo", {{Figure::kBottom}, .345f, {{.35f, .026f}, {.6f, .009f}}, Trousers::kCargo}},
        {"romper", {{Figure::kBottom}, .36f, {{.36f, .008f}, {.46f, .026f}, {.64f, .012f}}, Trousers::kShorts}}};
    const auto found = kAll.find(cut);
    return cut.empty() ? nullptr : found == kAll.end() ? &kAll.at("jeans") : &found->second;
}

Vec3 Leg(float angle, float y, float ease) {
    const float radius = kLegRadius(y) + ease, hips = Ramp(.46f, .61f, y), waist = Ramp(.62f, kWaist + .05f, y);
    const UV leg(kLegX + Sin(angle) * radius, Cos(angle) * radius);
    // The outer half of the round becomes the half oval, the inner half its flat side.
    const float turn = std::clamp((std::remainder(angle - 90, 360.f)) * .68f, -90.f, 90.f);
    const float inner = Ramp(132, 180, std::abs(std::remainder(angle - 90, 360.f)));
    const UV half(Cos(turn) * (.174f + ease - .042f * waist),
                  -Sin(turn) * (.104f + ease - .014f * waist) * (1 - inner));
    const UV at = glm::mix(leg, half, hips);
    return {std::max(at.x, 0.f), y, at.y};
}

Binding LegRig(Vec3 at) {
    if (at.y > .46f) return Joint(kHips, kThigh, .565f, .07f, at.y);
    return at.y > .2f ? Joint(kThigh, kShin, kKneeHeight, .06f, at.y) : Joint(kShin, kFoot, .085f, .04f, at.y);
}

void AddTrim(Sculpt& sculpt, const Trousers& cut, const Surface& leg, float low, float high) {
    const Paint cloth = cut.cloth.Plain(), thread = cut.trim == Trousers::kJeans ? Colour(0xD9A441) : cloth.Times(.7f);
    const auto seam = [&](const Paint& paint, float angle) {
        const float top = std::min(high, angle < 0 ? .5f : .7f);
        std::vector<UV> points;
        for (float t = 0; t <= 1; t += .25f) points.emplace_back(angle, glm::mix(low, top, t));
        sculpt.Ribbon(paint, leg, points, {.0022f, .002f}, .002f);
    };
    if (cut.trim == Trousers::kJeans)
        for (const float angle : {78.f, -70.f}) seam(thread, angle);
    if (cut.trim == Trousers::kSlim) seam(cloth.Times(1.35f), 4);
    const bool isTurnedUp = cut.trim == Trousers::kJeans || cut.trim == Trousers::kShorts;
    if (low == cut.hem)
        sculpt.Band(cloth.Times(isTurnedUp ? 1.3f - .2f * (cut.hem > .15f) : 1), leg, low + .01f,
                    isTurnedUp ? UV(.018f, .007f) : UV(.011f, .004f), 18);
    if (cut.trim == Trousers::kCargo && high > .5f) {
        sculpt.Patch(cloth.Times(1.08f), leg, {UV(32, .395f), {112, .395f}, {112, .5f}, {32, .5f}}, .016f);
        sculpt.Patch(cloth.Times(.85f), leg, {UV(30, .475f), {114, .475f}, {114, .512f}, {30, .512f}}, .023f);
        sculpt.Button(Colour(0xD8CBA0), leg, {66, .49f}, .008f, .023f);
    }
    if (high < kWaist) return;
    sculpt.Ribbon(thread, leg, {{6, .66f}, {22, .605f}, {66, .585f}}, {.0022f, .002f}, .001f);
    if (cut.trim != Trousers::kNone)
        sculpt.Patch(cloth.Times(.94f), leg, {UV(150, .535f), {192, .535f}, {196, .6f}, {146, .6f}}, .004f);
    sculpt.Ribbon(cloth.Times(.85f), leg, {{-42, .705f}, {20, .705f}, {90, .705f}, {160, .705f}, {222, .705f}},
                  {.015f, .003f});
}

}  // namespace

void AddBottom(Sculpt& sculpt, const Part& part) {
    const Trousers* cut = TrousersOf(part.cut);
    const float high = std::min(kWaist, part.coveredFrom), foot = part.isInBoots ? kBootTop - .03f : .07f;
    const float low = cut ? std::max(cut->hem, part.isInBoots ? foot : 0) : high;
    const Surface skin = [](float angle, float y) { return Leg(angle, y, 0); };
    const Surface leg = [&](float angle, float y) {
        return Leg(angle, y, cut->ease(y) * (part.isInBoots ? .2f + .8f * Ramp(kBootTop, kBootTop + .06f, y) : 1));
    };
    const auto rows = [&](float length, int least) { return sculpt.Steps(2 + static_cast<int>(length * 40), least); };
    sculpt.rig = LegRig;
    sculpt.openness = [&](Vec3 at, Vec3 normal) {
        const float underHem = high < kWaist ? Ramp(high - .16f, high - .06f, at.y) : 0;
        return 1 - .2f * Ramp(-.3f, -1, normal.x) * Ramp(.2f, .45f, at.y) * Ramp(.56f, .5f, at.y) - .2f * underHem;
    };
    sculpt.Mirrored([&] {
        if (const float bare = std::min(low + .025f, high); low > foot + (sculpt.IsCoarse() ? .08f : 0))
            sculpt.Wrap(kSkinPaint, skin, foot, bare, sculpt.Steps(14, 5), rows(bare - foot, 2));
        if (low >= high) return;
        const int columns = sculpt.Steps(24, 6);
        sculpt.Wrap(cut->cloth, leg, low, sculpt.IsCoarse() ? std::min(high, .65f) : high, columns,
                    rows(high - low, low < .3f ? 4 : 2));
        for (auto& vertex : sculpt.mesh.vertices) {  // the halves meet without a groove
            const float middle = Ramp(.06f, .02f, vertex.position.x) * Ramp(.5f, .56f, vertex.position.y);
            const Vec3 flat(vertex.position.x * 300, 0, std::copysign(127.f, vertex.position.z));
            vertex.normal = glm::normalize(glm::mix(Vec3(vertex.normal), flat, middle * .9f)) * 127.f;
        }
        sculpt.Lid(cut->cloth, leg, low, columns);
        if (!sculpt.IsCoarse()) AddTrim(sculpt, *cut, leg, low, high);
    });
}

}  // namespace models
