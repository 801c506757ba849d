#include "client/map/hud/character_pivox_helper.h"

#include "client/figure/poses.h"
#include "client/map/player/player_manager.h"

namespace client {

using namespace engine;

Vec2 CharacterPivoxHelper::OnScreen(const Screen& screen, Vec3 worldPosition) {
    const Vec2 size = screen.Size();
    const Handle<Camera> camera = App::Current().camera;
    const Vec3 seen = camera ? camera->OnScreen(worldPosition, size.x / size.y) : Vec3(0.5f, 0.5f, 1);
    if (seen.z <= 0) return {size.x / 2, 0};
    return Vec2{std::clamp(seen.x, 0.f, 1.f), std::clamp(seen.y, 0.f, 1.f)} * size;
}

Vec2 CharacterPivoxHelper::OnPlayer(float height) const {
    const auto player = PlayerManager::Instance();
    if (!player) return GetRect().GetScreen().Size() * .5f;
    const Vec3 point = WorldMatrix(*player->playerObject) * glm::vec4(0, height, 0, 1);
    return OnScreen(GetRect().GetScreen(), point);
}

Vec2 CharacterPivoxHelper::GetHeadScreenPos() const { return OnPlayer(models::kPersonHeight); }

void CharacterPivoxHelper::OnLateUpdate(const Frame&) {
    const Vec2 way = OnPlayer(0) - GetRect().WorldPosition();
    if (std::hypot(way.x, way.y) > .5f) GetRect().SetAnchoredPosition(GetRect().AnchoredPosition() + way);
}

}  // namespace client
