#include "api/social/conglomerate_service.h"
#include "api/social/leader_board_service.h"
#include "api/social/other_social.h"
#include "client/app/samples.h"
#include "client/frame/feature_manager.h"
#include "client/frame/menu_panel.h"
#include "client/net/api_controller.h"
#include "client/net/sample_data.h"
#include "client/property/sample_building.h"
#include "model/others/shared_user.h"
#include "model/others/social.h"
#include "model/user/user.h"

namespace client {

using namespace game;

namespace {

constexpr std::pair<const char*, const char*> kSigns[] = {{"Night Owls Trust", "guild_owl"},
                                                          {"Cake & Partners", "guild_cake"},
                                                          {"", "guild_anchor"},
                                                          {"Harbour Foxes", "guild_fox"}};

Ref<ZVConglomerate> Conglomerate(int i, const SampleTexts& texts) {
    auto conglomerate = std::make_shared<ZVConglomerate>();
    conglomerate->conglomerateId = "c" + std::to_string(i);
    conglomerate->conglomerateName = *kSigns[i].first ? kSigns[i].first : texts.company;
    conglomerate->iconAssetDesignId = kSigns[i].second;
    conglomerate->ownerUserName = i % 2 ? "Zarina" : texts.person;
    conglomerate->memberCapacity = 20;
    return conglomerate;
}

std::string Answer(const std::string& url, const SampleTexts& texts) {
    const auto asks = [&](std::string_view path) { return url.find(path) != url.npos; };
    if (asks(api::searchConglomerate.path)) {
        SearchConglomerateResponse answer;
        for (int i = 0; i < 4; ++i) answer.conglomerates.Edit().push_back(Conglomerate(i, texts));
        return ToJson(answer);
    }
    if (asks(api::queryConglomerateLeaderBoard.path)) {
        QueryConglomerateLeaderBoardResponse answer;
        for (int i = 0; i < 4; ++i) {
            const auto& row = answer.topN.Edit().emplace_back(std::make_shared<ZVLeaderBoardConglomerateData>());
            row->conglomerateName = Conglomerate(i, texts)->conglomerateName;
            row->iconAssetDesignId = kSigns[i].second;
            row->memberCount = 18 - 5 * i;
            row->memberCapacity = 20;
            row->score = 98'400'000 / (i * i + 1);
        }
        return ToJson(answer);
    }
    if (asks(api::queryConglomerateDetail.path)) {
        QueryConglomerateDetailResponse answer;
        answer.conglomerate = Conglomerate(2, texts);
        return ToJson(answer);
    }
    if (!asks(FeatureManager::MemberListPath)) return "{}";
    QueryConglomerateMemberListResponse answer;
    answer.memberList = std::make_shared<ZVConglomerateMemberList>();
    for (int i = 0; i < 7; ++i) {
        const auto member = std::make_shared<ZVConglomerateMember>();
        member->userId = i == 0 ? kSampleUserId : "resident-" + std::to_string(i * 3);
        member->userName = i % 3 ? "Saule" : texts.person;
        member->score = 12'400'000 >> i;
        member->conglomerateMemberRole = i == 0  ? ConglomerateMemberRole::President
                                         : i < 5 ? ConglomerateMemberRole::Member
                                                 : ConglomerateMemberRole::PendingApproval;
        auto& people = i < 5 ? answer.memberList->members : answer.memberList->pendingApprovalMembers;
        people.Edit()[member->userId.str()] = member;
    }
    return ToJson(answer);
}

// The panels need the player as they open, so that comes first.
MenuPanel& Open(engine::Object& parent, const std::string& panel, const SampleTexts& texts, const char* ownId) {
    UseSampleData().CurrentUser()->conglomerateId = ownId;
    FeatureManager::MemberListPath = "/members";
    APIController::Instance()->transport = [texts](const web::Request& request, const auto& done) {
        const web::Answer web{.status = 200, .body = Answer(request.url, texts)};
        if (request.prepare) request.prepare(web);
        engine::App::Current().world.mainQueue.Post([done, web] { done(web); });
    };
    auto& opened = *parent.GetRect()->GetScreen().templates.Create(panel, parent)->Find<MenuPanel>();
    ShowWithoutScene(opened);
    return opened;
}

// After a tap on one of its buttons.
void AddAfter(Samples& samples, const std::string& name, const char* button, const char* ownId = "") {
    samples.Add(name, [=](engine::Object& parent, const SampleTexts& texts) {
        MenuPanel& panel = Open(parent, name.substr(0, name.find(' ')), texts, ownId);
        if (!*button) return;
        panel.Run(engine::After(
            0.3, [=, &panel] { panel.GetObject().FindByName(button)->Find<engine::Button>()->clicked.Raise(); }));
    });
}

}  // namespace

void AddConglomerateSamples(Samples& samples) {
    AddAfter(samples, "JoinConglomerateMenuPanel", "");
    AddAfter(samples, "JoinConglomerateMenuPanel joining", "joinButton");
    AddAfter(samples, "JoinConglomerateMenuPanel founding", "createButton");
    AddAfter(samples, "ConglomerateMenuPanel", "", "c2");
    AddAfter(samples, "ConglomerateMenuPanel nowhere", "");
    AddAfter(samples, "ConglomerateMenuPanel founding", "createPageButton");
}

}  // namespace client
