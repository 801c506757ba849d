// At rest a person stands at the origin and faces +z; arms and legs hang straight down. Metres.
#pragma once

#include "client/figure/poses.h"

namespace models {

// Of a pair, the left one (at +x) is named and the right one follows it. Skirt and hem have a front and a back instead,
// which follow whichever leg is foremost and hindmost.
enum Bone : std::uint8_t {
    kHips,
    kChest,
    kHead,
    kArm,
    kForearm = kArm + 2,
    kHand = kForearm + 2,
    kThigh = kHand + 2,
    kShin = kThigh + 2,
    kFoot = kShin + 2,
    kSkirt = kFoot + 2,
    kHem = kSkirt + 2,
    kLap = kHem + 2,  // halfway between the skirt's front and back
    kBones
};

inline constexpr float kShoulderHeight = 1.006f, kElbowHeight = .838f, kWristHeight = .68f;
inline constexpr float kKneeHeight = .36f, kAnkleHeight = .1f, kLegX = .09f;
inline constexpr float kBabyHeight = .44f;  // of its body, as a share of a grown one

inline float ShoulderX(bool isWoman) { return isWoman ? .152f : .172f; }

}  // namespace models
