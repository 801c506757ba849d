// Messages, questions about gems and resources, rewards. Those that speak to the session are in account_alerts.cpp.
#include "client/frame/standard_alerts.h"

#include "client/frame/alert_elements.h"
#include "client/frame/audio/sound_manager.h"
#include "client/frame/component_extensions.h"
#include "client/frame/rules.h"
#include "design/cost_reward_string.h"
#include "design/default_config.h"
#include "design/sales.h"
#include "model/user.h"
#include "model/user_items.h"

using namespace engine;
using base::Translate;

namespace client {

namespace {

int64_t PlayersGems() { return Rules().CurrentUser() ? Rules().CurrentUser()->Gem() : 0; }

base::List<game::ZVUserItem> PlayersItems() {
    base::List<game::ZVUserItem> items = base::Empty;
    if (const game::ZVUser* user = Rules().CurrentUser())
        for (const auto& [id, item] : user->userItems) items.Edit().push_back(item);
    return items;
}

void AddBankOption(Alert& alert, const std::string& caption) {
    AddClosingOption(alert, caption, [] { GameSceneController::CurrentUIController().OpenMenuPanel("BankMenuPanel"); });
}

}  // namespace

// --- Messages

void AlertController::ShowOptionAlert(const std::function<void(ZVAlertPanel&)>& configAction) {
    Instance().ShowAlert("ZVAlertPanel", configAction);
}

void AlertController::ShowBasicAlert(const std::string& title, const std::string& content, Action dismissAction) {
    SoundManager::PlayErrorSound();
    ShowBasicAlert(title, content, "", {}, std::move(dismissAction));
}

void AlertController::ShowBasicAlert(const std::string& title, const std::string& content, const std::string& icon,
                                     std::optional<Colour> iconColor, Action dismissAction) {
    ShowOptionAlert([&](ZVAlertPanel& alert) {
        AddTexts(alert, title, content);
        alert.IconSprite = icon;
        alert.SetIconColor(iconColor.value_or(Colour()));
        AddDismissActionElement(alert, Translate("Ok"), dismissAction);
    });
}

void AlertController::ShowErrorAlert(const std::string& title, const std::string& content, Action dismissAction) {
    ShowBasicAlert(title, content, std::move(dismissAction));
    App::Current().services.analytics.Log("server_error", {{Analytics::kValue, content}});
}

void AlertController::ShowCollapsibleAlert(const std::string& title, const std::string& shortContent,
                                           const std::string& collapsibleLabel, const std::string& fullContent,
                                           Action dismissAction) {
    SoundManager::PlayErrorSound();
    ShowOptionAlert([&](ZVAlertPanel& alert) {
        AddTexts(alert, title, shortContent);
        AddCollapsibleTextElement(alert, fullContent, collapsibleLabel, "CollapsibleTextElement");
        AddDismissActionElement(alert, Translate("Ok"), dismissAction);
    });
}

void AlertController::ShowFullScreenIndicatorBlockAlert() {
    Instance().ShowAlert<FullScreenUpdateIndicatorAlert>("FullScreenUpdatingIndicator");
}

// --- Location

void AlertController::ShowGPSWaitAlert(const std::function<void(ZVAlertPanel&)>& initAction) {
    Instance().ShowAlert<ZVAlertPanel>("GPSAlertPanel", [&](ZVAlertPanel& alert) {
        AddTexts(alert, Translate("GPS Location"), Translate("Waiting for GPS to activate..."));
        alert.UserDismissible = false;
        alert.DefaultIconType = AlertIconType::None;
        if (initAction) initAction(alert);
    });
}

void AlertController::ShowGPSPrompt(Action dismissAction) {
    Instance().ShowAlert<ZVAlertPanel>("GPSAlertPanel", [&](ZVAlertPanel& alert) {
        AddTexts(alert, Translate("GPS Location"),
                 Translate("Velmora Dravik is a real world investment simulation game. GPS access is required to play. "
                           "Please allow Location Permissions when prompted."));
        alert.DefaultIconType = AlertIconType::None;
        AddDismissActionElement(alert, Translate("Ok"), dismissAction);
    });
}

// --- Gems, resources, VIP

void AlertController::ShowSpendGemAlert(const std::string& title, const std::string& content,
                                        const std::string& agreeString, int64_t gemRequirement, Action agreeSpendAction,
                                        Action dismissAction) {
    ShowOptionAlert([&](ZVAlertPanel& alert) {
        AddTexts(alert, title, content);
        AddCostRewardActionElement(alert, agreeString, {"gem", gemRequirement}, [=, &alert] {
            if (PlayersGems() < gemRequirement) ShowBuyGemsAlert(gemRequirement);
            else if (agreeSpendAction) agreeSpendAction();
            alert.DismissAlert();
        });
        AddDismissActionElement(alert, Translate("No"), dismissAction);
    });
}

void AlertController::ShowBuyGemsAlert(int64_t gemCost, const OptionalText& title, const OptionalText& message,
                                       Action dismissAction) {
    ShowOptionAlert([&](ZVAlertPanel& alert) {
        AddTexts(alert, title.value_or(Translate("Not enough gems")),
                 message.value_or(Translate("You don't have enough gems! Would you like to visit the bank?")));
        AddCostRewardElement(alert, Translate("You need:"), game::CostRewardItem("gem", gemCost - PlayersGems()));
        AddBankOption(alert, Translate("Go to Bank"));
        AddDismissActionElement(alert, Translate("No"), dismissAction);
    });
}

void AlertController::ShowNotEnoughResourcesAlert(const game::CostRewardObject& costObject,
                                                  const OptionalText& overrideMessage, Action dismissAction) {
    if (const int64_t gems = costObject.Gem(); gems > 0 && PlayersGems() < gems)
        return ShowBuyGemsAlert(gems, {}, {}, std::move(dismissAction));
    const auto missing = game::Subtract(base::Clone(costObject), PlayersItems());
    ShowOptionAlert([&](ZVAlertPanel& alert) {
        AddTexts(alert, Translate("Not Enough Resources"),
                 overrideMessage.value_or(Translate("You don't have enough resources to do this!")));
        AddCostRewardElement(alert, Translate("You need:"), *missing);
        AddDismissActionElement(alert, Translate("Ok"), dismissAction);
    });
}

void AlertController::ShowOnlyVIPPurchaseAlert(const OptionalText& title, const OptionalText& message,
                                               Action dismissAction) {
    ShowOptionAlert([&](ZVAlertPanel& alert) {
        AddTexts(alert, title.value_or(Translate("VIP Only")),
                 message.value_or(
                     Translate("This item is for VIP only. Would you like to join VIP Membership to get benefits?")));
        AddBankOption(alert, Translate("Join VIP"));
        AddDismissActionElement(alert, Translate("No"), dismissAction);
    });
}

// --- Rewards

void AlertController::ShowRewardAlert(const game::CostRewardObject& costObject, const OptionalText& titleMessage) {
    SoundManager::PlayClaimSound();
    Instance().ShowAlert<RewardAlertPanel>("ZVRewardAlertPanel", [&](RewardAlertPanel& alert) {
        alert.Init(titleMessage.value_or(Translate("Rewards!")), costObject);
    });
}

void AlertController::ShowOnlineStoreRewardsAlert(const std::string& bundleId) {
    const auto bundle = bundleId.empty() ? nullptr : Rules().Config().FindSaleBundleByBundleID(bundleId);
    if (const auto rewards =
            bundle ? game::CostRewardStringHelper::ExtractFromString(Rules(), bundle->rewardString) : nullptr)
        ShowRewardAlert(*rewards);
}

// --- Questions

void AlertController::ShowDroneRefillAlert() {
    ShowOptionAlert([](ZVAlertPanel& alert) {
        AddTexts(alert, Translate("Zadoravor A Va"),
                 Translate("Oh no, looks like your drone is out of juice! Rapid Refill battery by watching an Ad?"));
        AddAdActionElement(alert, "ChargeDrone", [&alert] { alert.DismissAlert(); });
        AddDismissActionElement(alert, Translate("No"));
    });
}

void AlertController::ShowResearchAlert(const std::string& title, const std::string& description) {
    ShowOptionAlert([&](ZVAlertPanel& alert) {
        AddTexts(alert, title, description);
        AddClosingOption(alert, Translate("View Research"), [] {
            GameSceneController::CurrentUIController().OpenMenuPanel("ProfileMenuPanel", [](Object* panel) {
                constexpr int kResearchTab = 2;
                if (auto* tabbed = panel ? panel->Find<OpensOnTab>() : nullptr) tabbed->initTabIndex = kResearchTab;
            });
        });
        AddDismissActionElement(alert, Translate("Cancel"));
    });
}

void AlertController::ShowQuitAlert() {
    ShowOptionAlert([](ZVAlertPanel& alert) {
        AddTexts(alert, Translate("Exit"), Translate("Are you sure you want to quit the game?"));
        AddClosingOption(alert, Translate("Yes"), GracefulQuit);
        AddDismissActionElement(alert, Translate("No"));
    });
}

}  // namespace client
