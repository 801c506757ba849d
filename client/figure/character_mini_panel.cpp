#include "client/figure/character_mini_panel.h"

namespace client {

using namespace engine;

void CharacterMiniPanelContainerController::UpdateItems(const std::vector<base::Ref<game::ZVUserItem>>& items) {
    constexpr float kGap = 4;
    for (const auto& copy : std::exchange(copies_, {}))
        if (copy) copy->Destroy();
    const auto count = static_cast<float>(items.size());
    cubeTransform->scale = {12 * count + 12, 12, 1};
    const float width = cubeTransform->GetRect()->SizeOffset().x * cubeTransform->scale.x, step = width / (count + 2);
    for (std::size_t i = 0; i <= items.size(); ++i) {
        ItemOnPanelCellController& cell = CellAt(i);
        cell.GetRect().SetAnchors({.5f, .5f}, {.5f, .5f});
        cell.GetRect().SetWidth(step - kGap);
        cell.GetRect().SetAnchoredPosition({step * static_cast<float>(i + 1) - width / 2, 0});
        cell.UpdateUserItem(i > 0 ? items[i - 1] : nullptr);
        cell.cellClicked.Disconnect(*this);
        cell.cellClicked.Connect(*this, [this](ItemOnPanelCellController& clicked) { ItemClicked(clicked); });
    }
}

ItemOnPanelCellController& CharacterMiniPanelContainerController::CellAt(std::size_t index) {
    if (index < allCellController.size()) return *allCellController[index];
    return *copies_.emplace_back(App::Current().templates.Create(cellPrefab, *canvasTransform))
                ->Find<ItemOnPanelCellController>();
}

}  // namespace client
