#pragma once

#include "client/figure/cosmetic_character_controller.h"

namespace game {
class IUser;
}

namespace client {

// A person on the map: the player, or the one in `shareUserData`. It follows their look, and the player's vehicle.
// Whoever moves its object need not tell it: it walks as fast as it is moved, turns to where it goes, and idles when it
// stands.
class CharacterBrain : public engine::Component {
public:
    static constexpr int kShownLayer = 10, kHiddenLayer = 29;

    base::Ref<game::ZVSharedUserData> shareUserData;  // null: the player
    engine::Handle<engine::Object> characterModelContainer, vehicleAnchor;
    engine::Handle<engine::Object> selectedCharacter;  // the model in use; its scale is the person's size
    engine::Handle<CosmeticCharacterController> cosmeticCharacterController;
    engine::Handle<FigureAnimator> animate;
    bool isPauseOtherAni = false;  // then it does not start to walk
    bool isUseLODGroup = true;
    bool isMiniDravikGame = false;
    bool showsProfile = false;  // of another player: switches the profile camera on once it is dressed
    bool isCheering = false;
    float secondsAhead = 0;  // so that a crowd does not look round in step

    void Init();  // at the start, or earlier by who needs the model; the body follows from a worker
    void Setup(const game::IUser* user, std::function<void()> loadFinishedAction = {});
    engine::Object& GetCharacterForGender(game::GenderType genderType);
    engine::Object& GenerateCharacterModel(game::GenderType gender);
    // Fills each empty field, and no other. True if there was one.
    static bool MissingLookConfigHandler(game::GenderType genderType, game::UserLookConfig& look,
                                         bool isOwnCharacter = true);
    void UpdateCharacterCosmeticDesigns(base::Ref<game::ZVSharedUserData> sharedUserData);

    void UpdateVehicle();  // the player's; others show none
    void SetEquippedVehicleActive(bool isActive) { vehicleAnchor->SetActive(isActive); }
    void PlayRidingBikeAni(bool isRidingBike);
    void MakeCharacterVisible(bool visible);
    void ShowCharacterModel(bool enableModel) { characterModelContainer->SetActive(enableModel); }
    static void SetLayerRecursively(engine::Object& object, int layer);
    engine::Vec3 ClosetMeshPoint();  // the nearest point of a street when it was first found; zero: there is none

    bool IsMoving() const { return isMoving; }
    void FaceToward(engine::Vec3 way) { heading_ = std::atan2(way.x, way.z); }
    void Jumped() { lastRecordPosition = lastPosition_ = GetObject().position; }  // it was put here, and has not walked
    void Shift(engine::Vec3 by);                                                  // with the map's origin

    void OnCreate() override;
    void OnEnable() override;
    void OnStart() override;
    void OnUpdate(const engine::Frame&) override;
    void OnLateUpdate(const engine::Frame& frame) override;
    void OnDisable() override;

private:
    const game::IUser* User() const;
    void Select(engine::Object& model);
    void OtherPlayerModelLoadComplete();
    void ShowVehicle(const Asset& model, const game::ZVItemDesign& design);
    engine::Routine BackToDanceCounter();
    void StopWalking();
    void Stride(engine::Vec3 moved, float seconds);

    std::array<engine::Handle<engine::Object>, 2> _characters;  // male, female; each made when it is first asked for
    CosmeticCharacterController::Look look_;                    // as it was worn last
    game::GenderType gender_{};
    base::Text vehicle_;  // the player's, as it was looked at last
    AssetHandler loadingVehicle_;
    engine::RoutineHandle stopCheck_, mounting_;
    engine::Vec3 lastRecordPosition{0}, lastPosition_{0}, closetMesh{0};
    bool isMoving = false, turnsToMovement_ = true;
    float stood_ = 0;                 // seconds
    float heading_ = 0, turned_ = 0;  // radians: wanted and reached
};

}  // namespace client
