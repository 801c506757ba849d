#pragma once

#include <span>

#include "client/figure/body/parts.h"

namespace models {

// Makes a top: its trunk and sleeves by these measures, and the skin that it leaves bare. Trimmings go on `trunk` and
// `sleeve` afterwards.
class Tailor {
public:
    struct Measures {
        Paint cloth{Figure::kTop};
        float ease = .012f;  // between skin and cloth
        float hem = .635f;   // height
        Curve flare = 0;     // more ease, by the height
        float folds = 0;     // depth of a skirt's
        Curve neckline{{0, 1.088f}, {35, 1.098f}, {75, 1.116f}, {180, 1.118f}};
        float cuff = .88f;  // height at which the sleeves end; above the shoulder there are none
        Curve sleeveEase = .012f;
        bool isFitted = true;  // follows the waist
    };

    Tailor(Sculpt& sculpt, bool isWoman, Measures measures);
    Tailor(const Tailor&) = delete;

    Sculpt& sculpt;
    const Measures cut;
    Surface skin, trunk, sleeve;  // the left sleeve

    void OnSleeves(const std::function<void()>& trim);
    void Hem(const Paint& paint, UV radius) {
        sculpt.Band(paint, trunk, cut.hem + radius.x * .6f, radius, cut.folds > 0 ? 60 : 32);
    }
    void Cuffs(const Paint& paint, UV radius);
    void Piping(const Paint& paint, float radius);  // along the neckline
    // Turned down from `fold` to `edge`, heights by the angle. Its points lie `spread` degrees beyond the fold's ends.
    void Collar(const Paint& paint, const Curve& fold, const Curve& edge, float spread);

private:
    Vec3 Trunk(float angle, float y, bool isCloth) const;
    Vec3 Arm(float angle, float y, float ease) const;
    void AddTrunk();
    void AddArm();
    void JoinShoulder(std::span<engine::FigureMesh::Vertex> arm) const;
    void AddHand();

    const bool isWoman_;
};

}  // namespace models
