// The tools that parts are made with. All is a sheet of quads bent into shape, so hems are clean at every detail.
// Angles are degrees round the upright axis: 0 is the front, 90 the person's left.
#pragma once

#include <functional>

#include "client/figure/body/skeleton.h"
#include "client/figure/person.h"

namespace models {

using engine::Figure, engine::Rgb, engine::Vec3;
using UV = glm::vec2;

inline float Sin(float degrees) { return std::sin(glm::radians(degrees)); }
inline float Cos(float degrees) { return std::cos(glm::radians(degrees)); }
inline float Bell(float x) { return std::exp(-x * x); }
inline float Ramp(float from, float to, float x) { return glm::smoothstep(0.f, 1.f, (x - from) / (to - from)); }

// Through all points; t runs from 0 to 1.
template <class T> T Spline(const std::vector<T>& points, float t) {
    const int last = static_cast<int>(points.size()) - 1;
    const int i = std::clamp(static_cast<int>(t * static_cast<float>(last)), 0, last - 1);
    const float f = t * static_cast<float>(last) - static_cast<float>(i);
    const T b = points[i], c = points[i + 1];
    const T a = i > 0 ? points[i - 1] : b * 2.f - c, d = i + 1 < last ? points[i + 2] : c * 2.f - b;
    return b + (c - a + (a * 2.f - b * 5.f + c * 4.f - d + ((b - c) * 3.f + d - a) * f) * f) * f * .5f;
}

// A smooth function through pairs of rising x and y. It never overshoots, and is level beyond its ends.
struct Curve {
    std::vector<UV> points;

    Curve(float level) : points{{0, level}} {}
    Curve(std::initializer_list<UV> points) : points(points) {}
    float operator()(float x) const;
};

struct Pattern {
    float upright = 0, level = 0, dots = 0;  // how strong stripes and dots are
    float width = .5f;                       // their share of a repeat
    UV repeats{1, 1};                        // once round, and in a metre of height
    Vec3 ink{0};
    bool isShade = false;  // the ink multiplies the cloth's colour
};

struct Paint {
    Figure::Dye dye = Figure::kUndyed;
    Vec3 tint{1};  // up to 2
    float gloss = 0, sheen = .12f;
    Pattern pattern;

    Paint Times(float factor) const { return {dye, tint * factor, gloss, sheen, pattern}; }
    Paint Inside() const { return {dye, tint * .5f, 0, 0}; }
    Paint Plain(float factor = 1) const { return {dye, tint * factor, gloss, sheen}; }
};
inline Paint Colour(std::uint32_t hex, float gloss = 0) { return {.tint = Rgb(hex), .gloss = gloss}; }
inline const Paint kSkinPaint{Figure::kSkin, Vec3(1), .1f, .2f}, kGold = Colour(0xF2BE3C, .9f);

struct Binding {
    int first, second = first;
    float weight = 1;  // of the first
};
// From the upper bone to the lower one, within `reach` of the joint's height.
inline Binding Joint(int upper, int lower, float joint, float reach, float y) {
    return {upper, lower, Ramp(joint - reach, joint + reach, y)};
}

using Surface = std::function<Vec3(float angle, float height)>;
Vec3 NormalOf(const Surface& surface, UV at);

class Sculpt {
public:
    struct Point {
        Vec3 position;
        UV uv;
        Vec3 shade{1};
    };
    struct Section {  // of a tube
        Vec3 middle;
        UV radius;  // sideways, and towards `up`
        Vec3 up;
        float shade = 1;
    };

    explicit Sculpt(Detail detail) : detail(detail) {}

    const Detail detail;
    engine::FigureMesh mesh;
    std::function<Binding(Vec3)> rig;                     // for all that is added from now on
    std::function<float(Vec3 at, Vec3 normal)> openness;  // to the light; may be empty

    bool IsFine() const { return detail == Detail::kFine; }
    bool IsCoarse() const { return detail == Detail::kCoarse; }
    int Steps(int fine, int least) const;

    // u and v run from 0 to 1. It is seen from where u runs to the right and v up.
    void Sheet(const Paint& paint, int columns, int rows, const std::function<Point(float u, float v)>& point);
    // `underside` darkens what faces away from `up`, as the shadow of what it lies on.
    void Tube(const Paint& paint, int sides, int rows, const std::function<Section(float t)>& section,
              float underside = 1);
    void Cord(const Paint& paint, const std::vector<Vec3>& points, float radius, float lastRadius);  // round ends
    void Ball(const Paint& paint, Vec3 middle, Vec3 radius, int fineSides = 12);

    // All round a surface, between two edges: heights by the angle, alike on both sides.
    void Wrap(const Paint& paint, const Surface& surface, const Curve& low, const Curve& high, int columns, int rows);
    void Lid(const Paint& paint, const Surface& surface, float height, int columns);  // closes it from below

    // What is sewn on; points are an angle and a height. The coarsest detail has none of it but patches.
    void Band(const Paint& paint, const Surface& surface, const Curve& height, UV radius, int fineRows = 28);
    void Ribbon(const Paint& paint, const Surface& surface, const std::vector<UV>& points, UV radius, float lift = 0);
    void Patch(const Paint& paint, const Surface& surface, std::array<UV, 4> corners, float lift);
    void Button(const Paint& paint, const Surface& surface, UV at, float radius, float lift = 0);

    void Mirrored(const std::function<void()>& addLeft);  // adds it on both sides

private:
    void AddVertex(const Paint& paint, const Point& point, Vec3 normal);
};

}  // namespace models
