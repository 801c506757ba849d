// What stands over people with a mission, and over the tutorial's gifts.
#include "client/map/drops/dropping_item_component.h"
#include "client/map/markers/marker_layer.h"
#include "client/map/markers/special_symbols.h"
#include "client/map/places/sign_views.h"
#include "client/net/current.h"
#include "model/lists.h"
#include "model/user/user.h"
#include "model/user/user_tasks.h"

namespace client {

using namespace engine;
using namespace game;
using Symbols = MapObjectSpecialSymbolManager;

const char* DroppingItemComponent::WantedSymbol() const {
    if (IsOfTutorial()) return Symbols::missionInteractSymbol;
    const auto mission = zvDroppingModel->droppingType == DroppingType::MissionRelated
                             ? zvDroppingModel->GetAdditionalObject<DroppingMissionInfo>()
                             : nullptr;
    if (!mission || mission->npcDesignId.empty() || !CurrentPlayer()) return nullptr;
    const auto task = CurrentPlayer()->AssociateTask(*zvDroppingModel);
    const Text& id = zvDroppingModel->droppingId;
    if (mission->isPublisher) {
        const bool hasReward = task && task->collectRewardNpc && task->collectRewardNpc->droppingId == id &&
                               task->progressStatus == ProgressStatus::Finished;
        return !task || hasReward ? Symbols::giveMissionSymbol : nullptr;
    }
    if (!task || task->progressStatus > ProgressStatus::Processing) return nullptr;
    const auto visit = FindFirst(task->visitNpcProgresses, [&](const auto& one) { return one.droppingId == id; });
    return visit && !visit->isVisited ? Symbols::missionInteractSymbol : nullptr;
}

void DroppingItemComponent::CheckFloatingSignEvent() {
    if (!look->HasModel() || !MarkerLayer::instance) return;
    const char* wanted = WantedSymbol();
    if (floatingSign && wanted != symbol_) floatingSign->GetObject().Destroy();
    symbol_ = wanted;
    if (!wanted) return;
    if (!floatingSign) {
        floatingSign = MarkerLayer::instance->AddSymbol(wanted, GetObject(), 0);
        // It grows with the distance. Over a gift there is also the picture of what is in it.
        const float above = IsOfTutorial() ? .6f : 0;
        floatingSign->target = [look = look, above] {
            return look ? look->Top() + above * (look->Top() - WorldPosition(look->GetObject())) : Vec3();
        };
        floatingSign->IsNeedInCurrentTutorial = IsOfTutorial();
    }
    floatingSign->setLayerByParent = GetObject().layer;
}

}  // namespace client
