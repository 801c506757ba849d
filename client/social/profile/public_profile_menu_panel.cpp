#include "client/social/profile/public_profile_menu_panel.h"

#include "client/frame/open_panel.h"
#include "client/frame/text/formatting.h"
#include "client/frame/widgets/live_view.h"
#include "client/frame/widgets/touch_canvas_controller.h"
#include "client/frame/widgets/updating_indicator.h"
#include "client/map/hud/user_info_bar.h"
#include "client/map/others/other_players.h"
#include "client/net/api_controller.h"
#include "client/net/current.h"
#include "client/net/data_controller.h"
#include "client/property/portfolio/flat_list.h"
#include "client/social/chat/chat_list.h"
#include "model/others/shared_user.h"
#include "model/others/social.h"
#include "model/user/user.h"

using namespace engine;
using namespace game;

namespace client {

void ShowPublicProfile(const std::string& userId) {
    if (auto* panel = OpenPanel<PublicProfileMenuPanel>("PublicProfileMenuPanel")) panel->UpdateModel(userId);
}

// --- The tabs

void PublicProfileTabPanelController::Bind(Binder& binder) {
    BaseTabPanelController::Bind(binder);
    BIND(binder, propertyUpdatingIndicator);
}

void PublicProfileTabPanelController::UpdateModel(Ref<ZVUser> user) {
    if (!_user || _user->userId != user->userId) {
        _chatLoaded = _divisionsLoaded = false;
        if (_divisionsDownloadHandler) _divisionsDownloadHandler->Invalidate();
    }
    _user = std::move(user);
    UpdateUI(SelectedTab());
}

void PublicProfileTabPanelController::ChangeTab(int index) {
    BaseTabPanelController::ChangeTab(index);
    if (index == SelectedTab()) TabChanged(index);
}

void PublicProfileTabPanelController::UpdateUI(int index) {
    if (!_user) return;
    if (index == 0) LoadChat();
    if (index == 1) LoadDivisions();
}

void PublicProfileTabPanelController::LoadChat() {
    if (_chatLoaded) return;
    ContentOf(0)->Find<ChatScrollPanelController>()->LoadFriendChatMessages(_user->userId.str(),
                                                                            [self = Handle(this)](bool success) {
                                                                                if (self) self->_chatLoaded |= success;
                                                                            });
}

void PublicProfileTabPanelController::LoadDivisions() {
    const bool isUnderWay =
        _divisionsDownloadHandler && _divisionsDownloadHandler->CurrentState == CompletionHandler::State::Waiting;
    if (_divisionsLoaded || isUnderWay) return;
    propertyUpdatingIndicator->GetObject().SetActive(true);
    propertyUpdatingIndicator->SetState(UpdatingIndicator::State::Loading);
    const ListHandler<ZVDivision> handler(
        *this, [this](const auto& divisions, auto, bool success, int) { DivisionsLoaded(divisions, success); });
    _divisionsDownloadHandler = handler;
    APIController::Instance()->FetchDivisionListByUserId(_user->userId.str(), handler);
}

void PublicProfileTabPanelController::DivisionsLoaded(const base::List<ZVDivision>& divisions, bool success) {
    auto& list = *ContentOf(1)->FindInTree<DivisionScrollPanelController>(true).at(0);
    if (!list.GetObject().IsActiveInTree()) return;
    UpdatingIndicator& indicator = *propertyUpdatingIndicator;
    if (!success) {
        indicator.ErrorString = Translate("Failed to load properties");
        indicator.ReloadPressedAction = [this] { UpdateUI(1); };
        return indicator.SetState(UpdatingIndicator::State::Error);
    }
    _divisionsLoaded = true;
    indicator.GetObject().SetActive(divisions.empty());
    indicator.EmptyString = Translate("No Properties");
    indicator.SetState(divisions.empty() ? UpdatingIndicator::State::EmptyData : UpdatingIndicator::State::None);
    list.SetPrivacy(_user->locationSharingType);
    list.CreatePropertyCells(divisions.Get(), true);
}

// --- The panel

void PublicProfileMenuPanel::Bind(Binder& binder) {
    MenuPanel::Bind(binder);
    BIND(binder, panelUpdatingIndicator, contentCanvasGroup, userBar, userStatStackedBar, cashText, savingsText,
         propertyText, followingText, followersText, followButton, tabPanelController, canvasController, characterImage,
         &PublicProfileMenuPanel::FollowButtonPressed);
}

void PublicProfileMenuPanel::UpdateModel(const std::string& userId) {
    panelUpdatingIndicator->GetObject().SetActive(true);
    panelUpdatingIndicator->SetState(UpdatingIndicator::State::Loading);
    contentCanvasGroup->alpha = 0;
    contentCanvasGroup->GetRect()->interactable = false;
    const auto fetched = [this, userId](const Ref<ZVUser>& user, auto, bool success, int) {
        if (success && user) {
            UpdateModel(user);
            return ShowFigure();
        }
        panelUpdatingIndicator->ReloadPressedAction = [this, userId] { UpdateModel(userId); };
        panelUpdatingIndicator->SetState(UpdatingIndicator::State::Error);
    };
    APIController::Instance()->FetchUserPortalData(userId, {*this, fetched});
}

void PublicProfileMenuPanel::UpdateModel(Ref<ZVUser> user) {
    panelUpdatingIndicator->GetObject().SetActive(false);
    contentCanvasGroup->alpha = 1;
    contentCanvasGroup->GetRect()->interactable = true;
    if (_user && _user->userId != user->userId) _friendship = nullptr;
    _user = std::move(user);
    tabPanelController->UpdateModel(_user);
    userBar->UpdateModel(_user);
    UpdateUI();
}

void PublicProfileMenuPanel::ShowFigure() {
    if (characterModel) characterModel->Destroy();
    Object& stage = *characterImage->GetStudio().subject;
    characterModel = OtherPlayers::GenerateOtherPlayerForProfile(std::make_shared<ZVSharedUserData>(*_user), stage);
    canvasController->rotateTargetTransform = stage;
    canvasController->GetObject().SetActive(true);
}

void PublicProfileMenuPanel::OnDisable() {
    MenuPanel::OnDisable();
    if (characterModel) characterModel->Destroy();
}

bool PublicProfileMenuPanel::IsFollowing() const {
    return _friendship && CurrentPlayer() && _friendship->IsFollowing(CurrentPlayer()->userId);
}

void PublicProfileMenuPanel::UpdateUI() {
    const auto isWithUser = [this](const auto& friendship) {
        return friendship->user1Id == _user->userId || friendship->user2Id == _user->userId;
    };
    const auto& friendships = DataController::Instance()->Friendships().All();
    if (const auto found = std::ranges::find_if(friendships, isWithUser); !_friendship && found != friendships.end())
        _friendship = *found;

    userStatStackedBar->SetValues(GenerateStackedElements());
    followingText->SetText(std::to_string(_user->followingCount));
    followersText->SetText(std::to_string(_user->followerCount));
    cashText->SetText(ToFormattedString(_user->Cash()));
    savingsText->SetText(ToFormattedString(_user->Savings()));
    propertyText->SetText(ToFormattedString(_user->userDivisionScore));

    const bool isSelf = CurrentPlayer() && CurrentPlayer()->userId == _user->userId;
    followButton->GetObject().SetActive(!isSelf);
    followButton->SetText(Translate(IsFollowing() ? "UnFollow" : "Follow"));
    if (isSelf) tabPanelController->DisableTab(0);
}

std::vector<StackedBar::StackedBarElement> PublicProfileMenuPanel::GenerateStackedElements() const {
    return {{_user->Cash(), CashColor}, {_user->Savings(), BankColor}, {_user->userDivisionScore, PropertyColor}};
}

void PublicProfileMenuPanel::FollowButtonPressed() {
    followButton->SetInteractable(false);
    GetRect().GetScreen().Renew(followButton->GetObject());  // soon it takes back what this tap does
    const int change = IsFollowing() ? -1 : 1;
    const auto answered = [this, user = _user, change](auto, bool success, int) {
        followButton->SetInteractable(true);
        if (!success) return;
        user->followerCount += change;
        UpdateUI();
    };
    APIController& api = *APIController::Instance();
    if (change < 0) api.UnFollowUser(_user->userId.str(), {*this, answered});
    else api.FollowUser(_user->userId.str(), {*this, answered});
}

}  // namespace client
