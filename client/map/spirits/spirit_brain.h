#pragma once

#include "client/assets/asset_bundler_loader.h"
#include "client/frame/effects/shaders.h"
#include "design/tables/spirit_design.h"
#include "model/user/user_side_tables.h"

namespace client {

// Gives each part of a spirit its shader by the part's name.
class SpiritShaderApplyHelper : public ShaderApplyHelper {
public:
    void AssignAllMatShader() override;
};

// One of the player's spirits on the map. Tapped, it tells what it does.
class SpiritBrain : public QuorMonoBehavior, public engine::PressHandler {
public:
    static constexpr int movementThreshold = 10;  // screen points between press and release that still make a tap

    game::Ref<game::ZVSpiritOnUser> myModel;
    std::function<void(SpiritBrain&)> spiritExpireDelegate;  // called once
    engine::Handle<engine::Object> itemModel;                // once it is loaded

    void UpdateSpirit(game::Ref<game::ZVSpiritOnUser> spirit);
    void SpiritClicked(const engine::Pointer& pointer);
    void ClickedEvent() const;

    void OnStart() override { Run(ExpiryTick()); }
    void OnLateUpdate(const engine::Frame& frame) override;
    void OnClick(const engine::Pointer& pointer) override { SpiritClicked(pointer); }

private:
    void ShowModel(const game::ZVSpiritDesign& design);
    engine::Routine ExpiryTick();

    engine::Handle<engine::Object> body_;
    AssetHandler loading_;
    float phase_ = 0;  // 0 to 1: no two bob in step
    bool isDead_ = false;
};

}  // namespace client
