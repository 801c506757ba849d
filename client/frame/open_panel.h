// The one way to open a menu panel, also one of a floor above: by its template's name.
//
//     if (auto* gift = OpenPanel<GiftMenuPanel>("GiftMenuPanel")) gift->Show(from, things);
//     OpenPanelFor("UpgradeDivisionMenuPanel", division);
#pragma once

#include <string>

#include "base/record.h"
#include "client/frame/menu_panel.h"

namespace client {

// A menu panel that is about one record. Whoever opens it needs to know its template's name, but not its class.
template <class T> class ModelPanel {
public:
    virtual ~ModelPanel() = default;
    virtual void InitPanel(base::Ref<T> model) = 0;  // before its first frame; the record may be null
};

// Of a scene's interface that has a button for the player's profile.
class ProfileDoor {
public:
    virtual ~ProfileDoor() = default;
    // `action` gets the panel before its first frame; it does not run if the tutorial keeps the door shut.
    virtual void ProfileButtonClicked(std::function<void(engine::Object*)> action) = 0;
};

// Reports that the panel is not what its opener takes it for, and closes it.
void RejectPanel(engine::Object& panel);

// The new panel's class or interface `T`, before its first frame. Null if none was opened: opening is not allowed, or
// we made a mistake, which is then reported.
template <class T = MenuPanel> T* OpenPanel(const std::string& templateName) {
    T* opened = nullptr;
    GameSceneController::CurrentUIController().OpenMenuPanel(templateName, [&](engine::Object* panel) {
        opened = panel->Find<T>();
        if (!opened) RejectPanel(*panel);
    });
    return opened;
}

template <class T> void OpenPanelFor(const std::string& templateName, base::Ref<T> model) {
    if (auto* panel = OpenPanel<ModelPanel<T>>(templateName)) panel->InitPanel(std::move(model));
}

}  // namespace client
