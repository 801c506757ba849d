#include "client/figure/npc_animation_controller.h"

#include "client/figure/blinking.h"

namespace client {

using namespace engine;

void NPCAnimationController::OnEnable() {
    const auto animators = GetObject().FindInTree<FigureAnimator>(true);
    if (animators.empty() || blinking_) return;
    _animator = *animators.front();
    _animator->speed = 1;
    blinking_ = Run(Blink());
}

void NPCAnimationController::OnDisable() {
    GetObject().StopRoutines(this);
    isSpeakingAniOn = false;
    if (!_animator) return;
    _animator->Play("Blinking");
    _animator->SetBool(blinkParameterString, false);
    _animator->SetBool(speakParameterString, false);
    _animator->speed = 0;
}

Routine NPCAnimationController::Blink() {
    while (_animator) {
        Run(FlagBlink(_animator));
        co_await Seconds(minTimeGap + static_cast<int>(BlinkChance() * static_cast<float>(maxTimeGap - minTimeGap)));
    }
}

void NPCAnimationController::ShowSpeakingAni(float aniTime) {
    if (!isSpeakingAniOn && _animator && GetObject().IsActiveInTree()) Run(Speak(aniTime));
}

Routine NPCAnimationController::Speak(float seconds) {
    isSpeakingAniOn = true;
    _animator->SetBool(speakParameterString, true);
    co_await Seconds(seconds);
    isSpeakingAniOn = false;
    if (_animator) _animator->SetBool(speakParameterString, false);
}

}  // namespace client
