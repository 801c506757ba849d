#pragma once

#include "client/figure/cosmetic_character_controller.h"

namespace client {

// Paints the assets whose key is "cosmetic <design id>": a model puts the cosmetic on and is photographed. Each is made
// when it is first asked for, one in a frame, and kept.
class CosmeticIcons : public engine::Component {
public:
    void OnCreate() override;
    void OnUpdate(const engine::Frame&) override;

private:
    using Key = std::pair<std::string, game::GenderType>;
    struct Sitting {
        Key key;
        base::Ref<const game::ZVCosmeticDesign> design;
        engine::Handle<CosmeticCharacterController> model;
        std::vector<AssetHandler> waiting;
    };

    bool Paint(const Asset& asset, const AssetHandler& handler);

    std::map<Key, AssetRef> icons_;
    std::vector<Sitting> sittings_;
};

}  // namespace client
