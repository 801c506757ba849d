#pragma once

#include <array>

#include "client/avatar/fitting/outfit_camera_controller.h"
#include "client/figure/cosmetic_character_controller.h"
#include "client/frame/widgets/live_view.h"

namespace client {

// A man and a woman on the same spot, of whom one is shown at a time.
class CharacterPair {
public:
    using Look = base::Ref<const game::UserLookConfig>;

    CharacterPair() = default;
    explicit CharacterPair(engine::Object& parent);

    CosmeticCharacterController& Of(game::GenderType gender) const;  // an unknown one is the man
    CosmeticCharacterController& Show(game::GenderType gender, Look look) const;
    void Hide() const;

private:
    std::array<engine::Handle<CosmeticCharacterController>, 2> characters_;
};

// Where a figure tries things on: on a podium, in a light of its own. It is not the figure of the map, which therefore
// never wears what has not been saved.
class FittingStage : public LiveView {
public:
    const CharacterPair& Characters();
    engine::Object& Turntable() { return *GetStudio().subject; }
    OutfitCameraController& SwitchOnDressingCamera();

private:
    std::optional<CharacterPair> characters_;
};

}  // namespace client
