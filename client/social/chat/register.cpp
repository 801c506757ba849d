#include "client/frame/module.h"
#include "client/social/chat/chat_list.h"
#include "client/social/chat/chat_menu_panel.h"

namespace client {

void AddChatSamples(Samples& samples);

namespace {

void RegisterComponents(engine::Templates& templates) {
    templates.Register<ChatChannelCellController>("ChatChannelCellController");
    templates.Register<ChatChannelScrollPanelController>("ChatChannelScrollPanelController");
    templates.Register<ChatMenuPanel>("ChatMenuPanel");
    templates.Register<ChatMessageCellController>("ChatMessageCellController");
    templates.Register<ChatScrollPanelController>("ChatScrollPanelController");
}

}  // namespace

Module ChatModule() { return {.components = RegisterComponents, .samples = {AddChatSamples}}; }

}  // namespace client
