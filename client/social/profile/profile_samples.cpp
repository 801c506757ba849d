#include "client/app/samples.h"
#include "client/cells/items/sample_items.h"
#include "client/net/sample_data.h"
#include "client/property/sample_building.h"
#include "client/social/profile/journal.h"
#include "client/social/profile/profile_menu_panel.h"
#include "client/social/profile/public_profile_menu_panel.h"
#include "model/user/user.h"
#include "model/user/user_audits.h"
#include "model/user/user_items.h"

namespace client {

namespace {

game::Ref<game::ZVUser> Stranger(const SampleTexts& texts) {
    auto user = Clone(*UseSampleData().CurrentUser());
    user->userId = "player-2";
    user->userName = texts.person;
    user->followingCount = 12;
    user->followerCount = 1204;
    user->userDivisionScore = 351'000;
    return user;
}

game::Ref<game::ZVUserAudit> Entry(game::AuditType type, const std::string& json, std::chrono::minutes ago) {
    auto entry = std::make_shared<game::ZVUserAudit>();
    entry->auditType = type;
    entry->objectJson = json;
    entry->recordDate = DataController::Instance()->UtcNow() - ago;
    return entry;
}

}  // namespace

void AddProfileSamples(Samples& samples) {
    samples.Add("PublicProfileMenuPanel", [](PublicProfileMenuPanel& panel, const SampleTexts& texts) {
        panel.UpdateModel(Stranger(texts));
        panel.ShowFigure();
        ShowWithoutScene(panel);
    });
    samples.Add("UserProfilePanel", [](engine::Object& parent, const SampleTexts& texts) {
        UseSampleData(texts.person);
        UseSampleItems();
        parent.GetRect()->GetScreen().templates.Create("UserProfilePanel", parent);
    });
    samples.Add("ProfileJournalTab", [](ProfileJournalTab& tab, const SampleTexts& texts) {
        using namespace std::chrono_literals;
        UseSampleData();
        game::ZVUserInBoxMessage message;
        message.content = texts.message + ' ' + texts.message + ' ' + texts.message;
        tab.GetObject().FindInTree<JournalScrollPanelController>(true).at(0)->UpdateJournal(
            {Entry(game::AuditType::BuyDivision, R"({"finalPrice":54321})", 5min),
             Entry(game::AuditType::InBoxMessage, base::ToJson(message), 125min),
             Entry(game::AuditType::ExpiredTask, "{}", 4320min)});
    });
    samples.Add("ProfileMenuPanel", [](engine::Object& parent, const SampleTexts& texts) {
        const SampleBuilding house("mmm", texts);
        game::ZVUser& player = *house.data.CurrentUser();
        player.userName = texts.person;
        player.city = texts.street;
        engine::Object& panel = *parent.GetRect()->GetScreen().templates.Create("ProfileMenuPanel", parent);
        engine::Animator::Of(panel).SetOn("PanelOpen");
    });
}

}  // namespace client
