#include "api/social/friendship_service.h"
#include "client/app/samples.h"
#include "client/net/sample_data.h"
#include "client/property/sample_building.h"
#include "client/social/friends/follow_list.h"
#include "client/social/friends/user_search_menu_panel.h"
#include "model/others/social.h"
#include "model/user/user.h"

using namespace game;

namespace client {

namespace {

Ref<ZVUser> Person(int number, const std::string& name, const SampleTexts& texts) {
    auto person = std::make_shared<ZVUser>();
    person->userId = "player-" + std::to_string(number);
    person->userName = name;
    person->city = texts.street;
    person->country = texts.company;
    return person;
}

}  // namespace

void AddFriendsSamples(Samples& samples) {
    samples.Add("FollowCell", [](FollowCellController& cell, const SampleTexts& texts) {
        UseSampleData();
        cell.SetData(std::make_shared<FollowCellController::CellData>(0.f, Person(2, texts.person, texts)));
    });
    samples.Add("UserSearchMenuPanel", [](UserSearchMenuPanel& panel, const SampleTexts&) {
        UseSampleData();
        ShowWithoutScene(panel);
    });
}

}  // namespace client
