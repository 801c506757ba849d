// Rewards side by side, as a list:  <Use template="RewardDisplayPanel" name="rewards"/>
#pragma once

#include "client/cells/cost_reward_cells.h"
#include "client/frame/lists/scroll_panel.h"

namespace client {

class RewardDisplayCell : public ScrollCell<game::Ref<game::CostRewardItem>> {
public:
    void UpdateCell(const game::Ref<game::CostRewardItem>& reward, int) override { cell_->UpdateUI(*reward, {}); }
    void Bind(engine::Binder& binder) override { BIND(binder, cell_); }

private:
    engine::Handle<CostRewardCell> cell_;
};

class RewardDisplayPanelController : public BaseScrollPanelController<game::Ref<game::CostRewardItem>> {
public:
    void UpdateReward(const base::List<game::CostRewardItem>& items) {
        data_.assign(items.begin(), items.end());
        ReloadData();
    }
    std::vector<game::Ref<game::CostRewardItem>> GetData() override { return data_; }

private:
    std::vector<game::Ref<game::CostRewardItem>> data_;
};

}  // namespace client
