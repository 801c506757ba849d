// Characters in the streets and the missions that they tell. A mission is a graph of events. The player stands at one
// of them, and each answer leads to the next.
#include "design/tables/missions.h"

#include <numbers>

#include "api/tasks/mission_service.h"
#include "atlas/chance.h"
#include "base/compare.h"
#include "base/folders.h"
#include "design/costs/cost_reward_string.h"
#include "model/map/droppings.h"
#include "model/user/user_audits.h"
#include "model/user/user_tasks.h"
#include "server/subjects.h"

namespace server {
namespace {

using namespace std::chrono;

constexpr double kGiverAway = 150, kVisitAway = 210;  // metres from the player, at most
constexpr days kStay{1}, kPatience{7};                // how long they stand there, and wait for an answer

const Dict<ZVMissionDesign>& Missions() {
    // Read at the first call and kept until the process ends, so the reference handed out stays
    // valid, and a change to the content needs a restart to show.
    static const auto table = ReadMissions((base::ContentFolder() / "missions.json").string());
    return table->missionDesigns;
}

bool IsOver(const Player& player, const Text& missionId) {
    // The storyline list holds what is finished for good; the user's own check covers the other
    // reasons why a mission cannot start now.
    return Contains(player.saved->storyline->finishedStorylineMissionDesignIds, missionId) ||
           !player.user.CanMissionBeStart(missionId);
}

Ref<ZVUserTask> OpenTask(const Player& player, const Text& missionId) {
    return FindFirst(player.user.userTasks, [&](const ZVUserTask& task) {
        // A finished task whose reward is still waiting counts as open, or Collect could not find
        // it. Once the reward is collected, the result is null.
        return task.linkedMissionDesignId == missionId && task.progressStatus != ProgressStatus::RewardCollected;
    });
}

// ---- Where they stand

Ref<ZVLocation> SpotAround(const ZVLocation& middle, double farthest, const std::string& id) {
    constexpr double kMetresPerDegree = 111'195;
    // Angle and distance are derived from the id, not drawn afresh, so a character put out again
    // around the same middle stands on the same spot.
    const double angle = atlas::Chance(atlas::SeedOf(id)) * 2 * std::numbers::pi;
    // The share of the farthest distance runs from 0.4 to 0.7 as the chance runs from 0 to 1: a
    // giver with 150 metres stands 60 to 105 metres away, neither on top of the player nor at the
    // limit. The division turns metres into degrees of latitude.
    const double away = farthest * (0.4 + 0.3 * atlas::Chance(atlas::SeedOf(id) + 1)) / kMetresPerDegree;
    // A degree of longitude shrinks with the cosine of the latitude: at 60 degrees it is half as
    // long, so the offset is doubled. The floor of 0.01 keeps the division finite at the poles.
    const double width = std::max(std::cos(middle.lat * std::numbers::pi / 180), 0.01);
    return std::make_shared<ZVLocation>(middle.lat + away * std::cos(angle),
                                        middle.lng + away * std::sin(angle) / width);
}

// Built from the mission's id alone, so GiverInTask can name the giver without looking for its
// dropping.
Text GiverOf(const Text& missionId) { return missionId.str() + "-giver"; }

// Needs a saved location, which it dereferences; MeetCharacters returns early when there is none.
Ref<ZVDropping> PutCharacter(Player& player, const Text& id, double farthest, const DroppingMissionInfo& info) {
    const auto drop =
        NewDrop(id, SpotAround(*player.saved->location, farthest, id.str()), player.UtcNow(), player.UtcNow() + kStay);
    drop->droppingScopeType = DroppingScopeType::ToIndividual;
    drop->droppingType = DroppingType::MissionRelated;
    // What the character knows of its mission travels in the drop as JSON. Talk and TakeTask read
    // it back from there.
    drop->additionalObjectJson = ToJson(info);
    player.saved->privateDrops.Edit().push_back(drop);
    return drop;
}

void PutGiver(Player& player, const ZVMissionDesign& mission) {
    DroppingMissionInfo info;
    info.npcDesignId = mission.npcDesignId;
    info.missionDesignId = mission.missionDesignId;
    info.popupSayings = mission.popupSayings;
    info.missionRequirementString = mission.requirementString;
    // Ask goes by this flag to tell the giver from a character that a task sends the player to.
    info.isPublisher = true;
    PutCharacter(player, GiverOf(mission.missionDesignId), kGiverAway, info);
}

Text VisitedId(const Text& missionId, const ZVVisitNpcObjectiveDesign& visit) {
    // Mission "twoletters" and character "ottilie" give "twoletters-ottilie". Two visits to one
    // character within a mission would share an id and a spot, so content should name each
    // character once per mission.
    return missionId.str() + '-' + visit.npcDesignId.str();
}

const List<ZVVisitNpcObjectiveDesign>& VisitsOf(const ZVMissionDesign& mission, const Text& taskId) {
    static const List<ZVVisitNpcObjectiveDesign> none = Empty;
    // TaskOf gives a task the id of its pool, and by that id the event is found again here. The
    // empty static list allows a reference to be returned when no event matches.
    const auto event = FindFirst(mission.missionEventDesigns, [&](const ZVMissionEventDesign& one) {
        return one.taskPoolDesign && one.taskPoolDesign->taskPoolDesignId == taskId;
    });
    return event ? event->taskPoolDesign->visitNpcObjectiveDesigns : none;
}

std::vector<Ref<ZVDropping>> PutVisited(Player& player, const ZVMissionDesign& mission, const ZVUserTask& task) {
    std::vector<Ref<ZVDropping>> put;
    // Used both when a task is taken and when characters are put out again for an open task. Those
    // already visited are put there as well, since the progress is not looked at.
    for (const auto& visit : VisitsOf(mission, task.taskDesignId)) {
        DroppingMissionInfo info;
        info.npcDesignId = visit->npcDesignId;
        info.missionDesignId = mission.missionDesignId;
        info.popupSayings = visit->popupSayings;
        info.visitedSaying = visit->visitedSaying;
        info.linkedMissionEventDesign = visit->linkedMissionEventDesignId;
        info.alwaysShow = visit->alwaysShow;
        put.push_back(PutCharacter(player, VisitedId(mission.missionDesignId, *visit), kVisitAway, info));
    }
    return put;
}

// ---- Tasks

Ref<ZVTaskDesign> TaskOf(const ZVMissionDesign& mission, const ZVTaskPoolDesign& pool, const Date& expiry) {
    // Serves both to show a task that is offered and to begin it, so what the player accepts is
    // what was shown.
    auto task = std::make_shared<ZVTaskDesign>();
    task->taskDesignId = task->taskPoolDesignId = pool.taskPoolDesignId;
    task->taskDesignType = TaskDesignType::MissionTask;
    task->linkedMissionDesignId = mission.missionDesignId;
    task->taskDesignName = pool.taskDesignName;
    task->taskDescription = pool.taskDescription;
    task->objectObjectives = pool.objectObjectives;
    task->visitPlayableLocationObjectives = pool.visitPlayableLocationObjectives;
    task->rewardString = pool.rewardString;
    task->expiredDate = expiry;
    return task;
}

Ref<ZVVisitNpcObjective> GiverInTask(const ZVMissionDesign& mission) {
    auto giver = std::make_shared<ZVVisitNpcObjective>();
    giver->droppingId = GiverOf(mission.missionDesignId);
    giver->npcDesignId = mission.npcDesignId;
    return giver;
}

void TakeTask(Player& player, const ZVMissionDesign& mission, const ZVMissionEventDesign& event, const Date& expiry) {
    const ZVTaskPoolDesign& pool = *Required(event.taskPoolDesign, "the event has no task");
    const auto task = BeginTask(player, *TaskOf(mission, pool, expiry));
    task->linkedMissionDesignId = mission.missionDesignId;
    task->publisherNpc = task->collectRewardNpc = GiverInTask(mission);
    // Each character put out gets a progress entry with the same droppingId. Visit later finds the
    // entry by that id, so the two must not drift apart.
    for (const auto& drop : PutVisited(player, mission, *task)) {
        const auto& visit = task->visitNpcProgresses.Edit().emplace_back(std::make_shared<ZVVisitNpcProgress>());
        visit->droppingId = drop->droppingId;
        visit->npcDesignId = drop->GetAdditionalObject<DroppingMissionInfo>()->npcDesignId;
        visit->location = drop->location;
        player.changes->newPrivateDroppings.Edit().push_back(drop);
    }
    // This part of the pay comes on taking the task; the pool's rewardString waits for Collect.
    player.Give(pool.preRewardString);
    // Told last, so that the visits are already in the task.
    TellOfTask(player, task);
}

void Collect(Player& player, const Ref<ZVUserTask>& task) {
    // A null task, as OpenTask gives when nothing is open, is refused in the same way as an
    // unfinished one.
    Require(task && task->progressStatus == ProgressStatus::Finished, "This task is not finished yet.");
    // From here on OpenTask no longer finds the task, so a second attempt to collect is refused
    // and the reward is given once.
    task->progressStatus = ProgressStatus::RewardCollected;
    task->rewardCollectedDate = Date(player.UtcNow());
    player.Give(task->rewardString);
    TellOfTask(player, task);
}

// ---- A talk with a character

class Talk {
public:
    // Shared start of Ask, Accept and Decide: finds the character, its mission and the player's
    // place in it, or refuses. The references to player and answer are kept, so both must outlive
    // the talk.
    Talk(Player& player, const NpcMissionDetailRequestBase& request, NpcMissionDetailResponseBase& answer)
        : player_(player), answer_(answer) {
        const auto drop = FindFirst(player.saved->privateDrops, [&](const ZVDropping& one) {
            return one.droppingId == request.droppingId && one.droppingType == DroppingType::MissionRelated;
        });
        // Knowing the id is not enough: the request must name the cell where the character stands,
        // and the player must be near that cell.
        Require(drop && drop->regionCellId == request.regionId && player.IsNear(request.regionId),
                "There is nobody to talk to.");
        droppingId_ = drop->droppingId;
        who = drop->GetAdditionalObject<DroppingMissionInfo>();
        // The saved drop holds only the mission's id, so the design is looked up anew, and an id
        // that the table does not know is refused.
        const auto* found = Missions().Find(who->missionDesignId);
        mission = Required(found ? *found : nullptr, "There is nobody to talk to.");
        Require(player.user.IsMeetRequirement(player, mission->requirementString), "This is not for you yet.");
        // Needs the mission set above, and comes after the refusals so that a refused talk begins
        // no status and starts no expiry.
        FindStatus();
    }

    Ref<DroppingMissionInfo> who;
    Ref<ZVMissionDesign> mission;
    Ref<ZVUserMissionStatus> status;

    // Null while the status names no event, as when it has just begun. Ask then starts at the
    // first event, while Accept and Decide refuse.
    Ref<ZVMissionEventDesign> Current() const { return FindEvent(*mission, status->currentEventDesignId); }

    // Those that lead nowhere are only heard: the talk begins again where it was.
    void GoTo(const Text& eventId) {
        // Random and conditional events are followed before anything is stored, so the player
        // stands at an event that can be shown. The draw is thereby made once: asking again
        // repeats its outcome and does not draw anew.
        const auto event = Resolve(eventId);
        if (event->missionEventType != MissionEventType::Introduction)
            status->currentEventDesignId = event->missionEventDesignId;
        Say(event);
    }

    void Say(const Ref<ZVMissionEventDesign>& event) {
        answer_.missionEventDesign = event;
        if (event->missionEventType == MissionEventType::Task)
            answer_.taskDesign = TaskOf(*mission, *event->taskPoolDesign, status->missionExpiredDate);
        // An Ending can be said many times, by Ask or by Decide, so End has to bear being called
        // again.
        if (event->missionEventType == MissionEventType::Ending) End();
    }

    void Visit() {
        const auto task = Required(OpenTask(player_, mission->missionDesignId), "There is nobody to talk to.");
        const auto visit = Required(
            FindFirst(task->visitNpcProgresses, [&](const auto& one) { return one.droppingId == droppingId_; }),
            "There is nobody to talk to.");
        // Marking a second visit changes nothing, so the player may listen again while the task is
        // open.
        visit->isVisited = true;
        // The visit may be the last thing missing. Only a task in Processing moves on, so a later
        // visit cannot set back one that is further.
        if (task->progressStatus == ProgressStatus::Processing && IsMissionTaskDone(*task))
            task->progressStatus = ProgressStatus::Finished;
        TellOfTask(player_, task);
        // Say and not GoTo: the player's place in the mission stays with the giver, who still has
        // to hand out the reward.
        Say(Required(FindEvent(*mission, who->linkedMissionEventDesign), "a visited character says nothing"));
    }

private:
    void FindStatus() {
        auto& begun = player_.saved->missions;
        status = FindFirst(begun, [&](const auto& one) { return one.missionDesignId == mission->missionDesignId; });
        if (status) return;
        status = begun.Edit().emplace_back(std::make_shared<ZVUserMissionStatus>());
        status->missionDesignId = mission->missionDesignId;
        const bool isDaily = mission->repeatableType == RepeatableType::DailyOnce;
        // A daily mission runs to the next midnight in UTC, so one begun at 23:50 lasts ten
        // minutes. Any other gets its full seven days from now.
        status->missionExpiredDate =
            Date(isDaily ? UtcTime(floor<days>(player_.UtcNow()) + days(1)) : player_.UtcNow() + kPatience);
    }

    Ref<ZVMissionEventDesign> Resolve(Text eventId) {
        constexpr int kMostSteps = 20;  // content that goes in circles
        // Looks up at most 20 events: one that lies behind 19 random or conditional events is
        // still reached, one behind 20 is refused.
        for (int step = 0; step < kMostSteps; ++step) {
            const auto event = Required(FindEvent(*mission, eventId), "the mission has no event " + eventId.str());
            if (event->missionEventType == MissionEventType::RandomChoice) eventId = Draw(*event);
            else if (event->missionEventType == MissionEventType::ConditionalSwitch) eventId = FirstThatHolds(*event);
            else return event;
        }
        throw Refusal("the mission goes in circles");
    }

    Text Draw(const ZVMissionEventDesign& event) {
        const bool isWeighted = event.randomType == EventRandomType::WeightedRandom;
        const auto weightOf = [&](const Text& id) {
            const auto child = FindEvent(*mission, id);
            // Without weighting each child counts 1, whatever weight it carries. An id without an
            // event also counts 1; if it is drawn, the next lookup in Resolve refuses it.
            return isWeighted && child ? child->randomSelectedWeight : 1;
        };
        const auto* drawn =
            ListExtensions::RandomElementByWeight(event.childrenMissionEventDesignIds.Get(), weightOf, player_.random);
        Require(drawn, "there is nothing to draw");
        return *drawn;
    }

    Text FirstThatHolds(const ZVMissionEventDesign& event) const {
        // The order in the content decides: the first case that holds wins, so a case that holds
        // for everybody belongs at the end. If none holds, the talk fails.
        return Required(FindFirst(event.choiceToMissionEventDesignMaps,
                                  [&](const auto& choice) {
                                      return player_.user.IsMeetRequirement(player_, choice.conditionalString);
                                  }),
                        "no case holds")
            ->toMissionEventDesignId;
    }

    void End() {
        const Text& id = mission->missionDesignId;
        answer_.triedDailyMissionDesignId = id;
        // The answer names the mission each time, but the lists below are touched only while it is
        // not over yet.
        if (IsOver(player_, id)) return;
        player_.user.dailyResetData->finishedDailyMissionDesignIds.Edit().push_back(id);
        // Only a mission for once per account goes into the storyline list, which IsOver treats as
        // final. The others are entered in the daily data alone.
        if (mission->repeatableType != RepeatableType::AccountOnce) return;
        player_.saved->storyline->finishedStorylineMissionDesignIds.Edit().push_back(id);
        player_.changes->newlyFinishedStorylineMissionDesignIds.Edit().push_back(id);
    }

    Player& player_;
    NpcMissionDetailResponseBase& answer_;
    Text droppingId_;
};

void Ask(Player& player, const QueryNpcMissionDetailRequest& request, QueryNpcMissionDetailResponse& answer) {
    Talk talk(player, request, answer);
    // A visited character has no part in the giver's dialogue, so its talk ends here.
    if (!talk.who->isPublisher) return talk.Visit();
    // Repeats the current event without moving on; only the first talk enters the graph.
    if (const auto current = talk.Current()) talk.Say(current);
    else talk.GoTo(talk.mission->firstMissionEventDesignId);
}

void Accept(Player& player, const AcceptMissionTaskRequest& request, AcceptMissionTaskResponse& answer) {
    Talk talk(player, request, answer);
    const auto event = Required(talk.Current(), "Nobody has offered you this.");
    // Accepting twice is answered with the event reached by the first time, and brings neither a
    // second task nor a second advance reward.
    if (OpenTask(player, talk.mission->missionDesignId)) return talk.Say(event);
    // The id must be that of the event where the player stands, so an outdated request cannot
    // begin another task.
    Require(event->missionEventType == MissionEventType::Task &&
                event->missionEventDesignId == request.missionEventDesignId,
            "Nobody has offered you this.");
    TakeTask(player, *talk.mission, *event, talk.status->missionExpiredDate);
    // Moves at once to the event that waits for the finished task. The reward is collected there,
    // through Decide.
    talk.GoTo(event->taskFinishedMissionEventId);
}

void Decide(Player& player, const MakeMissionChoiceRequest& request, MakeMissionChoiceResponse& answer) {
    Talk talk(player, request, answer);
    const auto event = Required(talk.Current(), "Nobody has asked you this.");
    // Nothing is left to choose at an ending, so repeating the last choice costs and pays nothing.
    if (event->missionEventType == MissionEventType::Ending) return talk.Say(event);
    const auto choice = Required(FindFirst(event->choiceToMissionEventDesignMaps,
                                           [&](const auto& one) { return one.index == request.selectedChoiceIndex; }),
                                 "Nobody has asked you this.");
    // What the character says once the task is done has one choice: to collect the reward.
    if (event->missionEventType == MissionEventType::TaskFinish)
        Collect(player, OpenTask(player, talk.mission->missionDesignId));
    Require(player.user.IsMeetRequirement(player, choice->requirementString), "You cannot choose this yet.");
    // Paid before the choice's reward is given, so that reward cannot help to cover the cost. A
    // task reward collected above is already in the purse.
    player.Pay(*CostRewardStringHelper::ExtractFromString(player, choice->costString));
    player.Give(choice->rewardString);
    // The task is that of the event being answered, not of the one to which the choice leads.
    if (choice->isAcceptTask) TakeTask(player, *talk.mission, *event, talk.status->missionExpiredDate);
    talk.GoTo(choice->toMissionEventDesignId);
}

}  // namespace

bool IsMissionTaskDone(const ZVUserTask& task) {
    // An empty list passes, so a task is measured only by the kinds of goals it has. Going over is
    // fine: 4 of 3 counts as done.
    return std::ranges::all_of(task.objectProgresses.Get(),
                               [](const auto& one) { return one->progressValue >= one->objectiveValue; }) &&
           std::ranges::all_of(task.visitPlayableLocationProgresses.Get(),
                               [](const auto& one) { return one->processValue >= one->objectiveValue; }) &&
           std::ranges::all_of(task.visitNpcProgresses.Get(), [](const auto& one) { return one->isVisited; });
}

void MeetCharacters(Player& player) {
    SavedPlayer& saved = *player.saved;
    if (!saved.location) return;
    // The order of the steps matters: the missions that survive here decide which tasks survive
    // next, and the open tasks decide which characters are put out at the end. A mission is
    // dropped at the very instant of its expiry.
    std::erase_if(saved.missions.Edit(), [&](const auto& status) {
        return status->missionExpiredDate.Time() <= player.UtcNow() || IsOver(player, status->missionDesignId);
    });
    // A mission that is gone takes its tasks along, even a finished one whose reward was not
    // collected.
    std::erase_if(player.user.userTasks.Edit(), [&](const auto& task) {
        return task->taskDesignType == TaskDesignType::MissionTask &&
               !FindFirst(saved.missions,
                          [&](const auto& status) { return status.missionDesignId == task->linkedMissionDesignId; });
    });
    // All mission characters go before new ones are put out, or each call would double them. The
    // new ones stand around the present location and stay another day.
    std::erase_if(saved.privateDrops.Edit(),
                  [](const auto& drop) { return drop->droppingType == DroppingType::MissionRelated; });
    for (const auto& [id, mission] : Missions()) {
        if (IsOver(player, id)) continue;
        // The requirement is not tested here but handed to the giver's info; a player who does not
        // meet it is turned away by Talk.
        PutGiver(player, *mission);
        if (const auto task = OpenTask(player, id)) PutVisited(player, *mission, *task);
    }
}

void AddMissionOperations(Operations& operations) {
    operations.Add(api::queryNpcMissionDetail, Ask);
    operations.Add(api::acceptMissionTask, Accept);
    operations.Add(api::makeMissionDecision, Decide);
}

}  // namespace server
