// The rules of the board game: two players walk round a board made of their rooms. One call plays one turn, and says
// what happened as a list of actions, which the scene takes from its front and shows. Nothing of it reaches the server.
#pragma once

#include "api/tasks/mini_game_service.h"
#include "base/random.h"

namespace client {

struct MiniDravikPlayer {
    game::Text playerId;
    game::Ref<game::ZVUser> user;
    game::List<game::ZVDivision> divisions;
    int32_t currentStep = 0;  // the cell that the player stands on
    int64_t cash = 0;         // of the match; below zero after a rent that was too high
    game::Ref<game::ZVUserTenant> userTenant;
};

struct TenantBonusCard {
    game::Ref<game::ZVSingleUserTenant> thisTenant;
    double bonus = 0;  // 0.25 is 25 %
};

struct MiniDravikBoardGrid {
    enum Type : int32_t { kEmpty = 0, kProperty = 1 };

    game::Ref<game::ZVDivision> division;  // null on an empty cell, as are the owner and their id
    int32_t type = kEmpty;
    game::Text belongsToPlayerId;
    int32_t gridIndex = 0;
    int32_t gridLevel = 0;  // upgrades during the match
    std::shared_ptr<MiniDravikPlayer> ownerPlayer;
    std::vector<TenantBonusCard> bonusCards;

    // What a visitor pays.
    int64_t Rental(const game::RuleContext& context) const;
};

struct MiniDravikVisualAction {
    enum Type : int32_t {
        kDice = 1,     // `value` is its face
        kMove = 2,     // to `targetGrid`
        kUpgrade = 3,  // of `targetGrid`; `value` is the cost, negative
        kRent = 4,     // `actionPlayer` pays `value` on `targetGrid`
        kRoundEnd = 5,
        kWin = 7,
        kEmptyCell = 8,
    };

    int32_t type = 0;
    int64_t value = 0;
    std::shared_ptr<MiniDravikPlayer> actionPlayer;
    std::shared_ptr<MiniDravikBoardGrid> targetGrid;
};

class MiniDravikStateMaster {
public:
    using Player = std::shared_ptr<MiniDravikPlayer>;
    using GridRef = std::shared_ptr<MiniDravikBoardGrid>;
    using Rooms = game::List<game::ZVDivision>;

    static constexpr int32_t kCells = 12;
    static constexpr int32_t kMostTurns = 40;  // some five minutes; then the richer one wins

    explicit MiniDravikStateMaster(const game::RuleContext& context) : context_(context) {}

    Player firstPlayer, secondPlayer;
    std::vector<GridRef> allGrids;  // in the order of the board
    Player currentPlayer;
    Player winner;  // null while the match runs
    int32_t randomSeed = 0;
    bool isOver = false;
    std::vector<MiniDravikVisualAction> allActions;

    // Both users have to be there, and no room may be null.
    void GameSetUp(const game::PlayBoardGameResponse& match);
    void GameSetUp(game::Ref<game::ZVUser> firstUser, game::Ref<game::ZVUser> secondUser, const Rooms& firstDivisions,
                   const Rooms& secondDivisions, game::Ref<game::ZVUserTenant> firstTenants,
                   game::Ref<game::ZVUserTenant> secondTenants, int32_t seed);
    void PlayRound();

    const Player& OtherPlayer() const { return OtherPlayer(*currentPlayer); }
    const Player& OtherPlayer(const MiniDravikPlayer& player) const {
        return &player == firstPlayer.get() ? secondPlayer : firstPlayer;
    }

private:
    void BoardInitiation();
    void AddCells(const Player& owner, std::ptrdiff_t most);
    void Show(int32_t type, int64_t value, const Player& player, const GridRef& grid = nullptr);
    int32_t RollDice();
    const GridRef& GetGridFromIndexWithStep(int32_t index, int32_t step);
    void PlayerOnGridEvent(const Player& player, const GridRef& grid);
    void PayRent(const Player& player, const GridRef& grid);
    void TryUpgrade(const Player& player, const GridRef& grid);
    game::Ref<const game::ZVBuildingDesign> NextDesign(const game::ZVBuildingDesign& design) const;
    void RoundEnd();
    Player FindWinner() const;
    void WinnerResult(const Player& player);

    const game::RuleContext& context_;
    base::SeededRandom _rnd{0};  // the dice, and nothing else
    int32_t turns_ = 0;
};

}  // namespace client
