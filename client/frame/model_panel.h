#pragma once

#include <string>

#include "base/record.h"
#include "client/frame/game_scene_controller.h"

namespace client {

// A menu panel that is about one record. Whoever opens it needs to know its template's name, but not its class.
template <class T> class ModelPanel {
public:
    virtual ~ModelPanel() = default;
    virtual void InitPanel(base::Ref<T> model) = 0;  // before its first frame; the record may be null
};

template <class T> void OpenMenuPanelFor(const std::string& templateName, base::Ref<T> model) {
    GameSceneController::CurrentUIController().OpenMenuPanel(templateName, [&](engine::Object* object) {
        if (auto* panel = object ? object->Find<ModelPanel<T>>() : nullptr) panel->InitPanel(model);
    });
}

}  // namespace client
