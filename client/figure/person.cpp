#include "client/figure/person.h"

#include "client/figure/body/parts.h"

namespace models {

namespace {

// A baby is a grown person with a short, round body.
constexpr Vec3 kBabyBody{.66f, kBabyHeight, .8f};
constexpr float kBabyHead = .8f;

void ShrinkToBaby(engine::FigureMesh& mesh, bool isHead) {
    const Vec3 chin(0, 1.17f, 0);
    for (auto& vertex : mesh.vertices) {
        vertex.position = isHead ? (vertex.position - chin) * kBabyHead + chin * kBabyBody - Vec3(0, .02f, 0)
                                 : vertex.position * kBabyBody;
        const bool hasNormal = vertex.normal != glm::i8vec3(0);  // a surface that closes in a point has none there
        if (!isHead && hasNormal) vertex.normal = glm::normalize(Vec3(vertex.normal) / kBabyBody) * 127.f;
    }
}

}  // namespace

std::array<Part, Part::kKinds> PartsOf(const Cuts& cuts) {
    const float coveredFrom = LegsCoveredFrom(cuts.top);
    std::array<Part, Part::kKinds> parts{Part{.kind = Part::kHead,
                                              .cut = cuts.beard,
                                              .isWoman = cuts.isWoman,
                                              .hasGlasses = cuts.hasGlasses,
                                              .shape = cuts.shape},
                                         Part{.kind = Part::kHair, .cut = cuts.hair, .hasCap = cuts.hasCap},
                                         Part{.kind = Part::kTop, .cut = cuts.top, .isWoman = cuts.isWoman},
                                         Part{.kind = Part::kBottom,
                                              .cut = coveredFrom < .3f ? "" : cuts.bottom,
                                              .isInBoots = cuts.shoes == "boots",
                                              .coveredFrom = coveredFrom},
                                         Part{.kind = Part::kShoes, .cut = cuts.shoes}};
    for (Part& part : parts) part.isBaby = cuts.isBaby;
    return parts;
}

std::shared_ptr<const engine::FigureMesh> MakePart(const Part& part, Detail detail) {
    constexpr void (*kMakers[Part::kKinds])(Sculpt&, const Part&) = {AddHead, AddHair, AddTop, AddBottom, AddShoes};
    Sculpt sculpt(detail);
    kMakers[part.kind](sculpt, part);
    if (part.isBaby) ShrinkToBaby(sculpt.mesh, part.kind <= Part::kHair);
    engine::Trim(sculpt.mesh);
    return std::make_shared<engine::FigureMesh>(std::move(sculpt.mesh));
}

std::vector<engine::Figure::Bone> BonesOf(const Cuts& cuts) {
    std::vector<engine::Figure::Bone> bones(kBones);
    bones[kHips] = {-1, {0, kHipHeight, 0}};
    bones[kChest] = {kHips, {0, .8f, 0}};
    bones[kHead] = {kChest, {0, 1.19f, 0}};
    for (const int right : {0, 1}) {
        const float side = right ? -1 : 1, shoulder = side * ShoulderX(cuts.isWoman);
        bones[kArm + right] = {kChest, {shoulder, kShoulderHeight, 0}};
        bones[kForearm + right] = {kArm + right, {shoulder, kElbowHeight, 0}};
        bones[kHand + right] = {kForearm + right, {shoulder, kWristHeight, 0}};
        bones[kThigh + right] = {kHips, {side * kLegX, kHipHeight, 0}};
        bones[kShin + right] = {kThigh + right, {side * kLegX, kKneeHeight, 0}};
        bones[kFoot + right] = {kShin + right, {side * kLegX, kAnkleHeight, 0}};
    }
    bones[kLap] = {kHips, {0, kHipHeight, 0}};
    for (const int back : {0, 1}) {
        bones[kSkirt + back] = {kHips, {0, kHipHeight, 0}};
        bones[kHem + back] = {kSkirt + back, {0, kKneeHeight, 0}};
    }
    if (cuts.isBaby)
        for (auto& bone : bones) bone.pivot *= kBabyBody;
    return bones;
}

}  // namespace models
