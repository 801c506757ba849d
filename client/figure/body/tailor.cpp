/*
 * Builds the geometry of a top from its measures: cloth trunk and sleeves, hands, and the skin
 * left bare. Trunk and arm are functions from angle and height to a point, with 0 degrees in front
 * and 90 at the left side; cloth is the same function with ease added, so trimmings laid on it fit
 * whatever the cut. The constructor sets up these surfaces first, then makes the arms, then the
 * trunk. The sculpt's rig and openness are shared state: OnSleeves turns them to the arm and
 * afterwards to the trunk, so work on a sleeve has to go through it.
 */
#include "client/figure/body/tailor.h"

namespace models {

namespace {

// Half the width and depth of the trunk, by the height.
const Curve kManWide{{.6f, .182f},   {.7f, .172f},  {.82f, .164f}, {.94f, .168f},  {1.025f, .188f},
                     {1.058f, .17f}, {1.08f, .13f}, {1.1f, .09f},  {1.12f, .068f}, {1.15f, .062f}};
const Curve kWomanWide{{.6f, .184f},   {.69f, .168f},   {.82f, .128f},   {.94f, .144f},  {1.022f, .166f},
                       {1.053f, .15f}, {1.074f, .114f}, {1.096f, .076f}, {1.12f, .058f}, {1.15f, .052f}};
const Curve kManDeep{{.6f, .118f},   {.82f, .118f},  {.96f, .12f}, {1.04f, .104f},
                     {1.085f, .08f}, {1.12f, .062f}, {1.15f, .06f}};
const Curve kWomanDeep{{.6f, .12f},    {.69f, .116f},  {.82f, .098f},  {.96f, .104f},
                       {1.04f, .092f}, {1.085f, .07f}, {1.12f, .054f}, {1.15f, .052f}};
const Curve kArmRadius{{.66f, .031f}, {.7f, .033f}, {.79f, .042f}, {.85f, .042f}, {.93f, .048f}, {1, .05f}};

Binding TrunkRig(Vec3 at) {
    if (at.y > 1.13f) return Joint(kHead, kChest, 1.2f, .06f, at.y);
    if (at.y > .66f) return Joint(kChest, kHips, .8f, .12f, at.y);
    // A corner follows two bones only. The lap is what front and back come to at the sides, so nothing tears there.
    if (at.y > .59f) return Joint(kHips, kLap, .625f, .035f, at.y);
    // Front is 1 before, 0 behind and .5 at the sides, so fromSide is 0 at a side and 1 before and
    // behind.
    const float front = Ramp(-.07f, .07f, at.z), fromSide = std::abs(2 * front - 1);
    const int back = front < .5f;
    if (at.y > .5f) {
        // Passes from the lap to the front or back bone and meets the branch below .5 without a
        // step. With front at .8, fromSide is .6 and the lap keeps .4; half of the lap counts as
        // front, and .2 + .6 = .8 is the share given below.
        const float down = (.59f - at.y) / .09f;
        return {kLap, kSkirt + back, 1 - down * (2 - down) * fromSide};
    }
    // Before and behind they round the knee, at the sides they join front and back.
    if (fromSide > .9f) return Joint(kSkirt + back, kHem + back, kKneeHeight - .015f, .065f, at.y);
    const int bone = at.y > kKneeHeight ? kSkirt : kHem;
    return {bone, bone + 1, front};
}

Binding ArmRig(Vec3 at) {
    return at.y > .75f ? Joint(kArm, kForearm, kElbowHeight, .05f, at.y)
                       : Joint(kForearm, kHand, kWristHeight - .015f, .02f, at.y);
}

float UnderTheHead(Vec3 at, Vec3 normal) {
    const Vec3 toHead = kFace - at;
    const float near = Ramp(.42f, .24f, glm::length(toHead));
    const float underArm = Ramp(.6f, 1, std::abs(normal.x)) * Ramp(.62f, .9f, at.y) * Ramp(1, .9f, at.y);
    return 1 - near * (.16f + .1f * glm::dot(normal, glm::normalize(toHead))) - .16f * underArm;
}

}  // namespace

Tailor::Tailor(Sculpt& sculpt, bool isWoman, Measures measures)
    : sculpt(sculpt), cut(std::move(measures)), isWoman_(isWoman) {
    // The surfaces hold `this`, so a copied Tailor would go on reading the old one; hence no
    // copies.
    skin = [this](float angle, float y) { return Trunk(angle, y, false); };
    trunk = [this](float angle, float y) { return Trunk(angle, y, true); };
    sleeve = [this](float angle, float y) { return Arm(angle, y, cut.sleeveEase(y)); };
    // Arms come first, because OnSleeves ends by setting the rig and openness that AddTrunk needs.
    OnSleeves([this] { AddArm(); });
    AddTrunk();
}

Vec3 Tailor::Trunk(float angle, float y, bool isCloth) const {
    // Over the shoulders cloth must lie on top as well as around, so it takes its outline from
    // lower down and only half its ease outwards. With ease .012 at height 1.08 it reads the body
    // at 1.0716 and adds .006.
    const float ease = isCloth ? cut.ease + cut.flare(y) : 0, under = y - ease * .7f * Ramp(1, 1.08f, y);
    UV radius((isWoman_ ? kWomanWide : kManWide)(under), (isWoman_ ? kWomanDeep : kManDeep)(under));
    if (isCloth && isWoman_ && !cut.isFitted) radius += UV(.02f, .014f) * Bell((y - .82f) / .1f);
    radius += ease * (1 - .5f * Ramp(1, 1.08f, y));
    // Ten folds go round, from nothing at .78 to full depth at the hem. The hem has to stay below
    // .78, or the division fails.
    if (isCloth) radius += cut.folds * Cos(angle * 10) * std::sqrt(std::clamp((.78f - y) / (.78f - cut.hem), 0.f, 1.f));
    // Widens the trunk over the arm's joint, skin and cloth alike. The remainder makes 270 degrees
    // count as -90.
    const float overArm =
        cut.cuff < kShoulderHeight ? .02f * Bell((under - 1.038f) / .027f) : .012f * Bell((under - 1.052f) / .03f);
    radius.x += overArm * Bell((std::abs(std::remainder(angle, 360.f)) - 90) / 38);
    const float square = 1 + .05f * Sin(2 * angle) * Sin(2 * angle) * Ramp(1.1f, 1.02f, y);
    // Unlike the line over the arm, this takes the angle as it is: the front must come as angles
    // near 0, not near 360.
    const float bust = isWoman_ ? .026f * Bell((y - .945f) / .058f) * Ramp(75, 25, std::abs(angle)) : 0;
    return {Sin(angle) * radius.x * square, y, Cos(angle) * radius.y * square + bust};
}

// Its top is a dome round the shoulder's joint, so it fits the trunk however the arm is turned.
Vec3 Tailor::Arm(float angle, float y, float ease) const {
    // With a full radius of .05, a point .03 above the joint has above = .6 and radius .05 * .8 =
    // .04. Any height past the top gives the top itself.
    const float full = kArmRadius(y) * (isWoman_ ? .9f : 1) + ease,
                above = std::clamp((y - kShoulderHeight) / full, 0.f, 1.f);
    const float radius = full * std::sqrt(1 - above * above);
    return {ShoulderX(isWoman_) + Sin(angle) * radius, std::min(y, kShoulderHeight + full), Cos(angle) * radius};
}

void Tailor::OnSleeves(const std::function<void()>& trim) {
    sculpt.rig = ArmRig;
    sculpt.openness = [](Vec3 at, Vec3 normal) {
        return 1 - .18f * Ramp(-.2f, -1, normal.x) * Ramp(.7f, .88f, at.y) * Ramp(1, .9f, at.y);
    };
    sculpt.Mirrored(trim);
    // Sets the trunk's rig whatever was set before, so a rig of one's own must be set after the
    // last call here.
    sculpt.rig = [isShort = cut.hem > .55f](Vec3 at) {  // a jacket ends above the lap
        return isShort && at.y < .66f ? Binding{kHips} : TrunkRig(at);
    };
    sculpt.openness = UnderTheHead;
}

// Only for cuts with sleeves: with a cuff above the shoulder the surface shrinks to a single
// point.
void Tailor::Cuffs(const Paint& paint, UV radius) {
    OnSleeves([&] { sculpt.Band(paint, sleeve, cut.cuff + radius.x * .6f, radius, 16); });
}

void Tailor::Piping(const Paint& paint, float radius) {
    if (sculpt.IsCoarse()) return;
    sculpt.Tube(paint, sculpt.Steps(8, 4), sculpt.Steps(44, 12), [&](float t) {
        const float angle = 360 * t - 180;
        return Sculpt::Section{trunk(angle, cut.neckline(std::abs(angle))), UV(radius), {Sin(angle), .8f, Cos(angle)}};
    });
}

void Tailor::Collar(const Paint& paint, const Curve& fold, const Curve& edge, float spread) {
    const int columns = sculpt.Steps(30, 3), rows = sculpt.Steps(10, 1);
    sculpt.Mirrored([&] {
        sculpt.Sheet(paint, columns, rows, [&](float u, float v) {
            // Its first column lies on the cloth, and closes the end.
            const float along = std::max(0.f, (u * static_cast<float>(columns) - 1) / static_cast<float>(columns - 1));
            // Columns crowd towards the front, where the collar bends most: halfway along, only .5
            // * (.4 + .3) = .35 of the angle is done.
            const float angle = glm::mix(fold.points.front().x, 180.f, along * (.4f + .6f * along)), lift = u > 0;
            // The edge's height is read at the fold's angle, not at the shifted one. The shift
            // fades with the square, to a quarter of `spread` halfway and none at the back, where
            // the mirrored halves meet.
            const UV outer(angle + spread * (1 - along) * (1 - along), edge(angle));
            const Vec3 rim = trunk(outer.x, outer.y), normal = NormalOf(trunk, outer), out(Sin(angle), 0, Cos(angle));
            const Vec3 neck = skin(angle, fold(angle)), crest = neck + out * (.006f + .017f * lift);
            const Vec3 raised = rim + normal * (.013f * lift),
                       middle = (raised + crest) / 2.f + normal * (.009f * lift);
            // From the cloth over the crest and down inside the neck; both ends sink below their
            // surface so that no gap shows.
            const std::vector<Vec3> profile{rim - normal * .003f,
                                            raised,
                                            middle,
                                            crest,
                                            neck + out * .008f + Vec3(0, .005f * lift, 0),
                                            neck - out * .004f - Vec3(0, .012f, 0)};
            return Sculpt::Point{
                Spline(profile, sculpt.IsCoarse() ? .2f + .4f * v : v), {}, Vec3(v == 0 || u == 0 ? .75f : 1)};
        });
    });
}

void Tailor::AddTrunk() {
    // The skin starts a little below the neckline, so the cloth overlaps it.
    Curve bare = cut.neckline;
    for (UV& point : bare.points) point.y -= sculpt.IsCoarse() ? 0 : .02f;
    sculpt.Wrap(kSkinPaint, skin, bare, 1.23f, sculpt.Steps(36, 6),
                sculpt.Steps(bare(0) < 1 ? 24 : 12, bare(0) < 1 ? 3 : 2));
    // Ten folds need the 60 columns, six to each.
    const int columns = cut.folds > 0 ? sculpt.Steps(60, 8) : sculpt.Steps(36, 8), isLong = cut.hem < .5f;
    sculpt.Wrap(cut.cloth, trunk, cut.hem, cut.neckline, columns, sculpt.Steps(22 + 10 * isLong, 4 + 2 * isLong));
    sculpt.Lid(cut.cloth.Times(1.4f), trunk, cut.hem, columns);  // seen between the knees of who sits
    if (sculpt.IsCoarse()) return;
    sculpt.Sheet(cut.cloth.Plain(.8f), columns, 1, [&](float u, float v) {  // from the neckline to the skin
        const float angle = 360 * u - 180, y = cut.neckline(std::abs(angle));
        // The inner edge is drawn in to .9, inside the skin, which hides where it ends.
        return Sculpt::Point{v > 0 ? skin(angle, y - .004f) * Vec3(.9f, 1, .9f) : trunk(angle, y)};
    });
}

void Tailor::AddArm() {
    const int columns = sculpt.Steps(16, 5);
    const bool hasSleeve = cut.cuff < kShoulderHeight;
    const float top = kShoulderHeight + kArmRadius(kShoulderHeight) * (isWoman_ ? .9f : 1);
    if (hasSleeve) {
        Paint cloth = cut.cloth;
        // Fewer repeats for the smaller girth, but a whole number, so that the pattern closes
        // round the arm: 26 become 10.
        cloth.pattern.repeats.x = std::round(cloth.pattern.repeats.x * .38f);
        sculpt.Wrap(cloth, sleeve, cut.cuff, top + cut.sleeveEase(1.1f), columns,
                    sculpt.Steps(cut.cuff < .8f ? 20 : 12, 3));
        sculpt.Lid(cut.cloth, sleeve, cut.cuff, columns);
    }
    const Surface arm = [this](float angle, float y) { return Arm(angle, y, 0); };
    const float bare = hasSleeve ? cut.cuff + .025f : top;
    // Taken before the arm is added, so that JoinShoulder gets this arm's vertices and no others.
    const std::size_t first = sculpt.mesh.vertices.size();
    // A coarse figure goes without the skin under a long sleeve: a cuff at .695 gives .72, and the
    // hand is a ball that reaches it.
    if (!sculpt.IsCoarse() || bare > .75f)
        sculpt.Wrap(kSkinPaint, arm, kWristHeight - .025f, bare, sculpt.Steps(14, 4),
                    sculpt.Steps(2 + static_cast<int>((bare - .66f) * 48), 2));
    if (!hasSleeve) JoinShoulder(std::span(sculpt.mesh.vertices).subspan(first));
    AddHand();
}

// Where a bare arm meets the trunk, it stays with the trunk and is lit like it, so that no seam shows.
void Tailor::JoinShoulder(std::span<engine::FigureMesh::Vertex> arm) const {
    for (auto& vertex : arm) {
        const Vec3 at = vertex.position;
        // Dividing by half the width and depth undoes the oval, so this is the angle that `skin`
        // expects, not the plain one seen from above.
        const UV near(glm::degrees(std::atan2(at.x / skin(90, at.y).x, at.z / skin(0, at.y).z)), at.y);
        const Vec3 normal = NormalOf(skin, near);
        // 1 at the trunk's skin or inside it, 0 from .03 outside it or below .965.
        const float share = Ramp(.965f, 1.005f, at.y) * Ramp(.03f, .004f, glm::dot(at - skin(near.x, near.y), normal));
        if (share == 0) continue;
        vertex.normal = glm::normalize(glm::mix(Vec3(vertex.normal) / 127.f, normal, share)) * 127.f;
        vertex.tint = {glm::mix(Vec3(vertex.tint), Vec3(128 * UnderTheHead(at, normal)), share), vertex.tint.a};
        // Replaces the forearm, which has no share left this far above the elbow. A share of .5
        // leaves the arm a weight of 127 out of 255.
        vertex.bones[1] = kChest;
        vertex.weight = static_cast<std::uint8_t>(255 * (1 - share));
    }
}

// The palm faces the thigh, the thumb points forward.
void Tailor::AddHand() {
    const Vec3 wrist(ShoulderX(isWoman_), kWristHeight, 0);
    const float size = isWoman_ ? .92f : 1.02f;
    const auto at = [&](float x, float y, float z) { return wrist + Vec3(x, y, z) * size; };
    if (sculpt.IsCoarse()) return sculpt.Ball(kSkinPaint, at(0, -.045f, 0), {.042f, .075f, .052f});
    sculpt.Ball(kSkinPaint, at(.001f, -.045f, .001f), Vec3(.03f, .054f, .047f) * size, 14);
    sculpt.Cord(kSkinPaint, {at(-.004f, -.018f, .016f), at(-.012f, -.044f, .052f), at(-.022f, -.082f, .066f)},
                .02f * size, .0135f * size);
    // From knuckle to tip the fingers spread a little and bend towards the thigh, which is at -x
    // from the left hand.
    for (const auto& [z, length] : {std::pair{.031f, .132f}, {.01f, .141f}, {-.011f, .135f}, {-.031f, .12f}})
        sculpt.Cord(kSkinPaint,
                    {at(.006f, -.05f, z * .85f), at(.005f, -length * .72f, z * 1.04f), at(-.017f, -length, z * 1.12f)},
                    .0148f * size, .012f * size);
}

}  // namespace models
