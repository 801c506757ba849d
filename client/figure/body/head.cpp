#include "client/figure/body/parts.h"

namespace models {

namespace {

constexpr Vec3 kRadius{.25f, .25f, .235f};

// Where the face's paint has this point: metres along the skin.
UV PaintedAt(float angle, float elevation) {
    const float ring = std::pow(std::max(Cos(elevation), 0.f), .7f);
    return {glm::radians(angle) * kRadius.x * ring, Sin(elevation) * kRadius.y};
}

void RaiseNose(Sculpt::Point& point, const FaceShape& shape, float size) {
    // Small and flat together must still leave a nose, and a low one must clear the moustache.
    const float depth =
        size * (.038f + .01f * shape.noseSize + (shape.noseDepth > 0 ? .024f : .012f) * shape.noseDepth);
    const float height = -.06f + (shape.noseHeight > 0 ? .032f : .02f) * shape.noseHeight;
    size *= 1 + (shape.noseSize > 0 ? .38f : .3f) * shape.noseSize;
    const UV from = (point.uv - UV(0, height)) / (UV(.037f, .029f) * size);
    if (std::abs(from.x) > 3 || std::abs(from.y) > 5) return;
    const float tip = std::exp(-std::pow(glm::dot(from, from), 1.6f) * 1.15f);
    const float bridge = Bell(from.x * 1.45f) * Bell((from.y - .9f) / 1.3f) * .3f;
    point.position.z += depth * (tip + bridge * (1 - tip));
    const float shadow = Bell(from.x * 1.05f) * Bell((from.y + .98f) / .3f) *
                         (.18f + (shape.noseDepth > 0 ? .17f : .08f) * shape.noseDepth);
    point.shade = glm::mix(Vec3(1), Vec3(1.02f, .945f, .93f), tip) * (1.f - shadow * Vec3(.85f, 1.15f, 1.15f));
}

// The triangles that the painted face can reach come first.
void SortOutFace(engine::FigureMesh& mesh, bool hasWholeHead) {
    std::vector<std::uint16_t> face, rest;
    for (auto at = mesh.indices.begin(); at != mesh.indices.end(); at += 3) {
        const auto isPainted = [&](int i) {
            return mesh.vertices[i].position.z > -.03f && mesh.vertices[i].uv.y < .19f;
        };
        auto& list = hasWholeHead || std::any_of(at, at + 3, isPainted) ? face : rest;
        list.insert(list.end(), at, at + 3);
    }
    mesh.faceIndices = face.size();
    face.insert(face.end(), rest.begin(), rest.end());
    mesh.indices = std::move(face);
}

const Paint kBeardPaint{Figure::kBeard,
                        Vec3(1),
                        .16f,
                        .2f,
                        {.upright = .3f, .width = .25f, .repeats = {7, 1}, .ink = Vec3(.6f), .isShade = true}};

Vec3 AboveSkin(float angle, float elevation, float lift, const FaceShape& shape) {
    const Vec3 skin = Skull(angle, elevation, shape);
    return skin + glm::normalize(skin - kFace) * lift;
}

void AddMoustache(Sculpt& sculpt, const FaceShape& shape, bool isTwirled) {
    const auto at = [&](float angle, float elevation, float lift) { return AboveSkin(angle, elevation, lift, shape); };
    sculpt.Mirrored([&] {
        if (isTwirled)
            AddLock(sculpt, kBeardPaint,
                    {at(-2, -24.5f, .004f), at(8, -25.5f, .012f), at(17, -26.5f, .012f), at(24, -24.5f, .012f),
                     at(28, -19, .014f)},
                    {.019f, .016f});
        else
            AddLock(sculpt, kBeardPaint,
                    {at(-2, -25.5f, .004f), at(10, -26, .012f), at(22, -29, .014f), at(30, -39, .02f)}, {.019f, .015f});
    });
}

void AddFullBeard(Sculpt& sculpt, const FaceShape& shape) {
    const Curve edge{{0, -47}, {14, -45.5f}, {25, -37}, {33, -28}, {52, -23}, {68, -10}, {76, 2}, {86, 2}};
    const int columns = sculpt.Steps(44, 8);
    Paint mass = kBeardPaint.Times(.9f);
    mass.pattern.repeats.x = 46;
    sculpt.Sheet(mass, columns, sculpt.Steps(14, 3), [&](float u, float even) {
        const float angle = 172 * u - 86, v = Sin(90 * even), elevation = glm::mix(-90.f, edge(std::abs(angle)), v);
        const float full = std::sqrt(std::min(1.f, (1 - v) * 5)) * Ramp(88, 66, std::abs(angle));
        Vec3 at = AboveSkin(angle, elevation, full * .03f - .002f, shape);
        at.y -= .03f * full * Bell(angle / 40) * Ramp(-90, -65, elevation);
        return Sculpt::Point{at, {u, v}};
    });
    for (float angle = -66; angle <= 66 && !sculpt.IsCoarse(); angle += 11) {
        const float top = edge(std::abs(angle)) - 2, end = std::max(top - 34, -70.f), middle = Bell(angle / 40);
        AddLock(sculpt, kBeardPaint.Times(1 + .06f * Sin(angle * 16)),
                {AboveSkin(angle, top, .004f, shape),
                 AboveSkin(angle, (top + end) / 2, .03f, shape) - Vec3(0, .018f * middle, 0),
                 AboveSkin(angle * .92f, end, .036f, shape) - Vec3(0, .012f + .045f * middle, 0)},
                {.028f, .013f});
    }
}

void AddGlasses(Sculpt& sculpt) {
    const Paint frame = Colour(0x8A6420, .7f);
    const auto rim = [](float angle) {
        const float x = .1f + .068f * Sin(angle);
        return kFace + Vec3(x, -.004f + .062f * Cos(angle), .268f - 1.5f * x * x);
    };
    sculpt.Mirrored([&] {
        sculpt.Tube(frame, sculpt.Steps(6, 3), sculpt.Steps(28, 8),
                    [&](float t) { return Sculpt::Section{rim(360 * t), UV(.0055f), {0, 0, 1}}; });
        sculpt.Cord(frame, {rim(-72), kFace + Vec3(-.01f, .024f, .272f)}, .005f, .005f);
        sculpt.Cord(frame, {rim(80), AboveSkin(62, 3, .018f, {}), AboveSkin(95, 4, .008f, {})}, .005f, .005f);
    });
}

}  // namespace

Vec3 Skull(float angle, float elevation, const FaceShape& shape) {
    const float up = Sin(elevation), low = std::max(-up, 0.f), front = Ramp(-.5f, .3f, Cos(angle));
    const float fullness = up > 0 ? .9f : .72f - shape.jaw * front * (shape.jaw > 0 ? .28f : .26f);
    const float square = 1 + .035f * Sin(2 * angle) * Sin(2 * angle) * Cos(elevation);
    const float cheek = (.035f + .03f * shape.jaw) * Bell((std::abs(angle) - 58) / 36) * Bell((elevation + 27) / 17);
    const float ring = std::pow(std::max(Cos(elevation), 0.f), fullness) * (square + cheek);
    Vec3 at = kRadius * Vec3(Sin(angle) * ring, up, Cos(angle) * ring);
    at.z += .035f * low * low;
    const float chin = Ramp(.62f, .98f, low) * Bell(at.x / .14f) * Ramp(-.08f, .1f, at.z);
    return kFace + at +
           chin * Vec3(0, -.004f - shape.chin * (shape.chin > 0 ? .034f : .018f), .012f + .016f * shape.chin);
}

void AddHead(Sculpt& sculpt, const Part& part) {
    sculpt.rig = [](Vec3) { return Binding{kHead}; };
    FaceShape shape = part.shape;
    shape.jaw = shape.jaw * .9f + (part.isWoman ? -.22f : .08f);
    const float dense = sculpt.IsCoarse() ? .8f : .34f;  // the grid is finest round the nose
    sculpt.Sheet(kSkinPaint, sculpt.Steps(68, 10), sculpt.Steps(54, 7), [&](float u, float v) {
        const float s = 2 * u - 1, t = 2 * v - 1;
        const float angle = 180 * s * glm::mix(s * s, 1.f, dense);
        const float elevation = 90 * (t * glm::mix(t * t, 1.f, dense + .12f) - .18f * (1 - t * t));
        Sculpt::Point point{Skull(angle, elevation, shape), PaintedAt(angle, elevation)};
        if (!sculpt.IsCoarse() && std::abs(angle) < 60) RaiseNose(point, shape, part.isWoman ? .84f : 1);
        point.shade *= 1 - .1f * Ramp(22, 48, elevation);  // under the hair
        return point;
    });
    SortOutFace(sculpt.mesh, sculpt.IsCoarse());
    if (part.cut == "full") AddFullBeard(sculpt, shape);
    if (part.cut == "full" || part.cut == "moustache") AddMoustache(sculpt, shape, part.cut == "moustache");
    if (part.hasGlasses) AddGlasses(sculpt);
}

}  // namespace models
