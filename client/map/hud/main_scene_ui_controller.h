// The head-up display of the map, and the place where menu panels open. The scene makes it from its template:
//
//     auto& hud = *templates.Create("MainSceneUI", scene.screen)->Find<MainSceneUIController>();
//     hud.SetOrbitCamera(camera);
#pragma once

#include <functional>
#include <string>
#include <vector>

#include "base/record.h"
#include "client/frame/game_scene_controller.h"

namespace game {
struct CostRewardObject;
struct ZVDivision;
}  // namespace game

namespace client {

class CameraRotateCharacter;
class ZVPlaceComponent;

class MainSceneUIController : public engine::Component, public UIControllerInterface {
public:
    using PanelAction = std::function<void(engine::Object*)>;

    inline static engine::Handle<MainSceneUIController> instance;  // empty outside the map scene

    bool isPlayerInTaxi = false;

    // The camera that the player turns: it stands still while a panel is open.
    void SetOrbitCamera(CameraRotateCharacter& camera);

    // ---- UIControllerInterface

    MenuPanelContainer* GetMenuPanelContainer() override;
    engine::Object* GetAlertContainer() override;
    void UpdateUI() override;
    // `action` runs only when a panel was opened. For a template that does not exist the player is told so.
    void OpenMenuPanel(const std::string& templateName, PanelAction action = {}) override;
    void UIMenuVisible(bool isVisible, UIMenuEvent menuEvent, MenuPanel* panel) override;

    // ---- What is shown

    // All but the money stays hidden until everybody who has asked for that has taken it back.
    void EnableSecondaryUI(bool enable, engine::Object& requester);
    bool IsSecondaryUIEnabled() const;
    void SetUICanvasVisibility(bool isVisible);
    void InvokeCloseButton();       // the way back from a place far away
    void UpdateTabbletOverlayUI();  // rent has been collected

    // ---- Panels

    void ZVPlaceClicked(ZVPlaceComponent& place);
    void ZVPlaceClicked(const base::Ref<game::ZVDivision>& division);
    void OpenDivisionPanel(const base::Ref<game::ZVDivision>& division);

    // ---- Gains

    // Coins fly to their counter, from a widget or from a point of the city; other things pop up where they are.
    void StartFlyingResourceAnimation(const engine::Rect& start, const game::CostRewardObject& reward,
                                      bool effect = true);
    void StartFlyingResourceAnimation(engine::Vec3 start, const game::CostRewardObject& reward, bool effect = true);
    void SendFloatingText(const std::string& content, engine::Vec3 worldPosition, bool isSuccess);
};

}  // namespace client
