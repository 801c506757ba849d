#include "client/map/portraits/cosmetic_icons.h"

#include "client/figure/looks.h"
#include "client/frame/rules.h"
#include "client/map/portraits/figure_photo.h"
#include "client/net/current.h"
#include "design/designs.h"
#include "model/user/user.h"

namespace client {

using namespace engine;
using namespace game;
using models::kFace, models::Part;

namespace {

constexpr std::string_view kPrefix = "cosmetic ";
constexpr int kPixels = 176;

struct Framing {
    FigureShot shot;
    std::optional<Part::Kind> only;
    bool isRound = false;  // a close-up would end in straight edges
};

Box BoxOf(const FigureMesh& part) {
    Box box;
    for (const auto& vertex : part.vertices) box.Add(vertex.position);
    return box;
}

FigureShot Around(const FigureMesh& part, float yaw, float pitch) {
    const Box box = BoxOf(part);
    return {box.Middle(), std::max({box.Size().y, box.Size().x * 1.1f}) * 1.14f, yaw, pitch};
}

Framing FramingOf(const ZVCosmeticDesign& design, const Figure& figure) {
    const auto& parts = figure.levels.front().parts;
    if (design.cosmeticType == CosmeticType::Shirt) return {Around(*parts[Part::kTop], -12, -3), Part::kTop};
    if (design.cosmeticType == CosmeticType::Pant) return {Around(*parts[Part::kBottom], -24, -4), Part::kBottom};
    if (design.cosmeticType == CosmeticType::Shoes) return {{{0, .1f, .04f}, .44f, -52, 14}, Part::kShoes};
    if (design.HasDesignTag("eyecolor") || design.HasDesignTag("eyeshadow"))
        return {{kFace + Vec3(.1f, .015f, .2f), .2f, -18, 0}, Part::kHead, true};
    if (design.HasDesignTag("lipstick")) return {{kFace + Vec3(0, -.135f, .2f), .17f, 0, -14}, Part::kHead, true};
    if (design.HasDesignTag("blush")) return {{kFace + Vec3(.09f, -.05f, .18f), .27f, -26, -4}, Part::kHead, true};
    if (design.HasDesignTag("beardstyle") || design.HasDesignTag("beardcolor"))
        return {{kFace + Vec3(0, -.07f, .1f), .6f, -12, 0}, {}, true};
    const Box hair = BoxOf(*parts[Part::kHair]);
    const bool hasTail = hair.low.z < -.4f;
    return {{{0, std::max(kFace.y, hair.Middle().y - .08f), hasTail ? -.1f : 0}, .92f, hasTail ? -58.f : -32.f, 6},
            {},
            true};
}

// The renderer's colours are multiplied by their opacity, a Bitmap's are not.
Bitmap CutOut(Bitmap picture, bool isRound) {
    for (int i = 0; i < kPixels * kPixels; ++i) {
        std::uint8_t* pixel = &picture.rgba[i * 4];
        for (int channel = 0; channel < 3 && pixel[3] > 0; ++channel)
            pixel[channel] = static_cast<std::uint8_t>(std::min(255, pixel[channel] * 255 / pixel[3]));
        const float within = kPixels / 2.f - glm::length(glm::vec2(i % kPixels, i / kPixels) - (kPixels - 1) / 2.f);
        if (isRound) pixel[3] = static_cast<std::uint8_t>(pixel[3] * std::clamp(within, 0.f, 1.f));
    }
    return picture;
}

// A shop's dummy is of one pale colour: skin would be reddish in the shade, and dark under a head that isn't there.
std::shared_ptr<const FigureMesh> OnDummy(const FigureMesh& part) {
    const auto dressed = std::make_shared<FigureMesh>(part);
    for (auto& vertex : dressed->vertices)
        if (vertex.dye == Figure::kSkin) {
            vertex.dye = Figure::kUndyed;
            vertex.tint = {121, 111, 101, vertex.tint.a};
        }
    return dressed;
}

AssetRef IconOf(const ZVCosmeticDesign& design, Figure& figure) {
    const Framing framing = FramingOf(design, figure);
    auto& parts = figure.levels.front().parts;
    if (framing.only) parts = {parts[*framing.only]};
    if (framing.only > Part::kHair) parts = {OnDummy(*parts.front())};
    if (design.HasDesignTag("eyeshadow")) figure.face.blink = .4f;
    figure.pose = models::Idle(0, 0);
    const auto photograph = PhotographFigure(figure, framing.shot, kPixels, kPixels);
    const SpriteRef sprite =
        Sprite::Make(photograph ? CutOut(photograph->GetBitmap(), framing.isRound) : Placeholder());
    return std::make_shared<Asset>(AssetType::Sprite, sprite->Name(), sprite);
}

Ref<UserLookConfig> LookWith(const ZVCosmeticDesign& design) {
    const auto look = std::make_shared<UserLookConfig>();
    if (design.HasDesignTag("beardcolor")) look->beardDesignId = "beardstyle_full";
    // Each field takes only what is of its kind.
    for (Text* field : {&look->hairDesignId, &look->clothesDesignId, &look->pantsDesignId, &look->shoesDesignId,
                        &look->hairColorDesignId, &look->eyesDesignId, &look->eyeShadowColor, &look->blusherColor,
                        &look->lipColor, &look->beardColorDesignId, &look->beardDesignId})
        if (field->empty()) *field = design.cosmeticDesignId;
    return look;
}

GenderType GenderFor(const ZVCosmeticDesign& design) {
    const bool isWoman = CurrentPlayer() && CurrentPlayer()->genderType == GenderType::Female;
    return !design.HasDesignTag("male") || (isWoman && design.HasDesignTag("female")) ? GenderType::Female
                                                                                      : GenderType::Male;
}

}  // namespace

void CosmeticIcons::OnCreate() {
    GetObject().Add<Space>().hasShadows = false;
    AssetBundlerLoader::Instance()->paintAsset = [self = Handle<CosmeticIcons>(*this)](const Asset& asset,
                                                                                       const AssetHandler& handler) {
        return self && self->Paint(asset, handler);
    };
}

bool CosmeticIcons::Paint(const Asset& asset, const AssetHandler& handler) {
    if (!asset.content.starts_with(kPrefix)) return false;
    const auto design = Rules().GetDesigns().cosmetics.FindById(asset.content.substr(kPrefix.size()));
    if (!design) return false;
    const Key key{design->cosmeticDesignId.str(), GenderFor(*design)};
    if (!App::Current().painter) {
        handler->Invoke(std::make_shared<Asset>(AssetType::Sprite, kMissingPicture), "", true, -1);
    } else if (const auto known = icons_.find(key); known != icons_.end()) {
        handler->Invoke(known->second, "", true, -1);
    } else if (const auto sitting = std::ranges::find(sittings_, key, &Sitting::key); sitting != sittings_.end()) {
        sitting->waiting.push_back(handler);
    } else {
        auto& model = CosmeticCharacterController::AddModel(GetObject(), "model", false);
        model.ShouldBlink = false;
        model.GetObject().SetActive(true);
        model.InitCharacter(key.second, LookWith(*design), false);
        model.ChangeSkinColor(kSkinTones[5]);
        sittings_.push_back({key, design, model, {handler}});
    }
    return true;
}

void CosmeticIcons::OnUpdate(const Frame&) {
    const auto ready = std::ranges::find_if(sittings_, [](const Sitting& each) { return each.model->IsDressed(); });
    if (ready == sittings_.end()) return;
    const Sitting sitting = std::move(*ready);
    sittings_.erase(ready);
    const AssetRef icon = icons_[sitting.key] = IconOf(*sitting.design, sitting.model->GetFigure());
    sitting.model->GetObject().Destroy();
    for (const AssetHandler& handler : sitting.waiting)
        GetWorld().Guard("download handler", [&] { handler->Invoke(icon, "", true, -1); });
}

}  // namespace client
