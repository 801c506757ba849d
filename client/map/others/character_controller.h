#pragma once

#include <optional>

#include "base/values.h"
#include "client/map/player/character_brain.h"
#include "engine/signal.h"
#include "engine/ui/screen.h"

namespace game {
struct ZVSharedUserData;
}

namespace client {

class NameTag;

// Another player on the map: glides to each place that the server tells, and goes when it has told none for long.
class ZVCharacterController : public engine::Component, public engine::PressHandler {
public:
    static constexpr float kHeight = 1.75f;  // metres, at natural size

    base::Ref<game::ZVSharedUserData> myModel;
    std::optional<base::UtcTime> lastMoveDate;  // game time
    engine::Handle<NameTag> textMesh;           // while the name has room on the screen
    engine::Signal expired;                     // just before it destroys itself

    void UserUpdate(base::Ref<game::ZVSharedUserData> user);
    void MoveTo(engine::Vec3 place);  // from below the map at once, else in a second
    void HideBelowMap();              // until the next move
    bool IsOnMap() const { return isOnMap_; }
    bool HasExpired(base::UtcTime now) const;
    void Shift(engine::Vec3 by);  // with the map's origin

    // Only a character with a figure is seen, animated and tapped.
    void ShowFigure(bool isShown);
    bool HasFigure() const { return brain_->IsEnabled(); }
    void SetSize(float size) { size_ = size; }
    engine::Vec3 Top() const { return GetObject().position + engine::Vec3(0, kHeight * size_, 0); }

    void ClickedOnThisCharacter();
    void OpenControlPanel();

    void OnCreate() override;
    void OnUpdate(const engine::Frame& frame) override;
    void OnClick(const engine::Pointer& pointer) override;

private:
    void Dress();
    void Glide(float seconds);

    engine::Handle<CharacterBrain> brain_;
    bool isOnMap_ = false, isDressed_ = false;
    engine::Vec3 from_, to_;
    float glided_ = 1, grown_ = 0;  // 0 to 1
    float size_ = 1;
};

}  // namespace client
