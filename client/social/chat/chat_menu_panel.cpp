#include "client/social/chat/chat_menu_panel.h"

#include "client/frame/audio/sound_manager.h"
#include "client/frame/open_panel.h"
#include "client/frame/widgets/tabs.h"
#include "client/social/chat/chat_list.h"

using namespace engine;

namespace client {

void ChatMenuPanel::Bind(Binder& binder) {
    MenuPanel::Bind(binder);
    BIND(binder, messagePanelController, tabPanelController, &ChatMenuPanel::SearchPressed);
}

void ChatMenuPanel::OnStart() {
    messagePanelController->GetObject().SetActive(true);
    tabPanelController->ChangeTab(0);
    messagePanelController->LoadPublicChatMessages();
    messagePanelController->shouldSendMessageDelegate = [this](const auto& text) {
        return ShouldSendMessageDelegate(text);
    };
}

void ChatMenuPanel::HandleClose() {
    MenuPanel::HandleClose();
    SoundManager::FadeInMainMusic();
}

bool ChatMenuPanel::ShouldSendMessageDelegate(const std::string& text) {
    if (!SecretCommand(text)) return true;
    CloseMenu();
    return false;
}

void ChatMenuPanel::SearchPressed() { OpenPanel("UserSearchMenuPanel"); }

}  // namespace client
