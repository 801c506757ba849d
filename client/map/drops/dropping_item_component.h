#pragma once

#include <optional>

#include "client/map/camera/camera_to_object_visual_helper.h"
#include "client/map/drops/drop_look.h"
#include "client/map/map_layer.h"
#include "engine/ui/screen.h"
#include "model/map/droppings.h"

namespace game {
struct ZVSpiritDesign;
}

namespace client {

class Droppings;
class FloatingSignController;

double RandomBetween(double low, double high);  // for what no rule depends on

// One drop on the map: it finds a free spot, shows itself, takes a tap, flies to the player, and goes.
class DroppingItemComponent : public engine::Component, public engine::PressHandler, public KeptInSight {
public:
    static constexpr float MinVisibilityDistance = 500;  // metres

    DroppingItemComponent(Droppings& droppings, base::Ref<game::ZVDropping> dropping)
        : zvDroppingModel(std::move(dropping)), droppings_(droppings) {}

    const base::Ref<game::ZVDropping> zvDroppingModel;
    engine::Handle<DropLook> look;
    float thisFrameDistance = 0;      // from the player, at the last check
    bool retainByPanel = false;       // while it speaks, it neither hides nor shows itself
    bool shouldFollowPlayer = false;  // the tutorial's drops do
    engine::Handle<engine::Object> currentDrone;

    // A minute early, so that nobody reaches for what the server has just taken away.
    static base::UtcTime ExpireDateOf(const game::ZVDropping& dropping);

    bool Visibility() const;
    bool IsShown() const { return GetObject().layer == MapLayer::Sign; }
    bool InTouchDistance() const;
    bool IsDroppingEssential() const { return zvDroppingModel->isEssential; }
    bool CanPick() const;
    bool IsEnding() const { return isEnding_; }
    bool IsBeingFetched() const { return picked || currentDrone; }

    void MakeVisible();
    void MakeInvisible();
    void PassKillSignal() { killSignal = true; }  // it goes within a second, unless it is being fetched
    void KillItem();

    void ItemClicked(const engine::Pointer& pointer);
    void Picked(bool successful);  // false: the drone has missed it

    engine::Vec3 Place() const override { return look->Middle(); }
    Helpers ContactHelpers() const override { return contactHelpers; }

    void OnCreate() override;
    void OnEnable() override;
    void OnStart() override;
    void OnClick(const engine::Pointer& pointer) override { ItemClicked(pointer); }

private:
    enum class Spot { Unknown, Found, None };

    // ---- dropping_item_component.cpp
    void StartRoutines();
    engine::Routine StateCheck();
    engine::Routine TimeTick();
    void CheckState();
    void FindSpot();
    void FollowPlayer();
    void FindContacts();
    void LoadPrefab();
    bool IsOfTutorial() const;
    void FacePlayer();

    // ---- drop_symbol.cpp
    void CheckFloatingSignEvent();
    const char* WantedSymbol() const;                    // a template's name; null for none
    base::Ref<game::DroppingItemInfo> ItemInfo() const;  // null for all but items

    // ---- dropping_pickup.cpp
    bool PassesTutorial() const;
    bool FitsInventory() const;
    game::Ref<const game::ZVSpiritDesign> Spirit() const;  // null when it is none
    void ReachFor();
    void TellOfDrone() const;
    void Say(const std::string& text) const;
    void FlyToPlayer();
    void FlyComplete();
    void Settle();
    void ShowGain() const;

    Droppings& droppings_;
    engine::Handle<FloatingSignController> floatingSign;
    const char* symbol_ = nullptr;  // that it shows
    Helpers contactHelpers;
    Spot spot_ = Spot::Unknown;
    bool hasStarted_ = false, isEnding_ = false, hasArrived_ = false;
    bool killSignal = false, picked = false, loadModelCommandSent = false, isNewItem = false;
    std::optional<bool> isGranted_;  // the server's answer to the pick-up
};

}  // namespace client
