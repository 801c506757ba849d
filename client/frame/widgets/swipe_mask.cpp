#include "client/frame/widgets/swipe_mask.h"

#include <algorithm>

#include "client/frame/audio/sound_manager.h"
#include "engine/world.h"

using namespace engine;

namespace client {

void SwipeMask::OnStart() {
    maskWidth = maskRect_->GetRect()->Size().x;
    if (!isSigned) Cover(maskWidth);
}

void SwipeMask::Cover(float width) {
    Rect& mask = *maskRect_->GetRect();
    mask.SetUpperRightOffset(mask.UpperRightOffset() + Vec2{std::exchange(covered_, width) - width, 0});
}

void SwipeMask::OnDragBegin(const Pointer& pointer) {
    if (isSigned) return;
    swipeToSignContainer->SetActive(false);
    initialTouchPositionX = pointer.pressPosition.x;
    isWriting_ = true;
    SoundManager::StartSignatureLoop();
}

void SwipeMask::OnDrag(const Pointer& pointer) {
    if (!isSigned) Cover(std::clamp(maskWidth - (pointer.position.x - initialTouchPositionX), 0.f, maskWidth));
}

void SwipeMask::OnDragEnd(const Pointer&) {
    StopWriting();
    if (Reveal()) completed.Raise();
}

void SwipeMask::StopWriting() {
    if (std::exchange(isWriting_, false)) SoundManager::StopLoopingSound();
}

bool SwipeMask::Reveal() {
    if (std::exchange(isSigned, true)) return false;
    swipeToSignContainer->SetActive(false);
    const auto step = [this](float width) { Cover(width); };
    reveal_ = GetWorld().tweens.AnimateValue(GetObject(), covered_, 0, kRevealSeconds, step, {.ease = Ease::Linear});
    return true;
}

void SwipeMask::Clear() {
    GetWorld().tweens.Cancel(reveal_);
    isSigned = false;
    swipeToSignContainer->SetActive(true);
    Cover(maskWidth);
}

}  // namespace client
