#include "client/property/upgrade/sub_level_steps.h"

#include <algorithm>

#include "client/frame/rules.h"
#include "client/frame/text/translate.h"
#include "client/net/api_controller.h"
#include "client/net/current.h"
#include "design/tables/building_design.h"

namespace client {

using namespace engine;
using namespace game;

std::shared_ptr<SubLevelSteps> SubLevelSteps::Of(const Ref<ZVDivision>& division) {
    static std::vector<std::weak_ptr<SubLevelSteps>> all;
    std::erase_if(all, [](const auto& steps) { return steps.expired(); });
    for (const auto& known : all)
        if (auto steps = known.lock(); steps->division_ == division) return steps;
    auto steps = std::make_shared<SubLevelSteps>(division);
    all.push_back(steps);
    return steps;
}

bool SubLevelSteps::IsUnsettled(const Ref<ZVDivision>& division) {
    const auto steps = Of(division);
    return steps->IsOpen() || steps->isChangingDesign;
}

void SubLevelSteps::Take() {
    if (!IsOpen()) confirmedLevel_ = serversLevel_ = shownLevel_ = division_->divisionSubLevel;
    NoticeServersLevel();
    const auto cost =
        division_->BuildingDesign(Rules())->SubLevelCostObjectForDivision(Rules(), *division_, shownLevel_ + 1);
    const std::string key = Fill("divisionSubLevel-{0}-{1}", division_->divisionId.str(), batchNumber_);
    if (const auto held = Rules().CurrentUser()->ReserveClientResource(*cost, key, ReleaseMode::OnAPISuccess, false))
        _currentSubLevelReservedResources = held;
    ++_increasedCount;
    ShowLevel();
    if (!watching_) watching_ = APIController::Instance()->Component::Run(Watch(weak_from_this()));
}

void SubLevelSteps::Send(Done done) {
    if (!IsOpen()) return done(true);
    waiting_.push_back(std::move(done));
    const int32_t count = std::exchange(_increasedCount, 0);
    if (count == 0) return;
    sentCount_ += count;
    ++batchNumber_;
    APIController& api = *APIController::Instance();
    api.DivisionUpgradeSubLevel(
        division_, count, std::exchange(_currentSubLevelReservedResources, nullptr),
        {api, [steps = shared_from_this(), count](bool success) { steps->Answered(count, success); }});
}

void SubLevelSteps::DropUnsent() {
    if (std::exchange(_increasedCount, 0) == 0 || !CurrentPlayer()) return;
    if (const auto held = std::exchange(_currentSubLevelReservedResources, nullptr))
        CurrentPlayer()->ReleaseReservedClientResource(held->Key);
    ShowLevel();
}

// A newer record of the room knows nothing of the open steps, and would swallow them.
Routine SubLevelSteps::Watch(std::weak_ptr<SubLevelSteps> watched) {
    for (;;) {
        co_await NextFrame{};
        const auto steps = watched.lock();
        if (!steps || !steps->IsOpen() || !CurrentPlayer()) co_return;
        steps->NoticeServersLevel();
        steps->ShowLevel();
    }
}

void SubLevelSteps::NoticeServersLevel() {
    if (division_->divisionSubLevel != shownLevel_) serversLevel_ = division_->divisionSubLevel;
}

void SubLevelSteps::ShowLevel() {
    const auto design = division_->BuildingDesign(Rules());
    shownLevel_ = std::min(confirmedLevel_ + sentCount_ + _increasedCount, design ? design->maxSubLevel : 0);
    if (division_->divisionSubLevel == shownLevel_) return;
    division_->ChangeSubLevel(shownLevel_);
    division_->CalculateImprovementBenefit(Rules());  // some bring more with each step
}

void SubLevelSteps::Answered(int32_t count, bool success) {
    if (!CurrentPlayer()) return;
    const int32_t shownBefore = shownLevel_;
    if (success) serversLevel_ = division_->divisionSubLevel;  // the operation has put it there
    else NoticeServersLevel();
    confirmedLevel_ = serversLevel_;
    sentCount_ -= count;
    hasFailed_ |= !success;
    ShowLevel();
    if (shownLevel_ < shownBefore && takenBack) takenBack();
    if (sentCount_ > 0) return;
    const bool allWell = !std::exchange(hasFailed_, false);
    for (const Done& done : std::exchange(waiting_, {})) done(allWell);
}

}  // namespace client
