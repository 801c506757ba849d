#include "client/minigames/board/mini_dravik_state_master.h"

#include <ranges>

#include "design/config/default_config.h"
#include "design/config/feature_settings.h"
#include "design/config/player_defaults.h"
#include "design/costs/cost_reward.h"
#include "design/designs.h"
#include "design/formulas/formulas.h"
#include "design/tables/building_design.h"
#include "model/division/division.h"
#include "model/rule_context.h"
#include "model/user/user.h"
#include "model/user/user_side_tables.h"

namespace client {

using namespace game;

namespace {

using Grid = MiniDravikBoardGrid;
using Action = MiniDravikVisualAction;

constexpr int32_t kCornersApart = 3, kEmptyBetween = 2;
constexpr std::ptrdiff_t kRooms = 6;

}  // namespace

int64_t MiniDravikBoardGrid::Rental(const RuleContext& context) const {
    const auto design = division ? division->BuildingDesign(context) : nullptr;
    if (!design) return 0;
    Ref<CostRewardObject> rent;
    Formulas::DailyRentalValueOf(context, *division, design.get(), rent, 1);
    return Multiply(rent, design->DailyRentHoldingModifier())->Cash();
}

// ---- Setting up

void MiniDravikStateMaster::GameSetUp(const PlayBoardGameResponse& match) {
    GameSetUp(match.firstUser, match.secondUser, match.firstDivisions, match.secondDivisions, match.firstUserTenant,
              match.secondUserTenant, match.gameRandomSeed);
}

void MiniDravikStateMaster::GameSetUp(Ref<ZVUser> firstUser, Ref<ZVUser> secondUser, const Rooms& firstDivisions,
                                      const Rooms& secondDivisions, Ref<ZVUserTenant> firstTenants,
                                      Ref<ZVUserTenant> secondTenants, int32_t seed) {
    const int64_t cash =
        Formulas::ValueFromTieredList(firstUser->Level(), context_.Config().miniGameConfig->userLevelCashTiers);
    const auto seat = [cash](Ref<ZVUser> user, const Rooms& rooms, Ref<ZVUserTenant> tenants) {
        auto player = std::make_shared<MiniDravikPlayer>();
        player->playerId = user->userId;
        player->user = std::move(user);
        player->divisions = rooms;
        player->userTenant = std::move(tenants);
        player->cash = cash;
        return player;
    };
    firstPlayer = seat(std::move(firstUser), firstDivisions, std::move(firstTenants));
    secondPlayer = seat(std::move(secondUser), secondDivisions, std::move(secondTenants));
    randomSeed = seed;
    _rnd = base::SeededRandom(seed);
    BoardInitiation();
}

void MiniDravikStateMaster::BoardInitiation() {
    allGrids.clear();
    // Who has more rooms takes the place that the other leaves.
    AddCells(firstPlayer, std::max(kRooms / 2, kRooms - std::ssize(secondPlayer->divisions.Get())));
    AddCells(secondPlayer, kRooms - std::ssize(allGrids));
    while (std::ssize(allGrids) < kRooms + kEmptyBetween) allGrids.push_back(std::make_shared<Grid>());
    base::SeededRandom chance;  // the seed is for the dice
    base::ListExtensions::Shuffle(allGrids, chance);
    for (int32_t corner = 0; corner < kCells; corner += kCornersApart)
        allGrids.insert(allGrids.begin() + corner, std::make_shared<Grid>());
    for (int32_t i = 0; i < kCells; ++i) allGrids[i]->gridIndex = i;

    firstPlayer->currentStep = 0;
    secondPlayer->currentStep = kCells / 2;
    currentPlayer = firstPlayer;
    winner = nullptr;
    isOver = false;
    turns_ = 0;
}

void MiniDravikStateMaster::AddCells(const Player& owner, std::ptrdiff_t most) {
    for (const auto& room : owner->divisions.Get() | std::views::take(most)) {
        const auto& grid = allGrids.emplace_back(std::make_shared<Grid>());
        grid->type = Grid::kProperty;
        grid->division = room;
        grid->belongsToPlayerId = owner->playerId;
        grid->ownerPlayer = owner;
    }
}

// ---- A turn

void MiniDravikStateMaster::PlayRound() {
    if (isOver) return;
    ++turns_;
    const int32_t dice = RollDice();
    const GridRef& grid = GetGridFromIndexWithStep(currentPlayer->currentStep, dice);
    currentPlayer->currentStep = grid->gridIndex;
    PlayerOnGridEvent(currentPlayer, grid);
    RoundEnd();
    if (const Player best = FindWinner()) WinnerResult(best);
}

void MiniDravikStateMaster::Show(int32_t type, int64_t value, const Player& player, const GridRef& grid) {
    allActions.push_back({type, value, player, grid});
}

int32_t MiniDravikStateMaster::RollDice() {
    const int32_t dice = _rnd.Next(1, 6);  // never a 6
    Show(Action::kDice, dice, currentPlayer);
    return dice;
}

const MiniDravikStateMaster::GridRef& MiniDravikStateMaster::GetGridFromIndexWithStep(int32_t index, int32_t step) {
    const int32_t target = index + step;
    const GridRef& grid = allGrids[target >= kCells ? target - kCells : target];
    Show(Action::kMove, 0, currentPlayer, grid);
    return grid;
}

void MiniDravikStateMaster::PlayerOnGridEvent(const Player& player, const GridRef& grid) {
    if (grid->type == MiniDravikBoardGrid::kEmpty) return Show(Action::kEmptyCell, 0, player);
    if (grid->belongsToPlayerId != player->playerId) return PayRent(player, grid);
    TryUpgrade(player, grid);
}

void MiniDravikStateMaster::PayRent(const Player& player, const GridRef& grid) {
    const int64_t rent = grid->Rental(context_);
    Show(Action::kRent, rent, player, grid);
    player->cash -= rent;
    OtherPlayer(*player)->cash += rent;
}

void MiniDravikStateMaster::TryUpgrade(const Player& player, const GridRef& grid) {
    const auto design = grid->division->BuildingDesign(context_);
    if (!design || design->level >= context_.Config().miniGameConfig->pvpBuildingUpgradeMaxLevel) return;
    const auto target = NextDesign(*design);
    if (!target) return;
    const int64_t cost = target->UpgradeCostObjectForDivision(context_, *grid->division)->Cash();
    if (player->cash < cost) return;
    Show(Action::kUpgrade, -cost, player, grid);
    player->cash -= cost;
    grid->division->ChangeBuildingDesign(target->buildingDesignId);
    ++grid->gridLevel;
}

// A vacant room becomes one of those that new players are offered.
Ref<const ZVBuildingDesign> MiniDravikStateMaster::NextDesign(const ZVBuildingDesign& design) const {
    if (auto next = design.UpgradeDesign(context_)) return next;
    const ZVDefaultConfig& config = context_.Config();
    const auto& offered = config.userDefault->tutorialItemBuildingDesignMappings.Get();
    if (design.buildingDesignId != config.defaultDivisionBuildingDesignId || offered.empty()) return nullptr;
    const auto& chosen = offered[base::SeededRandom().Next(static_cast<int32_t>(offered.size()))];
    return context_.GetDesigns().buildings.FindById(chosen->buildingDesignId);
}

void MiniDravikStateMaster::RoundEnd() {
    Show(Action::kRoundEnd, 0, currentPlayer);
    currentPlayer = OtherPlayer();
}

MiniDravikStateMaster::Player MiniDravikStateMaster::FindWinner() const {
    if (firstPlayer->cash <= 0) return secondPlayer;
    if (secondPlayer->cash <= 0) return firstPlayer;
    if (turns_ < kMostTurns) return nullptr;
    return secondPlayer->cash > firstPlayer->cash ? secondPlayer : firstPlayer;
}

void MiniDravikStateMaster::WinnerResult(const Player& player) {
    winner = player;
    Show(Action::kWin, 0, player);
    isOver = true;
}

}  // namespace client
