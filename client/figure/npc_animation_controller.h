#pragma once

#include "client/figure/figure_animator.h"
#include "model/enums.h"

namespace client {

// Lets a character that is no player blink, and move its mouth while its line is written out. Does nothing without a
// FigureAnimator on its object or below.
class NPCAnimationController : public engine::Component {
public:
    int32_t minTimeGap = 2, maxTimeGap = 5;  // whole seconds between blinks; the upper bound is never drawn
    std::string blinkParameterString = "isBlinking", speakParameterString = "isSpeaking";

    void ShowSpeakingAni(float aniTime);  // seconds; ignored while it speaks
    template <class EmotionType> void RunEmotionAnimation(EmotionType) {}

    void OnEnable() override;
    void OnStart() override { OnEnable(); }  // the animator may have been added after us
    void OnDisable() override;

private:
    engine::Routine Blink();
    engine::Routine Speak(float seconds);

    engine::Handle<FigureAnimator> _animator;
    engine::RoutineHandle blinking_;
    bool isSpeakingAniOn = false;
};

}  // namespace client
