// The match as a chain of routines: each waits for the one that it starts, so one action plays at a time.
#include "client/frame/audio/sound_manager.h"
#include "client/frame/effects/scene_effects.h"
#include "client/frame/rules.h"
#include "client/minigames/board/mini_dravik_scene_controller.h"
#include "client/net/current.h"

namespace client {

using namespace engine;

namespace {

using Self = MiniDravikSceneController;

constexpr double kStep = 1;  // seconds from cell to cell

}  // namespace

Routine Self::GameCycle() {
    co_await LoadSprites();
    co_await ReviewGridBonus();
    co_await RunSteps();
}

Routine Self::LoadSprites() {
    for (const Cell& cell : gridCellControllers) co_await cell->LoadImageToCell();
}

Routine Self::ReviewGridBonus() {
    const auto ui = MiniDravikUIController::instance;
    for (const Cell& cell : allGridCells) {
        if (cell->grid->type != MiniDravikBoardGrid::kProperty) continue;
        ShowInfo(*cell);
        for (const TenantBonusCard& card : cell->grid->bonusCards) {
            ui->UpdateTenantCard(&card);
            co_await Seconds(1);
        }
    }
    ui->UpdateTenantCard(nullptr);
}

Routine Self::RunSteps() {
    co_await Seconds(3);
    while (!master->isOver) {
        master->PlayRound();
        co_await RunRoundActions();
        co_await Seconds(1);
    }
}

Routine Self::RunRoundActions() {
    while (!master->allActions.empty()) {
        co_await ExecuteActions(master->allActions.front());
        master->allActions.erase(master->allActions.begin());
    }
}

Routine Self::ExecuteActions(Action action) {
    switch (action.type) {
        case Action::kDice: co_await RollDiceAction(action); break;
        case Action::kMove: co_await MoveAction(action); break;
        case Action::kUpgrade: co_await UpgradeAction(action); break;
        case Action::kRent: co_await PayRentAction(action); break;
        case Action::kWin: ResultAction(action); break;
        case Action::kEmptyCell: co_await Seconds(.5); break;
        default: break;
    }
}

// ---- The die

void Self::ShowDice(MiniDravikPlayerInfoController& panel) {
    player1Info->ShowRoundEffect(false);
    player2Info->ShowRoundEffect(false);
    panel.ShowRoundEffect(true);
}

Routine Self::RollDiceAction(Action action) {
    ShowDice(GetPlayerInfo(*action.actionPlayer));
    MiniDravikUIController::instance->ShowRoundInfo(*action.actionPlayer);
    co_await Seconds(2);
    diceObj->RollDice(static_cast<int>(action.value));
    miniDravikLogScrollPanelController->ShowLogs(action);
    base::SeededRandom chance;
    for (int flicker = 0; flicker < 10; ++flicker) {
        diceText->SetText(std::to_string(chance.Next(1, 7)));
        co_await Seconds(.05);
    }
    diceText->SetText(std::to_string(action.value));
}

// ---- Walking

void Self::Put(Object& figure, Vec3 place) {
    GetWorld().tweens.CancelAll(figure);
    figure.position = place;
    figure.Find<CharacterBrain>()->Jumped();
}

// In a bow from cell to cell.
void Self::Hop(Object& figure, Vec3 to) {
    constexpr float kHigh = .9f;
    const auto step = [figure = Handle(figure), from = figure.position, to](float share) {
        figure->position = glm::mix(from, to, share) + Vec3(0, 4 * kHigh * share * (1 - share), 0);
    };
    GetWorld().tweens.AnimateValue(figure, 0, 1, kStep, step, {.ease = Ease::Linear});
}

Routine Self::MoveAction(Action action) {
    Object& figure = GetPlayer(*action.actionPlayer);
    MiniDravikPlayerInfoController& panel = GetPlayerInfo(*action.actionPlayer);
    while (panel.currentIndex != action.targetGrid->gridIndex) {
        panel.currentIndex = (panel.currentIndex + 1) % MiniDravikStateMaster::kCells;
        Hop(figure, allGridCells[panel.currentIndex]->StandPosition());
        co_await Seconds(kStep);
    }
}

void Self::WalkingToEnd() {
    const int32_t next = _walkingToCell->stepIndex % MiniDravikStateMaster::kCells;
    _walkingToCell = allGridCells[next];
    GetWorld().tweens.Animate(
        *player1Container, kPosition, _walkingToCell->StandPosition(), kStep,
        {.ease = Ease::Linear, .done = [self = Handle(this)] { self ? self->WalkingToEnd() : void(); }});
}

void Self::ShowInfo(MiniDravikPropertyCellController& cell) {
    currentController = cell;
    if (const auto shown = std::exchange(currentObj, cell.myGO)) shown->SetActive(false);
    if (currentObj) {
        currentObj->SetActive(true);
        currentObj->position = middleRenderer->position;
    }
    buildingImage->GetObject().SetActive(cell.storedSprite != nullptr);
    if (cell.storedSprite) buildingImage->SetSprite(cell.storedSprite);
}

// ---- Money

Routine Self::UpgradeAction(Action action) {
    MiniDravikPropertyCellController& cell = *allGridCells[action.targetGrid->gridIndex];
    auto& effect = cell.GetObject().Add<FireworkEffectController>();
    effect.scale = Vec3(.35f);
    const Handle<FireworkEffectController> firework = effect;
    SoundManager::PlayUpgradePropertySound();
    cell.Grow(action.targetGrid->gridLevel);
    GetPlayerInfo(*action.actionPlayer).SetCashTo(action.actionPlayer->cash);
    cell.SetRentalTo(action.targetGrid->Rental(Rules()));
    miniDravikLogScrollPanelController->ShowLogs(action);
    while (firework) co_await Seconds(.1);
}

Routine Self::PayRentAction(Action action) {
    miniDravikLogScrollPanelController->ShowLogs(action);
    SoundManager::PlayCollectCoinSound();
    GetPlayerInfo(*action.actionPlayer).CashIncrement(-action.value);
    co_await GetOtherPlayerInfo(*action.actionPlayer).CashIncrement(action.value);
}

// ---- The end

void Self::ResultAction(const Action& action) {
    const bool hasWon = IsCurrentPlayer(*action.actionPlayer);
    MiniDravikUIController::instance->GameEnd(hasWon);
    Put(*player1Container, allGridCells[0]->StandPosition());
    _walkingToCell = allGridCells[1];
    for (const auto& figure : {player1Container, player2Container})
        figure->Find<CharacterBrain>()->FaceToward({0, 0, 1});
    Put(*player2Container, WorldPosition(allGridCells[allGridCells.size() / 2]->GetObject()));
}

}  // namespace client
