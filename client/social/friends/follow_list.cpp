#include "client/social/friends/follow_list.h"

#include "base/json.h"
#include "client/cells/portrait.h"
#include "client/frame/rules.h"
#include "client/net/api_controller.h"
#include "client/net/current.h"
#include "client/net/data_controller.h"
#include "client/social/profile/public_profile_menu_panel.h"
#include "engine/parse_name.h"
#include "model/others/social.h"
#include "model/user/user.h"

using namespace engine;
using namespace game;

namespace client {

namespace {

Ref<ZVFriendship> FriendshipIn(const FollowRow& row) { return std::dynamic_pointer_cast<ZVFriendship>(row); }

std::string_view Me() { return CurrentPlayer()->userId; }

}  // namespace

// --- A row

void FollowCellController::Bind(Binder& binder) {
    EnhancedScrollCellController::Bind(binder);
    BIND(binder, usernameText, placeText_, profileImage, followButton, &FollowCellController::ShowPublicProfile);
}

bool FollowCellController::IsFollowing() const {
    if (const auto friendship = FriendshipIn(cellData->modelData)) return friendship->IsFollowing(Me());
    return DataController::Instance()->IsFollowingUser(cellData->modelData->UserId(Rules()));
}

void FollowCellController::UpdateUI() {
    if (!CurrentPlayer()) return;
    const IUserId& person = *cellData->modelData;
    usernameText->SetText(std::string(person.UserName(Rules())));
    ShowPlace();
    const bool isFollowing = IsFollowing();
    followButton->SetText(Translate(isFollowing ? "Unfollow" : "Follow"));
    followButton->SetInteractable(true);
    profileImage->ShowPlayer(std::string(person.UserId(Rules())));
}

void FollowCellController::ShowPlace() {
    const auto user = std::dynamic_pointer_cast<ZVUser>(cellData->modelData);
    const bool isKnown = user && !user->city.empty() && !user->country.empty();
    placeText_->GetObject().SetActive(isKnown);
    if (isKnown) placeText_->SetText(user->city.str() + ", " + user->country.str());
}

// What is shown early is undone on a refusal, also when the row has left the list by then.
void FollowCellController::CellClicked() {
    followButton->SetInteractable(false);
    GetRect().GetScreen().Renew(followButton->GetObject());  // soon it takes back what this tap does
    const bool wasFollowing = IsFollowing();
    const auto friendship = FriendshipIn(cellData->modelData);
    const auto before = friendship ? Clone(*friendship) : nullptr;
    if (friendship) friendship->UnFollow(Me());
    followButton->SetText(Translate(wasFollowing ? "Unfollowed" : "Following"));

    const auto finish = [before, cell = Handle(this), row = cellData](auto, bool success, int) {
        if (!success && before) DataController::Instance()->NewDataReceived(before);
        if (cell && cell->cellData == row) cell->UpdateUI();
    };
    const PlainHandler handler(DataController::Instance()->GetObject(), finish);
    const std::string userId(cellData->modelData->UserId(Rules()));
    if (wasFollowing) APIController::Instance()->UnFollowUser(userId, handler);
    else APIController::Instance()->FollowUser(userId, handler);
    EnhancedScrollCellController::CellClicked();
}

void FollowCellController::ShowPublicProfile() {
    client::ShowPublicProfile(std::string(cellData->modelData->UserId(Rules())));
}

void FollowCellController::OnDisable() {
    if (profileImage) profileImage->Clear();
}

// --- The list

bool ParseText(const std::string& text, FollowScrollPanelController::FollowMode& value) {
    return ParseName(text, {"Following", "Followers", "Search"}, value);
}

void FollowScrollPanelController::Bind(Binder& binder) {
    EnhancedScrollPanelController::Bind(binder);
    BIND(binder, currentMode, updatingIndicator);
}

void FollowScrollPanelController::OnStart() {
    EnhancedScrollPanelController::OnStart();
    PopulateFollowList(currentMode);
    if (updatingIndicator) {
        updatingIndicator->ReloadPressedAction = [this] { PopulateFollowList(currentMode); };
        if (currentMode == FollowMode::Following)
            updatingIndicator->EmptyString = Translate("You're Not Following Anyone");
        if (currentMode == FollowMode::Followers) updatingIndicator->EmptyString = Translate("No Followers");
        if (currentMode == FollowMode::Search) updatingIndicator->LoadingString = Translate("Searching...");
    }
    DataController::Instance()->friendshipsUpdated.Connect(*this, [this] { FriendshipsUpdated(); });
}

void FollowScrollPanelController::OnEnable() {
    if (std::exchange(needsUpdate, false)) PopulateFollowList(currentMode);
}

// What a search has found stays, but the player may follow somebody by now.
void FollowScrollPanelController::FriendshipsUpdated() {
    if (currentMode == FollowMode::Search) scroller->Refresh();
    else if (GetObject().IsActiveInTree()) PopulateFollowList(currentMode);
    else needsUpdate = true;
}

void FollowScrollPanelController::ShowState(UpdatingIndicator::State state) {
    if (!updatingIndicator) return;
    updatingIndicator->GetObject().SetActive(state != UpdatingIndicator::State::None);
    updatingIndicator->SetState(state);
}

Routine FollowScrollPanelController::Populate(FollowMode mode) {
    co_await EndOfFrame();
    currentMode = mode;
    if (!CurrentPlayer()) co_return;
    if (mode == FollowMode::Search) {
        Search();
        co_return;
    }
    data.clear();
    for (const auto& friendship : DataController::Instance()->Friendships())
        if (mode == FollowMode::Following ? friendship->IsFollowing(Me()) : friendship->IsFollower(Me()))
            data.push_back(friendship);
    ShowState(data.empty() ? UpdatingIndicator::State::EmptyData : UpdatingIndicator::State::None);
    ReloadData();
}

// --- Searching

void FollowScrollPanelController::PopulateWithSearchQuery(const std::string& query) {
    if (query.empty()) return;
    currentQueryString = query;
    PopulateFollowList(currentMode);
}

void FollowScrollPanelController::Search() {
    ClearAllCells();
    if (currentQueryString.empty()) {
        if (updatingIndicator) updatingIndicator->EmptyString = Translate("Search for a username above");
        return ShowState(UpdatingIndicator::State::EmptyData);
    }
    ShowState(UpdatingIndicator::State::Loading);
    if (currentSearchHandler) currentSearchHandler->Invalidate();
    const ListHandler<ZVUser> handler(
        *this, [this](const auto& users, auto, bool success, int) { UserSearchCompletionHandler(users, success); });
    currentSearchHandler = handler;
    APIController::Instance()->SearchForUser(currentQueryString, handler);
}

void FollowScrollPanelController::UserSearchCompletionHandler(const base::List<ZVUser>& users, bool success) {
    if (updatingIndicator) updatingIndicator->EmptyString = Translate("No results");
    data.clear();
    for (const auto& user : users)
        if (user) data.push_back(user);
    using State = UpdatingIndicator::State;
    ShowState(!data.empty() ? State::None : users.IsAbsent() && !success ? State::Error : State::EmptyData);
    ReloadData();
}

// Who is no longer followed leaves at once. All others stay, and their button waits for the answer.
void FollowScrollPanelController::CellClicked(Cell&) {
    if (currentMode == FollowMode::Following) PopulateFollowList(currentMode);
}

}  // namespace client
