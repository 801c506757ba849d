#include "client/app/script/sight.h"
#include "client/frame/alerts/standard_alerts.h"
#include "client/map/drops/droppings.h"
#include "client/story/dialogue/tutorial_panel_controller.h"
#include "client/story/missions/mission_manager.h"
#include "client/story/missions/story_string_helper.h"
#include "client/testing/map_stage.h"
#include "design/names/place_helper.h"
#include "model/user/user.h"
#include "model/user/user_audits.h"

using namespace client;
using namespace engine;
using namespace game;
using namespace std::chrono_literals;

namespace {

struct TalkStage : MapStage {
    DroppingItemComponent* giver = nullptr;
    std::string event;  // the answer's, as JSON

    TalkStage() {
        const auto tell = [this](const auto&, auto& answer) {
            if (!event.empty()) answer.missionEventDesign = FromJson<ZVMissionEventDesign>(event);
        };
        server.On(api::queryNpcMissionDetail, tell);
        server.On(api::acceptMissionTask, tell);
        server.On(api::makeMissionDecision, tell);

        const LatLng place = FromStart({-20, 0, -40});
        const auto drop = std::make_shared<ZVDropping>();
        drop->droppingId = "giver";
        drop->droppingType = DroppingType::MissionRelated;
        drop->additionalObjectJson = R"({"npcDesignId":"kitty","missionDesignId":"m","isPublisher":true})";
        drop->location = std::make_shared<ZVLocation>(place.latitude, place.longitude);
        drop->regionCellId = PlaceHelper::ToRegionId(*drop->location);
        drop->expiredDate = data.UtcNow() + 1h;
        giver = Droppings::instance->GenerateDroppingItemOnMap(drop, false);
        Wait(1);
    }

    bool IsTalking() const { return TutorialPanelController::instance->IsShowing(); }
    // Until the choices are there, or the talk has ended.
    void Talk(const std::string& answer) {
        event = answer;
        MissionManager::instance->TalkToNpcFromDropping(*giver);
        Wait(6);
    }
    void Answer(const std::string& title) {
        const Sighting button = LookFor(screen, '"' + title + '"');
        if (button.object) Tap(button.point);
        Wait(3);
    }
    std::string Choices() {
        std::string titles;
        for (const Button* button : TutorialPanelController::instance->dialogueButtonArea->FindInTree<Button>())
            titles += button->Text() + '/';
        return titles;
    }
};

}  // namespace

TEST_CASE_FIXTURE(ClientStage, "the player is put into what others say") {
    UseSampleData();
    ZVUser& player = *DataController::Instance()->CurrentUser();
    player.userName = "A<b>n";
    player.genderType = GenderType::Female;
    const auto lines = StoryStringHelper::AnaylyseString("[username]||[title], [gender]");
    REQUIRE(lines.size() == 3);
    CHECK(TextBlock::Escape("A<b>n") == lines[0]);
    CHECK(lines[1].empty());
    CHECK(lines[2] == "Madam, Lady");
}

TEST_CASE_FIXTURE(TalkStage, "what one can answer") {
    Talk(R"({"missionEventType":4,"description":"Would you?"})");
    CHECK(Choices() == "Accept/Reject/");
    const Area choices = TutorialPanelController::instance->dialogueButtonArea->GetRect()->ScreenArea();
    CHECK(choices.y > screen.Size().y / 2);  // below the speaker's face
    event = R"({"missionEventType":5,"description":"Have you?"})";
    Answer("Accept");
    CHECK(Choices() == "Bye/");  // there is no finished task
    Answer("Bye");
    CHECK_FALSE(IsTalking());

    Talk(R"({"missionEventType":2,"description":"Pay?","choiceToMissionEventDesignMaps":[
        {"index":1,"choiceTitle":"Dear","costString":"cash=999999999999","toMissionEventDesignId":"a"}]})");
    Answer("Dear");
    CHECK(Choices() == "Dear/");
    CHECK(server.Count(api::makeMissionDecision) == 0);
}

TEST_CASE_FIXTURE(TalkStage, "what has been accepted cannot be rejected before the server has answered") {
    server.replies.erase(std::string(api::acceptMissionTask.path));
    Talk(R"({"missionEventType":4,"description":"Would you?"})");
    Answer("Accept");
    TutorialPanelController::instance->OnClick({});
    CHECK(Choices() == "");
}

TEST_CASE_FIXTURE(TalkStage, "a talk ends with a refusal, and an answer that comes late does not open it again") {
    server.Refuse(api::queryNpcMissionDetail, "There is nobody.");
    Talk("");
    CHECK_FALSE(IsTalking());
    server.On(api::queryNpcMissionDetail, [](const auto&, auto& answer) { answer.triedDailyMissionDesignId = "m"; });
    MissionManager::instance->TalkToNpcFromDropping(*giver);
    CHECK(IsTalking());
    TutorialPanelController::instance->DialogueEnd();
    Wait(3);
    CHECK_FALSE(IsTalking());
    CHECK(data.CurrentUser()->dailyResetData->finishedDailyMissionDesignIds.size() == 1);
}

TEST_CASE_FIXTURE(TalkStage, "the reward of the giver's own mission can be shown") {
    const auto task = std::make_shared<ZVUserTask>();
    task->linkedMissionDesignId = "m";
    task->rewardString = "cash=512";
    data.CurrentUser()->userTasks.Edit().push_back(task);
    Talk(R"({"missionEventType":4,"description":"Would you?"})");
    MissionManager::instance->ShowRewardsAlert();
    Wait(1);
    CHECK(LookFor(screen, "\"512\"").object);
}

TEST_CASE_FIXTURE(TalkStage, "who has nothing to say ends the talk, and only an empty answer is an error") {
    const auto hasFailed = [] { return AlertController::Instance().IsAlertShown(); };
    server.On(api::queryNpcMissionDetail,
              [](const auto&, auto& answer) { answer.status = std::make_shared<Status>(); });
    Talk("");
    CHECK_FALSE((IsTalking() || hasFailed()));
    server.Accept(api::queryNpcMissionDetail);
    Talk("");
    CHECK_FALSE(IsTalking());
    CHECK(hasFailed());
}
