#include "client/frame/alerts/standard_alerts.h"
#include "client/frame/rules.h"
#include "client/minigames/board/mini_dravik_scene_controller.h"
#include "client/property/sample_building.h"
#include "client/testing/client_stage.h"
#include "client/testing/fake_server.h"
#include "design/tables/building_design.h"
#include "model/user/user_audits.h"

using namespace client;
using namespace game;

namespace {

using Action = MiniDravikVisualAction;

struct BoardStage : ClientStage {
    SampleBuilding house{"mmm"};
    PlayBoardGameResponse match;

    BoardStage() {
        house.SetCash(1'000'000);
        match.firstUser = base::Clone(*house.data.CurrentUser());
        match.secondUser = base::Clone(*match.firstUser);
        match.secondUser->userId = "opponent";
        match.secondUser->userName = "Bea";
        for (int32_t room = 1; room <= 3; ++room) {
            const auto own = base::Clone(*house.Room(1, room));
            own->buildingDesignId = "apartment1";
            match.firstDivisions.Edit().push_back(own);
            match.secondDivisions.Edit().push_back(base::Clone(*own));
            match.secondDivisions.Get().back()->ownerId = "opponent";
        }
    }
    MiniDravikStateMaster Start(int32_t seed = 1) {
        MiniDravikStateMaster master(Rules());
        match.gameRandomSeed = seed;
        master.GameSetUp(match);
        return master;
    }
};

std::vector<int32_t> TypesOf(MiniDravikStateMaster& master) {
    std::vector<int32_t> types;
    for (const Action& action : std::exchange(master.allActions, {})) types.push_back(action.type);
    return types;
}

}  // namespace

TEST_CASE_FIXTURE(BoardStage, "the board has twelve cells with empty corners, whatever rooms there are") {
    int others = 3;
    SUBCASE("three each") {}
    SUBCASE("too many") {
        for (auto* rooms : {&match.firstDivisions, &match.secondDivisions}) rooms->Edit().push_back(rooms->Get()[0]);
    }
    SUBCASE("an opponent with more") {
        match.firstDivisions.Edit().pop_back();
        match.secondDivisions.Edit().push_back(match.secondDivisions.Get().front());
        others = 4;
    }
    MiniDravikStateMaster master = Start();
    REQUIRE(master.allGrids.size() == 12);
    for (int32_t i = 0; i < 12; ++i) {
        CHECK(master.allGrids[i]->gridIndex == i);
        if (i % 3 == 0) CHECK(master.allGrids[i]->type == MiniDravikBoardGrid::kEmpty);
    }
    const auto isOpponents = [](const auto& grid) { return grid->belongsToPlayerId == "opponent"; };
    CHECK(std::ranges::count_if(master.allGrids, isOpponents) == others);
    CHECK(master.firstPlayer->cash == master.secondPlayer->cash);
    CHECK(std::pair(master.firstPlayer->currentStep, master.secondPlayer->currentStep) == std::pair(0, 6));
}

TEST_CASE_FIXTURE(BoardStage, "the seed rolls the dice, and a turn tells its steps in order") {
    MiniDravikStateMaster master = Start(1);
    std::string rolled;
    for (int turn = 0; turn < 20 && !master.isOver; ++turn) {
        const int32_t from = master.currentPlayer->currentStep;
        const auto player = master.currentPlayer;
        master.PlayRound();
        REQUIRE(master.allActions.size() >= 3);
        const auto dice = static_cast<int32_t>(master.allActions[0].value);
        rolled += std::to_string(dice);
        CHECK(player->currentStep == (from + dice) % 12);
        CHECK(master.currentPlayer != player);
        const std::vector<int32_t> types = TypesOf(master);
        CHECK((types[0] == Action::kDice && types[1] == Action::kMove));
    }
    CHECK(std::string("21344325141225442444").starts_with(rolled));
}

TEST_CASE_FIXTURE(BoardStage,
                  "an own room is upgraded if that can be paid, another's costs rent, and who has nothing loses") {
    MiniDravikStateMaster master = Start(1);  // a 2, then a 1
    const auto& cell = master.allGrids[2];
    const auto settle = [&](const auto& owner, const Ref<ZVDivision>& room) {
        cell->type = MiniDravikBoardGrid::kProperty;
        cell->division = room;
        cell->belongsToPlayerId = owner->playerId;
        cell->ownerPlayer = owner;
    };
    const auto first = master.firstPlayer, second = master.secondPlayer;
    SUBCASE("upgrade") {
        settle(first, match.firstDivisions.Get()[0]);
        const int64_t cash = first->cash = 1'000'000, rent = cell->Rental(Rules());
        master.PlayRound();
        REQUIRE(master.allActions.size() == 4);
        CHECK(master.allActions[2].type == Action::kUpgrade);
        CHECK(first->cash == cash + master.allActions[2].value);
        CHECK(cell->division->BuildingDesign(Rules())->level > 1);
        CHECK(cell->Rental(Rules()) > rent);
        CHECK(house.Room(1, 1)->buildingDesignId != cell->division->buildingDesignId);  // the player's own room stays
    }
    SUBCASE("no money for it") {
        settle(first, match.firstDivisions.Get()[0]);
        first->cash = 10;
        master.PlayRound();
        CHECK(TypesOf(master) == std::vector<int32_t>{Action::kDice, Action::kMove, Action::kRoundEnd});
    }
    SUBCASE("rent") {
        settle(second, match.secondDivisions.Get()[0]);
        const int64_t rent = cell->Rental(Rules()), both = first->cash + second->cash;
        REQUIRE(rent > 0);
        first->cash = rent;
        master.PlayRound();
        CHECK(first->cash == 0);
        CHECK(second->cash == both / 2 + rent);
        CHECK(master.isOver);
        CHECK(master.winner == second);
        CHECK(TypesOf(master) ==
              std::vector<int32_t>{Action::kDice, Action::kMove, Action::kRent, Action::kRoundEnd, Action::kWin});
    }
}

TEST_CASE_FIXTURE(BoardStage, "a match without rent ends after forty turns, and the richer one wins") {
    match.firstDivisions = match.secondDivisions = {};
    MiniDravikStateMaster master = Start();
    int turns = 0;
    SUBCASE("equal") {}
    SUBCASE("richer") { master.secondPlayer->cash += 1; }
    const auto best = master.secondPlayer->cash > master.firstPlayer->cash ? master.secondPlayer : master.firstPlayer;
    for (; !master.isOver && turns < 100; ++turns) master.PlayRound();
    CHECK(turns == 40);
    CHECK(master.winner == best);
}

TEST_CASE_FIXTURE(BoardStage, "a match that cannot begin is explained, and leads back to the map") {
    FakeServer server;
    SUBCASE("refused") { server.Refuse(api::searchBoardGame, "Nobody is awake."); }
    SUBCASE("without an opponent") {
        match.secondUser = nullptr;
        server.On(api::searchBoardGame, [this](const auto&, auto& answer) { answer.CopyFrom(match); });
    }
    SUBCASE("with a room that is none") {
        match.secondDivisions.Edit()[1] = nullptr;
        server.On(api::searchBoardGame, [this](const auto&, auto& answer) { answer.CopyFrom(match); });
    }
    SUBCASE("with half an answer") { server.Answer(api::searchBoardGame, {.status = 200, .body = "{"}); }
    std::string nextScene = "MainScene";
    SUBCASE("on a line that breaks") {
        server.Fail(api::searchBoardGame);
        nextScene = "LoadingScene";  // the match may have counted for the day
    }
    scenes.Load("MiniDravik");
    Frames(30);
    REQUIRE(AlertController::Instance().IsAlertShown());
    CHECK_FALSE(MiniDravikSceneController::instance->master);
    for (; AlertController::Instance().IsAlertShown(); Frames(60)) AlertController::Instance().DismissFocusedAlert();
    Frames(60);
    CHECK(scenes.Current() == nextScene);
}

TEST_CASE_FIXTURE(BoardStage, "figures and die do what the rules say, and an answer after the scene finds nobody") {
    FakeServer server;
    match.gameRandomSeed = 1;
    server.On(api::searchBoardGame, [this](const auto&, auto& answer) { answer.CopyFrom(match); });
    scenes.Load("MiniDravik");
    const auto wait = [this](double seconds) { Frames(static_cast<int>(seconds * 60)); };
    wait(3 + 2 + .2);
    MiniDravikSceneController& board = *MiniDravikSceneController::instance;
    REQUIRE(board.master);
    CHECK(house.data.CurrentUser()->dailyResetData->playedPvpGameCount == match.updatedPlayedPvpGameCount);
    wait(1);
    CHECK(board.diceObj->TopFace() == 2);
    wait(1.6);
    CHECK(glm::distance(board.player1Container->position, board.allGridCells[2]->StandPosition()) < .01f);
    CHECK(glm::distance(board.player2Container->position, board.allGridCells[6]->StandPosition()) < .01f);

    // The idle walk, which no match starts.
    board.WalkingToEnd();
    wait(2.5);
    CHECK(glm::distance(board.player1Container->position, board.allGridCells[2]->StandPosition()) > 1);

    board.MatchPlayer();
    scenes.Load("EarthScene");
    wait(1);
    CHECK_FALSE(MiniDravikSceneController::instance);
}
