// Setting the match up. How it is replayed is in mini_dravik_replay.cpp.
#include "client/minigames/board/mini_dravik_scene_controller.h"

#include "client/frame/alerts/standard_alerts.h"
#include "client/frame/rules.h"
#include "client/net/api_controller.h"
#include "client/net/current.h"
#include "model/division/division.h"
#include "model/others/shared_user.h"

namespace client {

using namespace engine;
using namespace game;

namespace {

using Self = MiniDravikSceneController;

constexpr Colour kOwn{0x41abffff}, kOpposite{0xff7f00ff};  // of rents
const BlockMaterial kBlue = Rgb(0x9fd0ff), kOrange = Rgb(0xffc896);

}  // namespace

void Self::OnCreate() {
    instance = *this;
    GameSceneController::RegisterSceneController(*this);
    blueMaterial = kBlue;
    redMaterial = kOrange;
    scene_ = GetObject().Find<BoardScene>();
    middleRenderer = scene_->middleRenderer;
    diceObj = scene_->dice;
    gridCellControllers = scene_->gridCells;
    specialGridCellControllers = scene_->corners;
    player1Container = scene_->player1Container;
    player2Container = scene_->player2Container;
}

void Self::OnStart() {
    App::Current().camera = scene_->camera;
    const auto ui = MiniDravikUIController::instance;
    player1Info = ui->player1Info;
    player2Info = ui->player2Info;
    diceText = ui->diceText;
    buildingImage = ui->buildingImage;
    miniDravikLogScrollPanelController = ui->log;
    scene_->MakeLabels(*ui->rentalLabels);

    allGridCells = gridCellControllers;
    allGridCells.insert(allGridCells.end(), specialGridCellControllers.begin(), specialGridCellControllers.end());
    std::ranges::sort(allGridCells, {}, [](const Cell& cell) { return cell->stepIndex; });
    Put(*player1Container, allGridCells[0]->StandPosition());
    Put(*player2Container, allGridCells[MiniDravikStateMaster::kCells / 2]->StandPosition());
    _walkingToCell = allGridCells[1];
    for (const Cell& cell : allGridCells)
        cell->cellTriggerDelegate = [this](MiniDravikPropertyCellController& entered) {
            MiniDravikCellTrigger(entered);
        };

    ui->SetPlayer1Info(CurrentPlayer()->userName.str(), CurrentPlayer()->Cash());
    ui->SetSearchingState(true);
    MatchPlayer();
}

void Self::ReloadGame() { App::Current().scenes.Load("MainScene"); }

// ---- The match

void Self::MatchPlayer() {
    const auto answered = [this](const Ref<PlayBoardGameResponse>& match, const std::string&, bool success, int) {
        if (success) MatchFound(match);
    };
    currentDownloadHandler = {*this, answered};
    APIController::Instance()->SearchMiniDravikPlayer(currentDownloadHandler);
}

bool Self::IsWhole(const PlayBoardGameResponse& match) {
    const auto isThere = [](const Ref<ZVDivision>& room) { return room != nullptr; };
    return match.firstUser && match.secondUser && std::ranges::all_of(match.firstDivisions, isThere) &&
           std::ranges::all_of(match.secondDivisions, isThere);
}

void Self::MatchFound(const Ref<PlayBoardGameResponse>& match) {
    if (!match || !IsWhole(*match))
        return AlertController::ShowBasicAlert(Translate("Oops"), Translate("No opponent was found. Please try again."),
                                               [] { App::Current().scenes.Load("MainScene"); });
    master = std::make_shared<MiniDravikStateMaster>(Rules());
    master->GameSetUp(*match);
    CurrentPlayer()->UpdatePlayedPvpGameCount(match->updatedPlayedPvpGameCount);
    SetUpMappingFromBoardToScene();
    const auto ui = MiniDravikUIController::instance;
    ui->Run(ui->VSAnimation());
    Run(GameCycle());
    const ZVUser& opponent = *(IsCurrentPlayer(*master->firstPlayer) ? match->secondUser : match->firstUser);
    ui->SetPlayer2Info(opponent.userName.str(), opponent.Cash());
    ui->SetSearchingState(false);
    SetUpPlayerLooks();
}

void Self::SetUpMappingFromBoardToScene() {
    for (std::size_t i = 0; i < allGridCells.size(); ++i) {
        MiniDravikPropertyCellController& cell = *allGridCells[i];
        cell.grid = master->allGrids[i];
        if (cell.grid->type == MiniDravikBoardGrid::kProperty) ShowOwner(cell);
        else cell.DisableMeshText();
    }
    const auto seat = [this](MiniDravikPlayerInfoController& panel, Object& figure, const Player& player) {
        Put(figure, allGridCells[player.currentStep]->StandPosition());
        panel.currentIndex = player.currentStep;
        panel.CashIncrement(player.cash);
        panel.SetUpViewOfUser(player.user);
    };
    seat(*player1Info, *player1Container, *master->firstPlayer);
    seat(*player2Info, *player2Container, *master->secondPlayer);
}

void Self::ShowOwner(MiniDravikPropertyCellController& cell) {
    const bool isOwn = IsCurrentPlayer(*cell.grid->ownerPlayer);
    cell.AssignBlockMaterial(isOwn ? blueMaterial : redMaterial);
    cell.rentalLabelG0->SetActive(true);
    cell.rentalText->SetColour(isOwn ? kOwn : kOpposite);
    cell.RentalBGRenderer->SetColour(isOwn ? kOwn : kOpposite);
    cell.SetRentalTo(cell.grid->Rental(Rules()));
}

void Self::SetUpPlayerLooks() {
    const auto ui = MiniDravikUIController::instance;
    const auto dress = [](Object& figure, const MiniDravikPlayerInfoController& panel, PlayerFigure& portrait) {
        const auto look = std::make_shared<ZVSharedUserData>(*panel.playerUser);
        figure.Find<CharacterBrain>()->UpdateCharacterCosmeticDesigns(look);
        portrait.brain->UpdateCharacterCosmeticDesigns(look);
    };
    dress(*player1Container, *player1Info, *ui->leftFigure);
    dress(*player2Container, *player2Info, *ui->rightFigure);
}

// ---- Who is who. The player's own actions always go to the first seat.

bool Self::IsCurrentPlayer(const Player& player) const { return player.playerId == CurrentPlayer()->userId; }

Object& Self::GetPlayer(const Player& player) const {
    return IsCurrentPlayer(player) ? *player1Container : *player2Container;
}

MiniDravikPlayerInfoController& Self::GetPlayerInfo(const Player& player) const {
    return IsCurrentPlayer(player) ? *player1Info : *player2Info;
}

MiniDravikPlayerInfoController& Self::GetOtherPlayerInfo(const Player& player) const {
    return IsCurrentPlayer(player) ? *player2Info : *player1Info;
}

}  // namespace client
