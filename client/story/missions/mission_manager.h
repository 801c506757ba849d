// A talk with somebody on the map. The server holds the missions: it tells one event at a time, and each answer of the
// player brings the next.
#pragma once

#include "api/tasks/mission_service.h"
#include "client/map/drops/dropping_item_component.h"
#include "client/net/api_requests.h"
#include "design/tables/npc_design.h"
#include "model/user/user_tasks.h"

namespace client {

class MissionManager : public engine::Component {
public:
    using Choice = game::Ref<game::ZVChoiceToMissionEventDesignMap>;

    inline static engine::Handle<MissionManager> instance;  // empty outside the map scene

    // Where the choices lead that the server knows nothing of.
    const std::string FAKE_ACCEPT, FAKE_CANCEL, FAKE_COLLECT;

    MissionManager();

    void TalkToNpcFromDropping(DroppingItemComponent& dropping);
    void SelectChoiceFromNpc(const Choice& choice);
    void ShowRewardsAlert();  // of the task that belongs to the present speaker's mission

    void OnCreate() override;
    void OnStart() override;

private:
    using Response = game::NpcMissionDetailResponseBase;
    using Event = game::ZVMissionEventDesign;

    // Sends a request about the present speaker. `taken` runs before the next event is told.
    template <class Operation> void Post(const Operation& operation, typename Operation::Request&& request,
                                         std::function<void(const typename Operation::Response&)> taken = {});
    void HandleResponse(const game::Ref<const Response>& response);
    void GoNextEvents(const game::Ref<Event>& event);
    void StoryEnd(bool isByHand);
    void ShowChoices();
    game::List<game::ZVChoiceToMissionEventDesignMap> ChoicesNow() const;
    void ShowRewardOfTask() const;
    void MissionEnd();
    game::Ref<game::ZVUserTask> Task() const;  // the player's, for the present speaker

    game::Ref<const Response> missionResponse;
    engine::Handle<DroppingItemComponent> currentInteractiveDropping;
    game::Ref<Event> currentMissionEventDesign;
    int talk_ = 0;  // answers to an earlier one come too late
};

}  // namespace client
