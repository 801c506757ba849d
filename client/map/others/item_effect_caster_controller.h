#pragma once

#include <string>

#include "base/values.h"
#include "engine/object.h"
#include "engine/signal.h"

namespace game {
struct ZVItemDesign;
}

namespace client {

// An item that one player has thrown at another. It flies to a point above its target and waits there for the server's
// word. Whoever makes it sets target and item before its first frame; a CasterView shows it.
class ItemEffectCasterController : public engine::Component {
public:
    static constexpr engine::Vec3 kAbove{0, 25, 0};  // thrower and target

    std::string targetUserId;
    base::Ref<const game::ZVItemDesign> carryingZvItemDesign;  // null: one that the designs do not know
    engine::Event<bool> ended;                                 // whether it has hit; just before it goes

    void Target(engine::Object& target);
    const std::string& EventId() const { return eventId; }  // empty until the server has told it
    void SetEventId(std::string id);

    bool IsAtPlayer() const;
    bool CanBeDefended() const { return tracking && IsAtPlayer(); }
    float Progress() const { return duration > 0 ? std::min(1.f, timePass / duration) : 1; }
    void Shift(engine::Vec3 by);  // with the map's origin

    void CasterClicked();
    void GetHit() { End(true); }
    void GetKilled() { End(false); }
    void Arrived() { Destroy(); }  // its object stays

    void OnStart() override;
    void OnUpdate(const engine::Frame& frame) override;

private:
    void FollowTarget();
    void CasterHit();
    void CasterKilled();
    void Stop();
    void End(bool hasHit);

    std::string eventId;
    engine::Handle<engine::Object> targetTransform;
    engine::Vec3 startLocation, targetPosition;
    float duration = 5, timePass = 0;  // seconds
    bool tracking = false;
    bool isHitUntold_ = false;  // it has arrived before its id
};

}  // namespace client
