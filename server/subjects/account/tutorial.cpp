// The tutorial's steps. What the player did in one travels inside its update, so both happen or neither does.
#include "api/account/tutorial_service.h"
#include "design/config/player_defaults.h"
#include "design/config/tutorial_phases.h"
#include "design/tables/building_design.h"
#include "model/division/division.h"
#include "server/subjects.h"

namespace server {
namespace {

template <class Request> Ref<Request> Read(const Text& json) try {
    return FromJson<Request>(json);
} catch (const JsonError&) {
    throw Refusal("The request was not understood.");
}

template <class Request, class Response>
Ref<Response> Run(Player& player, const Text& json, void (*operation)(Player&, const Request&, Response&)) {
    const auto request = Read<Request>(json);
    RequireValid(player, *request);
    const auto answer = std::make_shared<Response>();
    operation(player, *request, *answer);
    return answer;
}

// The first room is empty, so that each of the gifts makes something new of it.
Ref<ZVDivision> BuyFirstRoom(Player& player, const Text& json) {
    const auto room = Run(player, json, BuyPlace)->newDivision;
    if (player.CurrentUserDivisions().size() == 1 && !player.saved->hasTutorialGift) MakeVacant(player, room);
    return room;
}

// A dear room may have taken what its new design costs.
void LendDesignPrice(Player& player, const Text& buildingDesignId) {
    const auto rooms = player.CurrentUserDivisions();
    const auto design = player.GetDesigns().buildings.FindById(buildingDesignId);
    if (rooms.empty() || !design) return;
    const int64_t missing = design->UpgradeCostObjectForDivision(player, *rooms.front())->Cash() - player.user.Cash();
    if (missing > 0) player.Change("cash", missing);
}

Ref<CostRewardObject> GiveFirstItem(Player& player, const Text& itemDesignId) {
    const auto& offered = player.Config().userDefault->tutorialItemBuildingDesignMappings;
    const auto offer = Required(FindFirst(offered, [&](const auto& one) { return one.itemDesignId == itemDesignId; }),
                                "This is not among the gifts.");
    if (std::exchange(player.saved->hasTutorialGift, true)) return nullptr;
    LendDesignPrice(player, offer->buildingDesignId);
    auto gift = std::make_shared<CostRewardObject>();
    gift->SetCount(itemDesignId, 1);
    player.Give(*gift);
    return gift;
}

// The first tenant pays in advance as much as the room holds.
void PayDeposit(Player& player, const Ref<ZVDivision>& room) {
    if (std::exchange(player.saved->hasTutorialDeposit, true)) return;
    const std::chrono::seconds held(room->BuildingDesign(player)->rentHoldingCapacityInSeconds);
    room->lastCollectionDate = player.UtcNow() - held;
    player.call.places.Put(room);
}

// The answer has no place for research that runs, so the tutorial's own is finished at once.
void StartResearch(Player& player, const Text& json, const Text& id) {
    Run(player, json, DoResearch);
    if (id != player.Config().userDefault->tutorialResearchDesignId) return;
    if (CompleteResearch(player, id)) player.changes->newUnlockedResearchDesignIds.Edit().push_back(id);
}

// These three may come with any step; each is known by what it names.
void RunByContent(Player& player, const Text& json, UpdateTutorialPhaseResponse& answer) {
    if (!Read<ChangeDivisionBuildingDesignRequest>(json)->buildingDesignId.empty())
        answer.division = Run(player, json, ChangeBuildingDesign)->updatedDivision;
    else if (!Read<CollectAchievementRewardRequest>(json)->achievementDesignId.empty())
        Run(player, json, CollectAchievementReward);
    else if (const Text id = Read<DoResearchRequest>(json)->researchDesignId; !id.empty())
        StartResearch(player, json, id);
    else throw Refusal("This does not belong to this step of the tutorial.");
}

void RunSubRequest(Player& player, TutorialPhase phase, const Text& json, UpdateTutorialPhaseResponse& answer) {
    switch (phase) {
        case TutorialPhase::SignContract: answer.division = BuyFirstRoom(player, json); break;
        case TutorialPhase::CollectItem:
            answer.rewardObject = GiveFirstItem(player, Read<TutorialCollectItem>(json)->itemDesignId);
            break;
        case TutorialPhase::TapOnPutInOk:
            answer.division = Run(player, json, TransferItems)->division;
            UnloadAllFor(player, *answer.division);  // however far away the room is
            break;
        case TutorialPhase::TapOnFirstTenant: {
            const auto let = Run(player, json, AssignTenant);
            player.changes->updateSingleUserTenants.Edit().push_back(let->assignedSingleUserTenant);
            PayDeposit(player, answer.division = let->division);
            break;
        }
        case TutorialPhase::TapOnCollectRental: {
            const auto collected = Run(player, json, CollectRental);
            for (const auto& detail : collected->divisionRentalDetails) {
                answer.division = player.FindDivision(detail->divisionId);
                answer.rewardObject = detail->rewardObject;
            }
            break;
        }
        default: RunByContent(player, json, answer);
    }
}

void UpdatePhase(Player& player, const UpdateTutorialPhaseRequest& request, UpdateTutorialPhaseResponse& answer) {
    const TutorialPhase from = player.user.tutorialPhase, to = request.updatedTutorialPhase;
    answer.updatedTutorialPhase = to;
    answer.userAbility = player.user.userAbility;
    if (to == TutorialPhase::TapOnLeaderboard) return;  // a hint, not a step
    Require(to >= TutorialPhase::NotStarted && to <= TutorialPhase::Finish, "The tutorial has no such step.");
    if (to == from && request.subRequestJson.empty()) return;
    Require(from != TutorialPhase::Finish, "The tutorial is over.");
    Require(to == from || TutorialHelper::IsValidPhaseToUpdate(from, to), "This step of the tutorial is done already.");
    player.user.tutorialPhase = to;
    // Of all sub-requests only this one would act again when repeated.
    if (to == from && to == TutorialPhase::TapOnPutInOk)
        answer.division = player.OwnRoom(Read<TransferUserItemRequest>(request.subRequestJson)->divisionId);
    else if (!request.subRequestJson.empty()) RunSubRequest(player, to, request.subRequestJson, answer);
}

}  // namespace

void AddTutorialOperations(Operations& operations) { operations.Add(api::updateTutorialPhase, UpdatePhase); }

}  // namespace server
