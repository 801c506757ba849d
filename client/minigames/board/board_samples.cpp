/*
 * Registers posed pictures of the game board, each under its own name. A sample's callback loads
 * the sample data, builds the MiniDravik template under the given parent, fills the board with one
 * common match and then lets a small step of its own change the result. That step runs last, so it
 * can overrule what ShowMatch has set, as the searching sample does.
 */
#include "client/app/samples.h"
#include "client/minigames/board/mini_dravik_ui_controller.h"
#include "client/net/sample_data.h"
#include "design/tables/tenant_design.h"
#include "model/division/tenants.h"

using namespace engine;
using namespace game;

namespace client {

namespace {

std::shared_ptr<MiniDravikPlayer> MakePlayer(const std::string& name, bool isOwn) {
    auto player = std::make_shared<MiniDravikPlayer>();
    player->user = std::make_shared<ZVUser>();
    player->user->userName = name;
    // One id goes to both the player and the user, so the two cannot differ.
    player->playerId = player->user->userId = isOwn ? kSampleUserId : "opponent";
    return player;
}

void ShowMatch(MiniDravikUIController& board, const SampleTexts& texts) {
    const auto own = MakePlayer(texts.person, true), other = MakePlayer(texts.company, false);
    board.SetPlayer1Info(texts.person, 1'240'000);
    board.SetPlayer2Info(texts.company, 1'190'000);
    board.SetSearchingState(false);
    board.player1Info->SetUpViewOfUser(own->user);
    board.player2Info->SetUpViewOfUser(other->user);
    board.player1Info->SetCashTo(25'000);
    board.player2Info->SetCashTo(18'400);
    board.player2Info->ShowRoundEffect(true);
    board.ShowRoundInfo(*own);
    board.ExtendLogPanelOnClick();
    // The log gets five rolls in turn: 1, 3 and 5 from the own player, 2 and 4 from the other.
    for (int face = 1; face <= 5; ++face)
        board.log->ShowLogs({MiniDravikVisualAction::kDice, face, face % 2 ? own : other, nullptr});
}

}  // namespace

void AddBoardSamples(Samples& samples) {
    const auto add = [&](const std::string& what, auto show) {
        // show is copied into the callback, because the parameter itself is gone once add returns.
        samples.Add("MiniDravik " + what, [show](Object& parent, const SampleTexts& texts) {
            UseSampleData(texts.person);
            auto& board = *App::Current().templates.Create("MiniDravik", parent)->Find<MiniDravikUIController>();
            ShowMatch(board, texts);
            show(board, texts);
        });
    };
    add("searching", [](MiniDravikUIController& board, const SampleTexts&) { board.SetSearchingState(true); });
    add("versus", [](MiniDravikUIController& board, const SampleTexts&) {
        board.GetObject().FindByName("vsImage")->SetActive(true);
    });
    // No rule hands out bonus cards, but the scene can show them.
    add("tenant card", [](MiniDravikUIController& board, const SampleTexts&) {
        const auto tenant = std::make_shared<ZVSingleUserTenant>();
        tenant->tenantDesignId = "student";
        // The card lives on the stack, so its address holds only until this callback ends.
        const TenantBonusCard card{tenant, .25};
        board.UpdateTenantCard(&card);
    });
    for (const bool hasWon : {true, false})
        add(hasWon ? "won" : "lost", [hasWon](MiniDravikUIController& board, const SampleTexts&) {
            board.OpenHalves();
            board.GameEnd(hasWon);
        });
}

}  // namespace client
