#include "client/cells/cost_reward_cells.h"

#include "client/cells/item_pictures.h"
#include "client/testing/session_stage.h"

using namespace engine;
using namespace client;
using Item = game::CostRewardItem;

namespace {

struct RowStage : SessionStage {
    CostRewardCellController& row =
        *Make(R"(<CostRewardCellController layout="row"/>)").Find<CostRewardCellController>();

    std::vector<CostRewardCell*> Cells() { return row.GetObject().FindInTree<CostRewardCell>(); }
    // What can be seen: # an icon, ^ an arrow.
    std::string Shown() {
        std::string shown;
        for (const CostRewardCell* cell : Cells()) {
            if (cell->iconImage->GetObject().IsActive()) shown += '#';
            if (cell->amountText->GetObject().IsActive()) shown += cell->amountText->Text();
            shown += cell->comparisonIconImage->GetObject().IsActive() ? "^ " : " ";
        }
        return shown;
    }
    static CostRewardCellController::Rewards Of(std::initializer_list<std::pair<const char*, int64_t>> items) {
        CostRewardCellController::Rewards list;
        for (const auto& [id, count] : items) list.Edit().push_back(std::make_shared<Item>(id, count));
        return list;
    }
    bool Bursts() {
        Frames(4);
        return Effects::Count(screen) > 0;
    }
};

}  // namespace

TEST_CASE_FIXTURE(RowStage, "a row shows amounts in the style asked for") {
    using enum RewardValueFormattingType;
    const std::pair<CostRewardStyle, const char*> cases[] = {
        {{}, "#1.2m #0 #-3 "},
        {{.prependText = "x", .appendText = "/d", .formatValueType = None}, "#x1234567/d #x0/d #x-3/d "},
        {{.showAsComparison = true, .formatValueType = CommaSeparated}, "#1,234,567^ #0 #-3^ "},
        {{.showAsComparison = true, .hideValues = true}, "#^ # #^ "},
    };
    const auto items = Of({{"cash", 1234567}, {"gem", 0}, {"no such thing", -3}});
    for (const auto& [style, shown] : cases) {
        row.UpdateRewards(items, style);
        CHECK(Shown() == shown);
    }
    row.UpdateRewardsWithColor(Colour{0x00ff00ff}, items, {.showAsComparison = true});
    CHECK(Shown() == "#1.2m #0 #-3 ");
    row.UpdateReward(Item("cash", 0));
    row.ShowComparisonSprite(false);  // it has sunk to nothing
    CHECK(Shown() == "#0^ ");
    row.UpdateReward("Free");
    row.UpdateReward(Item("gem", 2), {}, false);
    CHECK(Shown() == "Free #2 ");
    row.UpdateRewards({});
    CHECK(Shown() == "");
}

TEST_CASE_FIXTURE(RowStage, "an amount has the picture of the first threshold above it, else that of the largest") {
    for (const auto& [cash, picture] :
         {std::pair{1, "🪙"}, {999, "🪙"}, {1000, "💵"}, {100'000, "💰"}, {10'000'000, "💰"}, {20'000'000, "💰"}})
        CHECK(PictureOf(Item("cash", cash)) == picture);
}

TEST_CASE_FIXTURE(RowStage, "what the player cannot pay is red") {
    const auto isRed = [&](int64_t gems, bool showAffordState) {
        row.UpdateReward(Item("gem", gems), {.showAffordState = showAffordState});
        Frames(1);
        screen.Draw(canvas);
        return std::ranges::count(canvas.Quads(), CostRewardCell::CantAffordColor.rgba, &Canvas::Quad::topColour) > 0;
    };
    CHECK(isRed(26, true));
    CHECK_FALSE(isRed(25, true));
    CHECK_FALSE(isRed(26, false));
}

TEST_CASE_FIXTURE(RowStage, "a number counts over more than 1000, ends exactly, and never bursts") {
    const CostRewardStyle plain{.formatValueType = RewardValueFormattingType::None};
    row.AnimateReward(1000, plain);
    CHECK(Shown() == "1000 ");
    row.AnimateReward(2001, plain);
    Frames(15);
    CHECK(std::stoi(Shown()) > 1000);
    CHECK(std::stoi(Shown()) < 2001);
    row.AnimateReward(std::numeric_limits<int64_t>::max(), plain);  // while the last one is counting
    CHECK_FALSE(Bursts());
    Frames(60);
    CHECK(Shown() == "9223372036854775807 ");
}

TEST_CASE_FIXTURE(RowStage, "money that was shown before counts on from there and bursts") {
    const auto items = Of({{"cash", 5000}, {"sofa", 1}});
    row.AnimateRewards(items);
    CHECK_FALSE(Bursts());
    row.AnimateReward(Item("sofa", 1));
    row.AnimateReward(Item("sofa", 2));
    CHECK_FALSE(Bursts());
    items.Get().front()->count = 9000;
    row.AnimateRewards(items);
    CHECK(Shown() == "#5k #1 ");
    CHECK(Bursts());
    Frames(60);
    CHECK(Shown() == "#9k #1 ");
}
