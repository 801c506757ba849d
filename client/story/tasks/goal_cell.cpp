#include "client/story/tasks/goal_cell.h"

#include "client/frame/text/translate.h"

namespace client {

using game::ObjectiveFlag;

namespace {

const char* PictureOf(ObjectiveFlag goal) {
    switch (goal) {
        case ObjectiveFlag::SpendMoney: return "🛍️";
        case ObjectiveFlag::EarnMoney:
        case ObjectiveFlag::CollectRental: return "💰";
        case ObjectiveFlag::LoseMoney: return "💸";
        case ObjectiveFlag::VisitPlayableLocation: return "👟";
        case ObjectiveFlag::UseItemOnPlayer: return "🎯";
        case ObjectiveFlag::UseItem: return "✨";
        case ObjectiveFlag::TransferUserItem: return "🛋️";
        case ObjectiveFlag::PickupItem: return "🧲";
        case ObjectiveFlag::BuyItem: return "🛒";
        case ObjectiveFlag::HaveItem: return "🎒";
        case ObjectiveFlag::PickupSpirit: return "👻";
        case ObjectiveFlag::BuyProperty: return "🔑";
        case ObjectiveFlag::SellProperty: return "🤝";
        case ObjectiveFlag::DoResearch: return "🧪";
        case ObjectiveFlag::UnlockBuildingDesign: return "📐";
        case ObjectiveFlag::UnlockCosmeticDesign: return "👕";
        case ObjectiveFlag::FollowerCount: return "📣";
        default: return "🏆";
    }
}

}  // namespace

void GoalCell::Bind(engine::Binder& binder) {
    BaseScrollCellController::Bind(binder);
    BIND(binder, title, description, progressText, collectButton, progressBarFill, picture_, rewardCellController);
}

void GoalCell::ShowPicture(ObjectiveFlag goal) { picture_->SetPicture(PictureOf(goal)); }

void GoalCell::ShowProgress(int64_t progress, int64_t goal, const std::string& goalText) {
    progressText->SetText(base::Fill("{0}/{1}", progress, goalText));
    progressBarFill->SetFillPercentage(goal > 0 ? static_cast<float>(progress) / static_cast<float>(goal) : 1);
}

void GoalCell::ShowButton(bool isCollected, bool isCollectable) {
    collectButton->SetText(isCollected ? Translate("Collected") : Translate("Collect"));
    collectButton->SetInteractable(isCollectable && !isCollected);
}

void GoalCell::ShowCollecting() {
    collectButton->SetText(Translate("Collecting"));
    collectButton->SetInteractable(false);
}

}  // namespace client
