// Who has the most. Everybody with a score stands in one order, and ranks and boards are read from that.
#include "api/social/leader_board_service.h"
#include "design/formulas/formulas.h"
#include "model/others/shared_user.h"
#include "server/city/people.h"
#include "server/subjects.h"

namespace server {

// clang-format off
struct Standing : ZVLeaderBoardUserData {
    FIELDS(Standing, ZVLeaderBoardUserData,
        (Text,    suburb)
        (Text,    country)
        (Date,    changedDate)
        (int64_t, scoreBefore, -1)  // at the end of the last day before that one; below 0: there was none
    )

    std::string_view ModelId() const override { return userId; }
};
// clang-format on
DEFINE_RECORD(Standing)

namespace {

using namespace std::chrono;

constexpr size_t kMostRows = 100;

int64_t ScoreYesterday(const Standing& standing, UtcTime now) {
    return floor<days>(standing.changedDate.Time()) < floor<days>(now) ? standing.score : standing.scoreBefore;
}

Ref<Standing> StandingOf(const Player& player) {
    const ZVUser& user = player.user;
    const auto standing = std::make_shared<Standing>();
    standing->userId = user.userId;
    standing->userName = player.OwnerName();
    standing->genderType = user.genderType;
    standing->userLevel = user.Level();
    standing->score = Formulas::UserSelfScore(user) + user.userDivisionScore;  // as it will be saved
    standing->suburb = user.suburb;
    standing->country = user.country;
    standing->changedDate = player.UtcNow();
    if (const auto before = player.call.store.Find<Standing>(user.userId))
        standing->scoreBefore = ScoreYesterday(*before, player.UtcNow());
    return standing;
}

Ref<Standing> StandingOf(const Resident& resident, const Player& asker) {
    const auto standing = std::make_shared<Standing>();
    standing->userId = resident.userId;
    standing->userName = resident.userName;
    standing->genderType = resident.genderType;
    standing->userLevel = LevelOf(resident);
    standing->score = ScoreOf(resident, asker.UtcNow());
    standing->suburb = asker.user.suburb;
    standing->country = asker.user.country;
    standing->changedDate = asker.UtcNow();
    standing->scoreBefore = ScoreOf(resident, asker.UtcNow() - days(1));
    return standing;
}

bool IsOn(const Standing& standing, LeaderBoardType board, const ZVUser& asker) {
    return board == LeaderBoardType::Global || (standing.country == asker.country &&
                                                (board == LeaderBoardType::Country || standing.suburb == asker.suburb));
}

using Board = std::vector<Ref<Standing>>;

template <class Score> void Sort(Board& board, Score score) {
    std::ranges::sort(board, std::greater(), [&](const auto& standing) {
        return std::pair(std::invoke(score, *standing), standing->userId.str());
    });
}

// Without the newcomers who have no name yet, but for the asker.
Board Everybody(const Player& asker) {
    Board all;
    for (const Resident& resident : AllResidents()) all.push_back(StandingOf(resident, asker));
    for (const auto& standing : asker.call.store.All<Standing>())
        if (standing->userId != asker.user.userId) all.push_back(standing);
    all.push_back(StandingOf(asker));
    Sort(all, &Standing::score);
    return all;
}

Board Select(Board all, LeaderBoardType type, const ZVUser& asker) {
    std::erase_if(all, [&](const auto& standing) { return !IsOn(*standing, type, asker); });
    return all;
}

// Yesterday's places, with -1 for those who had none.
void SetPreRanks(const Board& board, UtcTime now) {
    Board before = board;
    const auto score = [&](const Standing& standing) { return ScoreYesterday(standing, now); };
    Sort(before, score);
    for (size_t i = 0; i < before.size(); ++i) before[i]->preRank = score(*before[i]) < 0 ? -1 : int64_t(i + 1);
}

int64_t PlaceOn(const Board& board, const Player& player) {
    const auto own =
        std::ranges::find(board, player.user.userId, [](const auto& standing) { return standing->userId; });
    return own - board.begin() + 1;
}

void QueryBoard(Player& player, const QueryLeaderBoardRequest& request, QueryLeaderBoardResponse& answer) {
    const LeaderBoardType type = request.leaderBoardType;
    Require(type >= LeaderBoardType::Global && type <= LeaderBoardType::Suburb, "There is no such leaderboard.");
    const Board board = Select(Everybody(player), type, player.user);
    SetPreRanks(board, player.UtcNow());
    answer.country = player.user.country;
    answer.city = player.user.city;
    answer.suburb = player.user.suburb;
    answer.currentPlayerRank = PlaceOn(board, player);
    answer.totalPlayerCount = std::ssize(board);
    answer.topN = Empty;
    const size_t first = std::max(0, request.startFrom), count = request.count > 0 ? request.count : kMostRows;
    for (size_t i = first; i < board.size() && i < first + std::min(count, kMostRows); ++i) {
        answer.topN.Edit().emplace_back(std::make_shared<ZVLeaderBoardUserData>())->CopyFrom(*board[i]);
    }
}

}  // namespace

void KeepStanding(const Player& player) {
    if (!player.user.userName.empty()) player.call.store.Put(*StandingOf(player));
}

Ref<UserRank> RankOf(const Player& player) {
    auto rank = std::make_shared<UserRank>();
    rank->country = player.user.country;
    rank->city = player.user.city;
    rank->suburb = player.user.suburb;
    const Board all = Everybody(player);
    rank->globalRank = PlaceOn(all, player);
    rank->countryRank = PlaceOn(Select(all, LeaderBoardType::Country, player.user), player);
    rank->suburbRank = PlaceOn(Select(all, LeaderBoardType::Suburb, player.user), player);
    return rank;
}

int64_t ScoreOfPerson(const Call& call, std::string_view userId) {
    if (const Resident* resident = FindResident(userId)) return ScoreOf(*resident, call.now);
    const auto standing = call.store.Find<Standing>(userId);
    return standing ? standing->score : 0;
}

void AddLeaderboardOperations(Operations& operations) { operations.Add(api::queryLeaderBoard, QueryBoard); }

}  // namespace server
