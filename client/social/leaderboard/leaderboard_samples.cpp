#include "api/account/user_service.h"
#include "api/social/leader_board_service.h"
#include "client/app/samples.h"
#include "client/net/api_controller.h"
#include "client/net/sample_data.h"
#include "client/property/sample_building.h"
#include "client/social/leaderboard/leaderboard_menu_panel.h"
#include "model/user/user_ability.h"

namespace client {

using namespace game;

namespace {

// Twelve neighbours, of whom the player is the seventh.
std::string Board(const SampleTexts& texts) {
    constexpr const char* kNames[] = {"Zarina", "",       "Hiro", "Saule", "Leon", "Greta",
                                      "",       "Olzhas", "Bea",  "Chidi", "Pia",  "Nils"};
    constexpr int kFaces[] = {23, 5, 9, 19, 13, 8, 0, 16, 2, 3, 17, 15};
    QueryLeaderBoardResponse answer;
    int64_t score = 64'800'000;
    for (int i = 0; i < std::ssize(kNames); ++i, score = score * 5 / 9) {
        const auto& row = answer.topN.Edit().emplace_back(std::make_shared<ZVLeaderBoardUserData>());
        row->userId = i == 6 ? kSampleUserId : "resident-" + std::to_string(kFaces[i]);
        row->userName = *kNames[i] ? kNames[i] : texts.person;
        row->userLevel = 31 - 2 * i;
        row->score = score;
        row->preRank = i % 4 == 1 ? i + 3 : i % 4 == 2 ? i : i == 8 ? -1 : i + 1;
    }
    return ToJson(answer);
}

void Show(MenuPanel& panel, const std::string& answer) {
    const auto ranks = std::make_shared<UserRank>();
    ranks->country = "Kazakhstan";
    ranks->suburb = "Esil District";
    UseSampleData().UserRank()->userRank = ranks;
    APIController::Instance()->transport = [answer](const web::Request& request, const auto& done) {
        const web::Answer web{answer.empty() ? web::Outcome::ConnectionError : web::Outcome::Success, 200, answer};
        if (request.prepare) request.prepare(web);
        engine::App::Current().world.mainQueue.Post([done, web] { done(web); });
    };
    ShowWithoutScene(panel);
}

}  // namespace

void AddLeaderboardSamples(Samples& samples) {
    samples.Add("LeaderboardMenuPanel",
                [](LeaderboardMenuPanel& panel, const SampleTexts& texts) { Show(panel, Board(texts)); });
    samples.Add("LeaderboardMenuPanel failed",
                [](LeaderboardMenuPanel& panel, const SampleTexts&) { Show(panel, ""); });
}

}  // namespace client
