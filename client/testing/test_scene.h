#pragma once

#include <string>
#include <vector>

#include "client/frame/game_scene_controller.h"
#include "client/frame/menu_panel.h"
#include "engine/testing/stage.h"

// A scene that panels and alerts can open in. It writes down what it is told.
class TestScene : public engine::Component,
                  public client::SceneControllerInterface,
                  public client::UIControllerInterface {
public:
    static TestScene& In(engine::Screen& screen) {
        engine::Object& canvas = screen.Root().AddChild("scene");
        canvas.AddChild("panels").Add<client::MenuPanelContainer>();
        return canvas.Add<TestScene>();
    }

    std::vector<std::string> told;
    int reloads = 0;
    bool isStale = false;

    engine::Object* GetUICanvas() override { return &GetObject(); }
    void ReloadGame() override { ++reloads; }
    bool ShouldForceReload() const override { return isStale; }
    engine::Camera* GetCamera(client::CameraType) override { return nullptr; }

    client::MenuPanelContainer* GetMenuPanelContainer() override {
        return GetObject().FindInTree<client::MenuPanelContainer>().front();
    }
    engine::Object* GetAlertContainer() override { return &GetObject(); }
    void UpdateUI() override {}
    void UIMenuVisible(bool, client::UIMenuEvent menuEvent, client::MenuPanel* panel) override {
        told.push_back((menuEvent == client::UIMenuEvent::Opened ? "opened " : "closed ") +
                       (panel ? panel->GetObject().name : "nothing"));
    }

    void OnCreate() override {
        client::GameSceneController::RegisterSceneController(*this);
        client::GameSceneController::RegisterUIController(*this);
    }
};
