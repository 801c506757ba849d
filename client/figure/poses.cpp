// A turn about x swings what hangs from a joint backward.
#include "client/figure/poses.h"

#include "client/figure/body/skeleton.h"

namespace models {

using engine::Pose, engine::Vec3;

namespace {

constexpr float kTurn = glm::two_pi<float>();
constexpr float kArmsOut = .25f;  // enough for hands to pass the widest skirt
constexpr int kSides[] = {0, 1};

float Sign(int right) { return right ? -1 : 1; }

// The turns of two bones that bring their end to `way` from their root. `bend` 1: as a knee, -1: as an elbow.
glm::vec2 Reach(Vec3 way, float upper, float lower, float bend) {
    const float length = std::min(std::hypot(way.y, way.z), upper + lower);
    const auto corner = [](float a, float b, float opposite) {
        return std::acos(std::clamp((a * a + b * b - opposite * opposite) / (2 * a * b), -1.f, 1.f));
    };
    return {std::atan2(-way.z, -way.y) - bend * corner(upper, length, lower),
            bend * (kTurn / 2 - corner(upper, lower, length))};
}

// Puts the ankle there, whatever the body's shift is; `pitch` lowers the toes.
void PlaceFoot(Pose& pose, int right, Vec3 ankle, float pitch = 0) {
    const Vec3 way = ankle - pose.shift - Vec3(0, kHipHeight, 0);
    const glm::vec2 turns = Reach(way, kHipHeight - kKneeHeight, kKneeHeight - kAnkleHeight, 1);
    const float sideways = way.x / (kHipHeight - kAnkleHeight);
    pose.turns[kThigh + right] = {turns.x, 0, sideways};
    pose.turns[kShin + right].x = turns.y;
    pose.turns[kFoot + right] = {pitch - turns.x - turns.y, 0, -sideways};
}

void SetArm(Pose& pose, int right, float swing, float out, float elbow) {
    pose.turns[kArm + right] = {swing, 0, Sign(right) * out};
    pose.turns[kForearm + right] = {-elbow, 0, 0};
}

// Lets a skirt span both legs.
Pose Draped(Pose pose) {
    auto& t = pose.turns;
    const auto [frontThigh, backThigh] = std::minmax(t[kThigh].x, t[kThigh + 1].x);
    const auto [frontShin, backShin] = std::minmax({t[kThigh].x + t[kShin].x, t[kThigh + 1].x + t[kShin + 1].x});
    // It hangs loose: a leg takes it along only when it has come some way, and it lies flat on raised thighs.
    const auto raised = [](float thigh) { return glm::smoothstep(.7f, 1.5f, -thigh); };
    const auto slack = [](float turn) { return std::clamp(turn * .4f, -.36f, .36f); };
    const float frontRaised = raised(frontThigh), backRaised = raised(backThigh);
    const float front = frontThigh - glm::mix(slack(frontThigh), -.11f, frontRaised),
                back = backThigh - std::max(slack(backThigh), 0.f);
    t[kSkirt] = {front, 0, 0};
    t[kSkirt + 1] = {back, 0, 0};
    t[kLap].x = (front + back) / 2;
    t[kHem].x = frontShin - slack(frontShin) - front;
    t[kHem + 1].x = backShin - slack(backShin) - back;
    const auto flatten = [&](int bone, float share, float depth) { pose.squeeze[bone] = {.1f * share, depth * share}; };
    flatten(kSkirt, frontRaised, .33f);
    flatten(kSkirt + 1, backRaised, .5f);
    flatten(kLap, (frontRaised + backRaised) / 2, .25f);
    flatten(kHem, frontRaised, .3f);
    flatten(kHem + 1, backRaised, .6f);
    return pose;
}

void Breathe(Pose& pose, float seconds) {
    const float breath = std::sin(seconds * 2.1f);
    pose.turns[kChest].x -= .022f * breath;
    pose.turns[kHead].x += .016f * breath;
    for (const int right : kSides) pose.turns[kArm + right].z += Sign(right) * .022f * breath;
}

}  // namespace

// Periods without a common multiple, so that it never looks like a loop.
float Glance(float seconds) {
    const float glance = std::clamp(2.4f * std::sin(seconds * .47f) * std::sin(seconds * .29f), -1.f, 1.f);
    return glance * std::abs(glance);
}

Pose Idle(float seconds, float glances) {
    const float sway = std::sin(seconds * .83f), glance = Glance(seconds) * glances;
    Pose pose{.shift = {.011f * sway, 0, 0}};
    for (const int right : kSides) {
        PlaceFoot(pose, right, {Sign(right) * .012f, kAnkleHeight - .01f, 0});
        pose.turns[kFoot + right].y = Sign(right) * .14f;
        SetArm(pose, right, .04f, kArmsOut, .24f);
        pose.turns[kHand + right].y = Sign(right) * -.45f;
    }
    pose.turns[kChest] = {0, .1f * glance, .025f * sway};
    pose.turns[kHead] = {0, .4f * glance, -.035f * sway};
    Breathe(pose, seconds);
    return Draped(pose);
}

Pose Walk(float phase) {
    constexpr float kStep = .2f;  // from the middle
    Pose pose{.shift = {0, -.011f - .012f * std::cos(2 * kTurn * phase), 0}};
    for (const int right : kSides) {
        // Foremost at 0; the foot is on the ground for the first half, rolls off its toes and swings forward.
        const float angle = kTurn * (phase + .5f * static_cast<float>(right)), ahead = std::cos(angle);
        const float swing = std::max(0.f, -std::sin(angle));
        const float pitch = ahead < 0 ? .5f * ahead * ahead * ahead * ahead : -.25f * ahead * ahead;
        const float onToes = std::max(pitch * .13f, -pitch * .05f);
        PlaceFoot(pose, right, {0, kAnkleHeight + onToes + .06f * swing, kStep * ahead}, pitch);
        SetArm(pose, right, .55f * ahead, kArmsOut + .03f, .5f - .25f * ahead);
    }
    const float twist = std::cos(kTurn * phase);
    pose.turns[kChest] = {.05f, .13f * twist, 0};
    pose.turns[kHead] = {-.04f, -.11f * twist, 0};
    return Draped(pose);
}

Pose Cheer(float seconds) {
    const float hop = std::abs(std::sin(seconds * 5.2f)), crouch = std::pow(1 - hop, 3.f);
    Pose pose{.shift = {0, .2f * hop - .07f * crouch, 0}};
    for (const int right : kSides) {
        PlaceFoot(pose, right, {Sign(right) * .03f, kAnkleHeight + .22f * hop, -.03f * hop}, .4f * hop);
        SetArm(pose, right, -.25f, 1.85f + .3f * hop, .2f);
        pose.turns[kForearm + right].z = Sign(right) * .35f;
    }
    pose.turns[kHead].x = -.14f * hop;
    return Draped(pose);
}

Pose Sit(float seconds) {
    Pose pose{.shift = {0, kSeatHeight + .085f - kHipHeight, 0}};
    for (const int right : kSides) {
        PlaceFoot(pose, right, {0, kAnkleHeight, .28f});
        SetArm(pose, right, -.3f, .12f, .75f);
        pose.turns[kHand + right].y = Sign(right) * -1.1f;
    }
    Breathe(pose, seconds);
    return Draped(pose);
}

Pose Pedal(float turns) {
    constexpr float kLean = .32f, kCrankLength = .085f, kWaist = .8f;
    Pose pose{.shift = kSaddle + Vec3(0, .07f - kHipHeight, 0)};
    const float chest = kShoulderHeight - kWaist;
    const Vec3 shoulder = pose.shift + Vec3(0, kWaist + chest * std::cos(kLean), chest * std::sin(kLean));
    const glm::vec2 arm =
        Reach(kGrip - shoulder, kShoulderHeight - kElbowHeight, kElbowHeight - kWristHeight + .06f, -1);
    for (const int right : kSides) {
        const float angle = kTurn * (turns + .5f * static_cast<float>(right));
        const Vec3 pedal = kCrank + Vec3(0, std::cos(angle), std::sin(angle)) * kCrankLength;
        PlaceFoot(pose, right, pedal + Vec3(Sign(right) * .02f, kAnkleHeight, -.05f), .15f);
        SetArm(pose, right, arm.x - kLean, .16f, -arm.y);
        pose.turns[kHand + right].y = Sign(right) * -1.3f;
    }
    pose.turns[kChest] = {kLean, 0, .03f * std::sin(kTurn * turns)};
    pose.turns[kHead].x = -kLean * .85f;
    return Draped(pose);
}

Pose Talk(Pose pose, float seconds) {
    const float beat = std::sin(seconds * 4.3f), slow = std::sin(seconds * 1.7f);
    pose.turns[kHead] += Vec3(.045f * beat, .06f * slow, .04f * slow);
    pose.turns[kArm + 1] = {-.35f, -.45f - .2f * slow, -.3f};
    pose.turns[kForearm + 1].x = -1.3f - .22f * beat;
    pose.turns[kHand + 1].y = -.9f;
    return pose;
}

Pose GetUp(float seconds, float share) {
    Pose sitting{.shift = {0, .17f - kHipHeight, 0}}, crouching{.shift = {0, -.22f, -.05f}},
        standing = Idle(seconds * 2.5f, 0);
    for (const int right : kSides) {
        sitting.turns[kThigh + right] = {-1.5f, Sign(right) * .42f, 0};
        sitting.turns[kFoot + right].x = .2f + .2f * std::sin(seconds * 3 + 2 * Sign(right));
        SetArm(sitting, right, -.55f, .55f, .4f);
        PlaceFoot(crouching, right, {Sign(right) * .05f, kAnkleHeight, .03f});
        SetArm(crouching, right, -1.1f, .4f, .1f);
        SetArm(standing, right, -.2f, .7f, .3f);
    }
    sitting.turns[kHead].z = .07f * std::sin(seconds * 1.3f);
    Breathe(sitting, seconds);
    crouching.turns[kChest].x = .6f;
    crouching.turns[kHead].x = -.35f;
    SetArm(standing, 1, -.5f, 1.6f, 0);
    standing.turns[kHand + 1].y = -1.3f;
    standing.turns[kForearm + 1].z = -.7f - .35f * std::sin(seconds * 8);
    Pose pose =
        Blend(Blend(sitting, crouching, glm::smoothstep(0.f, .5f, share)), standing, glm::smoothstep(.45f, 1.f, share));
    pose.shift *= kBabyHeight;
    return pose;
}

Pose Blend(const Pose& a, const Pose& b, float share) {
    Pose pose{.shift = glm::mix(a.shift, b.shift, share)};
    for (std::size_t i = 0; i < pose.turns.size(); ++i) {
        pose.turns[i] = glm::mix(a.turns[i], b.turns[i], share);
        pose.squeeze[i] = glm::mix(a.squeeze[i], b.squeeze[i], share);
    }
    return pose;
}

}  // namespace models
