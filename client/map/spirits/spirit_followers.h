#pragma once

#include "base/random.h"
#include "client/map/player/character_brain.h"
#include "client/map/spirits/spirit_brain.h"
#include "client/net/model_update_tracker.h"

namespace client {

// Keeps a spirit floating around the character for each one in the player's record.
class SpiritFollowers : public engine::Component {
public:
    inline static engine::Handle<SpiritFollowers> instance;  // empty outside the map scene

    std::vector<engine::Handle<SpiritBrain>> allSpirites;

    void UserVersionChanged();
    void SpiritExpired(SpiritBrain& spirit);

    void OnCreate() override { instance = *this; }
    void OnStart() override;
    void OnUpdate(const engine::Frame&) override;
    void OnLateUpdate(const engine::Frame&) override;

private:
    engine::Vec3 FreeOffset();
    void GenerateSpirit(const game::Ref<game::ZVSpiritOnUser>& spirit);

    engine::Handle<engine::Object> character_, root_;
    engine::Handle<CharacterBrain> person_;
    engine::Handle<engine::Camera> mainCamera_;
    ModelUpdateTracker tracker_;
    base::SeededRandom random_{7};  // for the look only
};

}  // namespace client
