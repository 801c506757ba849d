#include "client/avatar/fitting/texture_to_png_helper.h"

#include "client/figure/poses.h"
#include "client/frame/rules.h"
#include "client/frame/thread_helper.h"
#include "client/map/camera/camera_group_manager.h"
#include "client/map/previews/photograph.h"
#include "client/net/api_controller.h"
#include "client/net/current.h"
#include "design/config/default_config.h"
#include "design/config/player_defaults.h"
#include "model/user/user.h"

using namespace engine;
using game::GenderType;

namespace client {

namespace {

std::string PngWithin(Bitmap picture, int64_t mostBytes) {
    constexpr int kSmallest = 32;
    std::string png = EncodePng(picture);
    while (mostBytes > 0 && std::ssize(png) > mostBytes && picture.width > kSmallest) {
        const int side = picture.width / 2;
        picture = Shrunk(std::move(picture), side);
        png = EncodePng(picture);
    }
    return png;
}

}  // namespace

void TextureToPNGHelper::StartCapture() {
    if (capturing_) capturing_->Stop();
    capturing_ = Run(WriteLowPNG());
}

Routine TextureToPNGHelper::WriteLowPNG() {
    co_await Seconds(.01);
    while (sitter && (!sitter->IsDressed() || sitter->IsInBlinkingAni)) co_await NextFrame();
    if (!targetCamera) co_return;
    if (const auto shotTexture = Photograph(*targetCamera, kShotSize, kShotSize)) Upload(shotTexture->GetBitmap());
    if (shouldApplyPhoto) WriteHighResPNG();
    shotTaken.Raise();
}

void TextureToPNGHelper::WriteHighResPNG() {
    if (portrait) portrait->SetSprite(Photograph(*targetCamera, kPortraitSize, kPortraitSize));
}

// Packing takes several frames' time.
void TextureToPNGHelper::Upload(Bitmap shot) {
    const int64_t mostBytes = Rules().Config().userDefault->avatarMaxSizeInBytes;
    Run([this, shot = std::move(shot), mostBytes, number = ++uploads_]() -> Routine {
        const auto png = std::make_shared<std::optional<std::string>>();
        ThreadHelper::InvokeActionAsync([shot, mostBytes, png] {
            ThreadHelper::SendToMainThread([png, bytes = PngWithin(shot, mostBytes)] { *png = bytes; });
        });
        while (!*png) co_await NextFrame();
        if (number == uploads_ && CurrentPlayer()) APIController::Instance()->UploadAvatar(std::move(**png));
    });
}

void PortraitBooth::OnCreate() {
    instance_ = *this;
    textureToPngHelper = GetObject().Add<TextureToPNGHelper>();
    textureToPngHelper->shouldApplyPhoto = false;
    textureToPngHelper->shotTaken.Connect([this] { characters_.Hide(); });
}

void PortraitBooth::OnStart() {
    Studio& studio = GetObject().AddChild("studio").Add<Studio>();
    characters_ = CharacterPair(*studio.subject);
    for (const GenderType gender : {GenderType::Male, GenderType::Female}) {
        const bool isWoman = gender == GenderType::Female;
        if (isWoman) studio.camera = studio.GetObject().AddChild("camera").Add<Camera>();
        Camera& camera = *(cameras_[isWoman] = studio.camera);
        camera.fieldOfView = 16;
        camera.hasSky = false;
        camera.background = {.78f, .9f, 1, 1};
        studio.Frame(models::kFace, models::kHeadSize * 1.3f, isWoman ? -8 : 8, 2);
        using Type = CameraGroupManager::CameraType;
        if (const auto cameras = CameraGroupManager::Instance())
            cameras->SetCamera(isWoman ? Type::FemalePlayerPortrait : Type::MalePlayerPortrait, camera,
                               isWoman ? nullptr : &camera.GetObject());
    }
}

void PortraitBooth::PhotographPlayer() {
    const game::ZVUser* player = CurrentPlayer();
    if (!instance_ || !instance_->cameras_[0] || !player) return;
    TextureToPNGHelper& helper = *instance_->textureToPngHelper;
    helper.sitter = instance_->characters_.Show(player->genderType, player->GetUserLookConfig());
    helper.targetCamera = instance_->CameraFor(player->genderType);
    helper.StartCapture();
}

}  // namespace client
