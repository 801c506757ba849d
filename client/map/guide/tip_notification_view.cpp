#include "client/map/guide/tip_notification_view.h"

#include <cstdio>

#include "client/frame/audio/sound_manager.h"
#include "client/frame/colour_tables.h"
#include "client/frame/lists/children.h"
#include "client/frame/rules.h"
#include "client/frame/text/formatting.h"
#include "client/net/ads/ad_button.h"
#include "client/net/ads/watched_videos.h"
#include "client/net/current.h"
#include "client/net/data_controller.h"
#include "design/formulas/formulas.h"
#include "engine/world.h"
#include "model/user/user.h"
#include "model/user/user_audits.h"

using namespace engine;
using namespace std::chrono_literals;

namespace client {

namespace {

constexpr Property kSize{
    [](const Object& o) -> Channels { return Vec3(o.GetRect()->Size().x, o.GetRect()->Size().y, 0); },
    [](Object& o, const Channels& c) { o.GetRect()->SetSizeOffset({c.values[0], c.values[1]}); }};

std::function<void()> Both(std::function<void()> first, std::function<void()> second) {
    return [first = std::move(first), second = std::move(second)] {
        if (first) first();
        if (second) second();
    };
}

}  // namespace

// --- Buttons and rows

void TipNotificationActionButton::UpdateUI(const std::string& title, std::function<void()> action) {
    titleText->SetText(title);
    clickAction = std::move(action);
}

void TipNotificationActionButton::ActionButtonClicked() {
    if (clickAction) clickAction();
}

void TipNotificationProgressButton::Bind(Binder& binder) {
    BIND(binder, title, progressText, progressMaxText, stateMarkText, completeContent, progressContent, tickMark,
         progresBarBackground, actionButton, progressBarRectTransform, progressBarBackgroundRectTransform);
}

// The bubble is measured right after this, so the row takes its look at once.
void TipNotificationProgressButton::UpdateUI(const TipNotificationProgressAction& row, std::function<void()> action) {
    data = row;
    actionButton->UpdateUI(Translate("Completed!"), Both(std::move(action), row.NotificationAction.NotificationAction));
    InitilizeUI();
}

void TipNotificationProgressButton::InitilizeUI() {
    const bool isComplete = data.CurrentProgress == data.MaxProgress;
    title->SetText(data.Title);
    stateMarkText->GetObject().SetActive(!isComplete);
    progressContent->SetActive(!isComplete);
    tickMark->SetActive(isComplete);
    completeContent->SetActive(isComplete);
    if (isComplete) return;
    char digits[8];
    std::snprintf(digits, sizeof digits, "%06X", data.DesignColor.rgba >> 8);
    progressText->SetText(Fill("<color=#{0}>{1}</color>", std::string(digits), data.CurrentProgress));
    progressMaxText->SetText("/" + std::to_string(data.MaxProgress));
    progresBarBackground->SetColour(data.DesignColor);
    stateMarkText->SetColour(data.DesignColor);
    UpdateProgressBar();
}

void TipNotificationProgressButton::UpdateProgressBar() {
    const float share = static_cast<float>(data.CurrentProgress) / static_cast<float>(std::max(1, data.MaxProgress));
    const float width = progressBarBackgroundRectTransform->GetRect()->Size().x;
    progressBarRectTransform->GetRect()->SetWidth(std::clamp(share, 0.f, 1.f) * width);
}

// --- The pig

void TipNotificationView::Bind(Binder& binder) {
    BIND(binder, maskRectTransform, maskImage, sleepingPigImage, alertPigImage, rewardBoxClosedContainer,
         rewardBoxOpenContainer, notificationUIContainer, notificationActionButtonContainer, rewardUIContainer,
         progressUIContainer, notificationProgressButtonContainer, notificationText, rewardText, rewardAmount,
         progressTitle, notificationActionButtonPrefab, notificationProgressButtonPrefab, showDuration, showDelay,
         hideDuration, &TipNotificationView::PigClicked, &TipNotificationView::AdStarted);
}

void TipNotificationView::OnCreate() { originPost = maskRectTransform->GetRect()->AnchoredPosition(); }

void TipNotificationView::OnEnable() {
    GetWorld().tweens.CancelAll(*maskRectTransform);
    maskRectTransform->GetRect()->SetSizeOffset({});
    maskRectTransform->SetActive(false);
    IsShown = IsBusy = false;
    SetPigState(Pig::Sleeping);
}

void TipNotificationView::SetPigState(Pig state) {
    // The offer has been withdrawn; its bubble would stay until the pig is tapped.
    if (PigState == Pig::Reward && state == Pig::Sleeping && IsOpen()) Hide();
    PigState = state;
    sleepingPigImage->SetActive(state == Pig::Sleeping);
    alertPigImage->SetActive(state == Pig::Alert || state == Pig::Progress);
    rewardBoxClosedContainer->SetActive(state == Pig::Reward && !IsShown);
    rewardBoxOpenContainer->SetActive(state == Pig::Reward && IsShown);
}

void TipNotificationView::PigClicked() {
    GetRect().GetScreen().Renew(GetObject());  // the next tap closes what this one opens
    if (IsShown) PigState == Pig::Reward ? IgnoreReward() : Hide();
    else if (PigState == Pig::Reward) ShowReward();
    SoundManager::PlayPigSound();
}

// --- Tips

void TipNotificationView::Show(const TipNotification& tip) {
    constexpr Vec2 kRaised{0, 10};
    const bool hasRows = tip.Actions.empty() && !tip.ProgressActions.empty();
    IsShown = IsBusy = true;
    notificationText->SetText(tip.NotificationMessage);
    AddButtons(tip.Actions);
    AddRows(hasRows ? tip.ProgressActions : std::vector<TipNotificationProgressAction>());
    maskRectTransform->GetRect()->SetAnchoredPosition(hasRows ? originPost + kRaised : originPost);
    if (hasRows) {
        progressTitle->SetText(Translate(tip.NotificationMessage));
        ShowProgress();
    } else {
        ShowUI(*notificationUIContainer);
    }
    Hide(tip.ShowDuration + showDuration + showDelay);
}

void TipNotificationView::AddButtons(const std::vector<TipNotificationAction>& actions) {
    Object& container = *notificationActionButtonContainer;
    DestroyChildObjects(container);
    container.SetActive(!actions.empty());
    for (const TipNotificationAction& action : actions) {
        Object& button = *GetRect().GetScreen().templates.Create(notificationActionButtonPrefab.name, container);
        button.Find<TipNotificationActionButton>()->UpdateUI(action.ActionTitle,
                                                             Both([this] { Hide(); }, action.NotificationAction));
    }
}

void TipNotificationView::AddRows(const std::vector<TipNotificationProgressAction>& rows) {
    Object& container = *notificationProgressButtonContainer;
    DestroyChildObjects(container);
    container.SetActive(!rows.empty());
    for (const TipNotificationProgressAction& row : rows) {
        Object& button = *GetRect().GetScreen().templates.Create(notificationProgressButtonPrefab.name, container);
        button.Find<TipNotificationProgressButton>()->UpdateUI(row, [this] { Hide(); });
    }
}

void TipNotificationView::ShowProgress() {
    SetPigState(Pig::Progress);
    ShowUI(*progressUIContainer);
}

// --- The offer of a video

void TipNotificationView::ShowReward() {
    const game::ZVUser* player = CurrentPlayer();
    if (!player) return;
    const DataController& data = *DataController::Instance();
    const int64_t income = player->dailyResetData ? player->dailyResetData->dailyInCome : 0;
    int64_t tax = 0;
    IsShown = true;
    SetPigState(Pig::Reward);
    rewardAmount->SetText(
        ToFormattedString(game::Formulas::InstantPigReward(data, data.CurrentUserDivisions(), income, tax)));
    rewardText->SetText(Translate("Earn some extra cash by completing this special task."));
    maskRectTransform->GetRect()->SetAnchoredPosition(originPost);
    ShowUI(*rewardUIContainer);
}

bool TipNotificationView::IgnoreAdRewards() {
    return Rules().UtcNow() < _ignoreAdRewardUntilDate || !WatchedVideos::MayEarn(AdsPurpose::InstantPigReward);
}
void TipNotificationView::IgnoreReward() { HoldRewardBack(5min); }
void TipNotificationView::AdStarted() { HoldRewardBack(1min); }

void TipNotificationView::HoldRewardBack(std::chrono::minutes time) {
    _ignoreAdRewardUntilDate = Rules().UtcNow() + time;
    Hide();
}

// --- The bubble

void TipNotificationView::ShowUI(Object& box) {
    for (const auto& bubble : {notificationUIContainer, rewardUIContainer, progressUIContainer})
        bubble->SetActive(bubble.Get() == &box);
    maskRectTransform->SetActive(true);
    maskRectTransform->GetRect()->interactable = true;
    maskRectTransform->GetRect()->Rebuild();
    SetMaskImageAlpha(PigState == Pig::Progress ? 1 : 255);  // rows are cards of their own
    GetWorld().tweens.CancelAll(*maskRectTransform);
    ResizeMask(box.GetRect()->Size(), showDuration, {.delay = showDelay});
}

void TipNotificationView::Hide(double delay) {
    if (delay <= 0) {
        // What was still to come would grow this bubble again, or cut the next one short.
        GetWorld().tweens.CancelAll(*maskRectTransform);
        maskRectTransform->GetRect()->interactable = false;
    }
    const auto gone = [this] {
        IsShown = IsBusy = false;
        maskRectTransform->SetActive(false);
    };
    ResizeMask({}, hideDuration, {.delay = delay, .ease = Ease::In, .done = gone});
}

void TipNotificationView::ResizeMask(Vec2 size, double seconds, TweenOptions options) {
    GetWorld().tweens.Animate(*maskRectTransform, kSize, Vec3(size.x, size.y, 0), seconds, std::move(options));
}

}  // namespace client
