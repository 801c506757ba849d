// Opponents for the board game. Who wins is up to the client, which lays out the board by chance: nothing is paid.
#include "api/tasks/mini_game_service.h"
#include "design/config/default_config.h"
#include "design/config/feature_settings.h"
#include "design/config/player_defaults.h"
#include "design/formulas/formulas.h"
#include "design/tables/building_design.h"
#include "model/division/division.h"
#include "model/user/user_audits.h"
#include "server/city/people.h"
#include "server/secrets.h"
#include "server/subjects.h"

namespace server {
namespace {

constexpr std::size_t kRooms = 3;  // that each player brings

// The dearest that earn rent; others only if there are too few of those.
std::vector<Ref<ZVDivision>> BoardRooms(const Player& player) {
    auto rooms = player.CurrentUserDivisions();
    // Guards the resize below, which would fill a shorter list up with null rooms.
    Require(rooms.size() >= kRooms, "You need 3 properties to play.");
    const auto rank = [&](const Ref<ZVDivision>& room) {
        Ref<CostRewardObject> unused;
        const auto design = room->BuildingDesign(player);
        const bool earns = Formulas::DailyRentalValueOf(player, *room, design.get(), unused, 1) > 0;
        return std::pair(earns, room->DivisionScore(player));
    };
    // Pairs compare the earning flag first and the score second, both from high to low: a room
    // that earns and scores 10 comes before one that earns nothing and scores 500. Equal rooms
    // keep their order.
    std::ranges::stable_sort(rooms, std::greater(), rank);
    rooms.resize(kRooms);
    return rooms;
}

// Somebody who lives in the city, and is as far as the player.
Ref<ZVUser> MakeOpponent(Player& player) {
    const auto residents = AllResidents();
    const auto opponent = SeenByOthers(residents[player.random.Next(int32_t(residents.size()))], player);
    // Only cash and xp are put back, at the player's own counts, so the opponent shows the same
    // purse and level. A stack that the player lacks counts as 0.
    opponent->userItems = Empty;
    for (const char* currency : {"cash", "xp"}) {
        const auto own = player.user.GetUserItemByItemDesignId(currency);
        auto stack = std::make_shared<ZVUserItem>();
        stack->userItemId = opponent->userId.str() + '-' + currency;
        stack->itemDesignId = currency;
        stack->storedCount = own ? own->storedCount : 0;
        opponent->userItems.Edit()[stack->userItemId.str()] = stack;
    }
    return opponent;
}

Ref<ZVDivision> CopyFor(const ZVUser& owner, const ZVDivision& room) {
    // Works on a clone, so the player's room keeps its id and owner while the copy gets a new id
    // and belongs to the opponent.
    auto copy = Clone(room);
    copy->divisionId = NewSecret();
    copy->ownerId = owner.userId;
    copy->ownerName = owner.userName;
    return copy;
}

void SearchBoardGame(Player& player, const PlayBoardGameRequest&, PlayBoardGameResponse& answer) {
    const ZVDefaultConfig& config = player.Config();
    // A reference, so that the increment below lands in the player's daily data and not in a local
    // copy.
    int32_t& played = player.user.dailyResetData->playedPvpGameCount;
    const auto rooms = BoardRooms(player);
    // Cash is only compared with the tier for the player's level. All refusals come before the
    // count goes up, so a refused search uses up no game.
    Require(player.user.Cash() >=
                Formulas::ValueFromTieredList(player.user.Level(), config.miniGameConfig->userLevelCashTiers),
            "You do not have enough Cash for this game.");
    // With a limit of 5 and 4 games played, this search passes and answers 5; the next one is
    // refused.
    Require(played < config.userDefault->pvpGamePerDay, "You have played all games of today.");
    answer.updatedPlayedPvpGameCount = ++played;
    answer.gameRandomSeed = player.random.Next(std::numeric_limits<int32_t>::max());
    answer.firstUser = player.saved->user;
    answer.firstUserTenant = player.saved->tenants;
    answer.firstDivisions.Edit() = rooms;
    answer.secondUser = MakeOpponent(player);
    answer.secondUserTenant = std::make_shared<ZVUserTenant>();
    // The copies follow the order of the player's rooms, so the same index on both sides means the
    // same room.
    for (const auto& room : rooms) answer.secondDivisions.Edit().push_back(CopyFor(*answer.secondUser, *room));
}

}  // namespace

void AddBoardGameOperations(Operations& operations) { operations.Add(api::searchBoardGame, SearchBoardGame); }

}  // namespace server
