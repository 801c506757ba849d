// The photograph by which other players know this one.
#pragma once

#include "client/avatar/fitting/fitting_stage.h"

namespace client {

// Photographs a character and uploads that as the player's picture. Its object has to outlast the panel that asks.
class TextureToPNGHelper : public engine::Component {
public:
    static constexpr int kShotSize = 512, kPortraitSize = 640;  // pixels

    engine::Handle<engine::Camera> targetCamera;
    engine::Handle<CosmeticCharacterController> sitter;  // the shot waits until it is dressed and has its eyes open
    engine::Handle<engine::Image> portrait;              // on the screen
    bool shouldApplyPhoto = true;                        // the portrait then shows a still
    bool manualCapture = true;
    engine::Signal shotTaken;

    void StartCapture();
    void OnStart() override {
        if (!manualCapture) StartCapture();
    }

private:
    engine::Routine WriteLowPNG();
    void WriteHighResPNG();
    void Upload(engine::Bitmap shot);

    engine::RoutineHandle capturing_;
    int uploads_ = 0;
};

// The map's two portrait cameras, out of sight and asleep between two photographs.
class PortraitBooth : public engine::Component {
public:
    static void PhotographPlayer();  // in the saved look; nothing happens outside the map

    void OnCreate() override;
    void OnStart() override;

private:
    engine::Camera& CameraFor(game::GenderType gender) const { return *cameras_[gender == game::GenderType::Female]; }

    inline static engine::Handle<PortraitBooth> instance_;
    engine::Handle<TextureToPNGHelper> textureToPngHelper;
    std::array<engine::Handle<engine::Camera>, 2> cameras_;
    CharacterPair characters_;
};

}  // namespace client
