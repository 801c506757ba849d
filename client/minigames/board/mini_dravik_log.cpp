#include "client/minigames/board/mini_dravik_log.h"

#include "client/frame/rules.h"
#include "client/frame/text/formatting.h"
#include "client/minigames/board/mini_dravik_scene_controller.h"
#include "client/net/current.h"
#include "design/tables/building_design.h"
#include "model/division/division.h"

namespace client {

using namespace engine;

namespace {

using Action = MiniDravikVisualAction;

std::string NameOf(const MiniDravikPlayer& player) { return player.user->userName.str(); }

std::string LineOf(const Action& action) {
    const std::string name = NameOf(*action.actionPlayer);
    if (action.type == Action::kDice) return Translate("{0} rolled a {1}", name, action.value);
    if (action.type == Action::kRent) {
        const MiniDravikStateMaster& match = *MiniDravikSceneController::instance->master;
        return Translate("{0} paid {1} rent to {2}", name, ToFormattedString(action.value),
                         NameOf(*match.OtherPlayer(*action.actionPlayer)));
    }
    const auto design = action.targetGrid->division->BuildingDesign(Rules());  // as it is by now
    return Translate("{0} upgraded {1} to lv{2}", name, design ? Translate(design->buildingDesignName.str()) : "",
                     design ? design->level : 0);
}

}  // namespace

// ---- A line

void MiniDravikLogCellController::UpdateCell(const Action& action, int) {
    const bool isOwn = action.actionPlayer->playerId == CurrentPlayer()->userId;
    logBackground->GetRect()->look = isOwn ? ownLook : oppositeLook;
    logText->SetText(LineOf(action));
}

void MiniDravikLogCellController::Bind(Binder& binder) {
    BaseScrollCellController::Bind(binder);
    BIND(binder, logText, logBackground, ownLook, oppositeLook);
}

// ---- All of them

void MiniDravikLogScrollPanelController::ShowLogs(const Action& action) {
    GetObject().Parent()->SetActive(true);  // an empty card would tell nothing
    _data.push_back(action);
    ReloadData();
}

// The latest line stays in sight, also when the list has grown or has another height.
void MiniDravikLogScrollPanelController::OnLateUpdate(const Frame&) {
    const float height = contentContainer->GetRect()->Size().y + view->GetRect().Size().y;
    if (std::exchange(shownHeight_, height) != height) view->SetNormalPosition(1);
}

void MiniDravikLogScrollPanelController::Bind(Binder& binder) {
    BaseScrollPanelController::Bind(binder);
    BIND(binder, view);
}

}  // namespace client
