#include "client/figure/figure_animator.h"

#include "client/figure/poses.h"

namespace client {

using namespace engine;

namespace {

constexpr float kPoseLag = .12f, kBlink = .2f, kGettingUp = 1.1f;  // seconds
constexpr float kCrankTurns = 1.3f;                                // a second

}  // namespace

FigureAnimator::Flag FigureAnimator::FlagOf(std::string_view name) {
    constexpr std::string_view kNames[kFlags] = {"isWalking",  "isPedaling", "isSitting", "isSpeaking",
                                                 "isCheering", "isBlinking", "isSelected"};
    return name == "IsMove" ? kWalking : static_cast<Flag>(std::ranges::find(kNames, name) - kNames);
}

void FigureAnimator::SetBool(std::string_view name, bool value) {
    const Flag flag = FlagOf(name);
    if (flag == kFlags) return;
    if (flag == kBlinking && value && !flags_[flag]) blinkLeft_ = kBlink;
    flags_[flag] = value;
}

bool FigureAnimator::GetBool(std::string_view name) const {
    const Flag flag = FlagOf(name);
    return flag != kFlags && flags_[flag];
}

void FigureAnimator::SetFloat(std::string_view name, float value) {
    if (name == "GettingUpSpeed") gettingUpSpeed_ = value;
}

void FigureAnimator::Play(std::string_view state) {
    if (state == "Idle") {
        flags_ = {};
        shares_ = {};
    }
    blinkLeft_ = 0;
    if (Figure* figure = GetObject().Find<Figure>()) MoveFace(figure->face);
}

void FigureAnimator::OnLateUpdate(const Frame& frame) {
    Advance(static_cast<float>(frame.delta) * speed);
    Figure* figure = GetObject().Find<Figure>();
    if (!figure) return;
    figure->pose = CurrentPose();
    MoveFace(figure->face);
}

void FigureAnimator::Advance(float seconds) {
    now_ += seconds;
    phase_ = std::fmod(phase_ + pace * seconds, 1.f);
    const float kept = std::exp(-seconds / kPoseLag);
    for (const Flag flag : {kPedaling, kSitting, kSpeaking, kCheering})
        shares_[flag] = glm::mix(static_cast<float>(flags_[flag]), shares_[flag], kept);
    shares_[kWalking] = glm::mix(flags_[kWalking] ? stride : 0, shares_[kWalking], kept);
    glances_ = glm::mix(static_cast<float>(looksAround), glances_, kept);
    const float rise = (flags_[kSelected] ? seconds : -seconds) * gettingUpSpeed_ / kGettingUp;
    shares_[kSelected] = std::clamp(shares_[kSelected] + rise, 0.f, 1.f);
    if (blinkLeft_ > 0 && (blinkLeft_ -= seconds) <= 0) blinkFinished.Raise();
}

Pose FigureAnimator::CurrentPose() const {
    using namespace models;
    const float now = now_ + secondsAhead;
    if (isBaby) return GetUp(now, shares_[kSelected]);
    Pose pose = Idle(now, glances_ * (1 - shares_[kSpeaking]));
    const auto shows = [&](Flag flag) { return shares_[flag] > .004f; };
    if (shows(kWalking)) pose = Blend(pose, Walk(phase_), shares_[kWalking]);
    if (shows(kSitting)) pose = Blend(pose, Sit(now), shares_[kSitting]);
    if (shows(kSpeaking)) pose = Blend(pose, Talk(pose, now), shares_[kSpeaking]);
    if (shows(kPedaling)) pose = Blend(pose, Pedal(now * kCrankTurns), shares_[kPedaling]);
    if (shows(kCheering)) pose = Blend(pose, Cheer(now), shares_[kCheering]);
    return pose;
}

void FigureAnimator::MoveFace(FacePaint& face) const {
    const float now = now_ + secondsAhead;
    face.blink = std::max(closedLids, blinkLeft_ > 0 ? std::sin(blinkLeft_ / kBlink * glm::pi<float>()) : 0);
    const float syllable = .5f + .3f * std::sin(now * 19) + .2f * std::sin(now * 7.3f);
    face.mouthOpen = std::max({shares_[kSpeaking] * syllable, shares_[kCheering], shares_[kSelected] * .8f});
    face.gaze = models::Glance(now + .25f) * glances_;  // the eyes lead the head
}

}  // namespace client
