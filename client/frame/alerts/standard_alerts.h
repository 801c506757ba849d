#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <utility>
#include <vector>

#include "client/frame/alerts/alert.h"
#include "client/frame/alerts/game_alerts.h"

namespace game {
struct CostRewardObject;
struct ZVDivision;
struct ZVItemDesign;
struct ZVTenantDesign;
struct ZVUser;
}  // namespace game

namespace client {

// Of a panel with tabs that alerts lead to, such as the profile. It is set before the panel's first frame.
struct OpensOnTab {
    int initTabIndex = 0;
};

// Shows alerts, over everything else and across scenes, and keeps those it has shown for the next time.
class AlertController {
public:
    using Action = std::function<void()>;
    using OptionalText = std::optional<std::string>;

    // Templates of the elements, and of the buttons; alert_elements.h adds them.
    static constexpr const char *TitleElement = "TitleAlertElement", *DescriptionElement = "DescriptionAlertElement",
                                *CollapsibleTextElement = "CollapsibleTextAlertElement",
                                *AttributeElement = "AttributeAlertElement",
                                *CostRewardElement = "CostRewardAlertElement",
                                *CostRewardCenterElement = "CostRewardCenterAlertElement",
                                *CopyLinkElement = "CopyLinkAlertElement";
    static constexpr const char *DismissActionElement = "DismissAlertActionElement",
                                *OptionActionElement = "OptionAlertActionElement",
                                *CostRewardActionElement = "CostRewardAlertActionElement",
                                *AdActionElement = "AdAlertActionElement",
                                *RenovateActionElement = "RenovateAlertActionElement",
                                *RedeemAlertActionElement = "RedeemAlertActionElement",
                                *ButtonImageAlertActionElement = "ButtonImageAlertActionElement";

    static AlertController& Instance();

    // Lets `configAction` fill a free alert of that template, then shows it on top.
    template <class T>
    void ShowAlert(const std::string& templateName, const std::function<void(T&)>& configAction = {}) {
        const auto isRight = [](const Alert& alert) { return dynamic_cast<const T*>(&alert) != nullptr; };
        Show(templateName, isRight, [&](Alert& alert) {
            if (configAction) configAction(static_cast<T&>(alert));
        });
    }
    bool IsAlertShown() const;
    bool IsFocusedAlertUserDismissible() const;  // also true without an alert
    static Alert* GetFocusedAlert();             // the top one
    void HideAllAlerts();
    void DismissAllAlerts();
    void DismissFocusedAlert();

    // Messages. Texts that callers pass in are shown as they are.
    static void ShowBasicAlert(const std::string& title, const std::string& content, Action dismissAction = {});
    static void ShowBasicAlert(const std::string& title, const std::string& content, const std::string& icon,
                               std::optional<engine::Colour> iconColor, Action dismissAction = {});
    static void ShowErrorAlert(const std::string& title, const std::string& content, Action dismissAction = {});
    static void ShowCollapsibleAlert(const std::string& title, const std::string& shortContent,
                                     const std::string& collapsibleLabel, const std::string& fullContent,
                                     Action dismissAction = {});
    // "ZVAlertPanel" with whatever `configAction` adds.
    static void ShowOptionAlert(const std::function<void(ZVAlertPanel&)>& configAction);

    // Location. The player cannot dismiss the first one: keep what `initAction` gets, and hide it.
    static void ShowGPSWaitAlert(const std::function<void(ZVAlertPanel&)>& initAction = {});
    static void ShowGPSPrompt(Action dismissAction = {});

    // Gems, resources, VIP. The dismiss action also runs after an agreement.
    static void ShowSpendGemAlert(const std::string& title, const std::string& content, const std::string& agreeString,
                                  int64_t gemRequirement, Action agreeSpendAction, Action dismissAction = {});
    static void ShowBuyGemsAlert(int64_t gemCost, const OptionalText& title = {}, const OptionalText& message = {},
                                 Action dismissAction = {});
    static void ShowNotEnoughResourcesAlert(const game::CostRewardObject& costObject,
                                            const OptionalText& overrideMessage = {}, Action dismissAction = {});
    static void ShowOnlyVIPPurchaseAlert(const OptionalText& title = {}, const OptionalText& message = {},
                                         Action dismissAction = {});

    // What the rules forbid, asked before the server is. True: the player has been told, do not go on.
    static bool ShowNotEnoughSpaceAlert(const game::ZVItemDesign& design, int32_t count);
    static bool ShowNotEnoughSpaceAlert(const base::Ref<const game::CostRewardObject>& reward,
                                        const std::string& message);
    static bool ShowNoPlaceForSpiritAlert(std::string_view spiritDesignId);
    static bool ShowKnownBlueprintAlert(const game::ZVItemDesign& design);

    // Rewards. These hide by themselves; with a `note` to read they stay longer.
    static void ShowRewardAlert(const game::CostRewardObject& costObject, const OptionalText& titleMessage = {});
    static void ShowRewardAlertWithNote(const game::CostRewardObject& costObject, const std::string& note);
    static void ShowTetantRewardAlert(const game::ZVTenantDesign& tenantDesign, const game::ZVDivision& division,
                                      const game::CostRewardObject& costObject, const std::string& titleMessage);
    static void ShowOnlineStoreRewardsAlert(const std::string& bundleId);

    // The player's account. True: something is missing, the player has been told, do not go on.
    static bool ShowRegisterAlert();
    static void ShowVerifyEmailLinkAlert();
    static void ShowLogoutAlert();

    // Other players.
    static void ShowReportUserAlert(const std::string& username, const std::string& userId);
    static void ShowReportUserAlert(const game::ZVUser& user);
    static void ShowReportAbuseAlert(const std::string& username, const std::string& userId);

    static void ShowDroneRefillAlert();
    static void ShowResearchAlert(const std::string& title, const std::string& description);
    static void ShowQuitAlert();
    static void ShowFullScreenIndicatorBlockAlert();  // while a purchase runs; ends with HideAllAlerts

private:
    using IsRight = std::function<bool(const Alert&)>;

    AlertController() = default;
    static engine::Object& SetupAlertCanvas();  // the first time; it then stays
    static void EnableScreenBlocker();
    static void DisableScreenBlocker();
    void Show(const std::string& templateName, const IsRight& isRight, const std::function<void(Alert&)>& configure);
    Alert* GetAlert(const std::string& templateName, const IsRight& isRight);
    std::vector<Alert*> ShownAlerts() const;

    // By template, in the order in which they were made. They stay for the next time.
    std::vector<std::pair<std::string, std::vector<engine::Handle<Alert>>>> alerts_;
};

}  // namespace client
