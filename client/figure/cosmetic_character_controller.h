// Turns a look into a person.
//
//     auto& person = CosmeticCharacterController::AddModel(studio, "figure");   // below a Space
//     person.InitCharacter(GenderType::Female, player.GetUserLookConfig(), false);
//     person.ChangeCosmeticStyle(*blazer);
//     person.Animator().SetBool("isWalking", true);
#pragma once

#include <map>

#include "client/assets/asset_bundler_loader.h"
#include "client/figure/figure_animator.h"
#include "client/figure/outfit.h"
#include "design/tables/cosmetic_design.h"
#include "model/user/user_look.h"

namespace game {
struct ZVSharedUserData;
}

namespace client {

class CosmeticCharacterController : public engine::Component {
public:
    using Look = base::Ref<const game::UserLookConfig>;
    using Design = game::ZVCosmeticDesign;
    static constexpr int kBlinkShape = 27;

    // A new child with a Figure, an Outfit, a FigureAnimator and this. It gets dressed only while it is active.
    static CosmeticCharacterController& AddModel(engine::Object& parent, std::string name, bool active = true);

    bool isMainSceneCharacter = false;
    bool ShouldBlink = true;
    bool IsInBlinkingAni = false;
    engine::Signal characterLoadComplete;  // with the fourth part that is worn, and each later one

    // Once; later calls do nothing. Without a look: the gender's defaults. `isUseLod`: coarser bodies for afar, too.
    void InitCharacter(game::GenderType genderType, Look userLookConfig, bool isUseLod);
    void UpdateCharacterOutlook(const game::ZVSharedUserData& sharedUserData, bool isUseLod);
    // All of it, over whatever was tried on. Numbers are clamped, and unknown designs give way to the defaults.
    void WearLook(Look look);
    bool IsInitialled() const { return isInitialled; }
    bool IsDressed() const;  // nothing is on its way

    void ChangeCosmeticStyle(const Design& design);  // of two quick choices the later one is worn
    void ChangeSubTypeCosmeticStyle(game::SubCosmeticType subCosmeticType, const Design& design);
    void UpdateSubCosmeticByTexture(const Design& design) { LoadCosmeticTexture(design); }
    void ChangeSkinColor(engine::Vec3 colour);
    void ChangeCosmeticColor(game::CosmeticType cosmeticType, engine::Vec3 colour);

    void CombineSingleBlendShape(float value, int decreaseIndex, int increaseIndex);  // 0.5 is the neutral face
    void CombineSingleBlendShape(float value, int index);
    float BlendShapeWeight(int index) const { return weights_.at(index); }  // 0 to 100

    void SwitchToGraduation();
    void ResetCharacterFromGraduation();

    void StopBlinkingCoroutine();  // a blink that has begun plays to its end
    static engine::Routine ShowBlinking(engine::Handle<FigureAnimator> animator);

    engine::Object* FindChildContainName(std::string_view name) const;
    engine::Object* FindChildByName(std::string_view name) const { return GetObject().FindByName(name); }
    FigureAnimator& Animator() const { return *_animator; }
    engine::Figure& GetFigure() const { return *figure_; }
    const models::Cuts& Cuts() const { return outfit_->Wanted(); }

    void OnEnable() override;
    void OnDisable() override;

private:
    struct Part {
        std::string cut;  // empty: none has arrived yet
        std::optional<engine::Vec3> colour;
        AssetHandler loading;
        bool isNew = false;  // has arrived, and is not worn yet
    };

    void Wear(Look look, bool hasBeard);  // else it is made up
    void SetupCharacterOutlook(const game::UserLookConfig& look, bool hasBeard);
    void SetupBlendShape(const game::UserLookConfig& look);
    void ApplyBlendShapes();
    void PreloadCharacterAssets() const;
    void LoadCosmeticPrefab(game::CosmeticType type, const Design* design);
    void LoadCloth(game::CosmeticType type, std::string cut, game::Ref<const game::ZVAssetDesign> cloth);
    void LinkCosmeticG0ToBody(game::CosmeticType type, std::string cut, std::optional<engine::Vec3> colour);
    void CosmeticPrefabLoadFailHandler(game::CosmeticType type);
    void LoadCosmeticTexture(const Design& design);
    void SetBeard(std::string cut);
    void UpdateOutfit();
    void OutfitWorn();
    engine::Routine RandomBlinking();
    engine::Routine BlendShapeBlinking();

    inline static bool isPreloaded = false;
    engine::Handle<engine::Figure> figure_;
    engine::Handle<Outfit> outfit_;
    engine::Handle<FigureAnimator> _animator;
    std::map<game::CosmeticType, Part> _currentOutfit;
    AssetHandler loadingEyes_, loadingBeard_;
    std::string beard_;
    std::array<float, kBlinkShape + 1> weights_{};
    bool isInitialled = false, isGraduate_ = false;
    engine::RoutineHandle blinking_;
    Look _userLookConfig;
    game::GenderType _genderType = game::GenderType::Male;
    int32_t _loaderCount = 0;
};

}  // namespace client
