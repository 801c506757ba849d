#include "client/app/samples.h"
#include "client/cells/cost_reward_cells.h"
#include "client/cells/flying_resource.h"
#include "client/frame/effects/particle_manager.h"
#include "client/net/sample_data.h"

using namespace engine;

namespace client {

namespace {

Object& Make(Object& parent, const std::string& xml) {
    UseSampleData();
    Templates& templates = parent.GetRect()->GetScreen().templates;
    templates.Define("sample", xml);
    return *templates.Create("sample", parent);
}

void ShowCells(Object& parent, const SampleTexts& texts) {
    Object& card = Make(parent, R"(<Column look="card" width="320" fit="height" padding="card" gap="card">
        <CostRewardCellController layout="row" gap="card"/>
        <CostRewardCellController layout="row" gap="card" rewardCellPrefab="CostRewardBigCell"/>
        <CostRewardCellController layout="wrap" gap="small" rewardCellPrefab="CostRewardChip"/>
        <CostRewardCellController layout="wrap" look="head" padding="8" rewardCellPrefab="CostRewardTile"/>
        <Use template="AlertCostRewardContainer"/>
    </Column>)");
    const auto rows = card.FindInTree<CostRewardCellController>();
    for (std::size_t i = 0; i < 4; ++i) {
        rows[i]->UpdateReward({"cash", 1234567890}, {.showAffordState = true});
        rows[i]->UpdateReward({"gem", 12}, {.prependText = "+", .showAsComparison = true}, false);
        rows[i]->UpdateReward({"armchair", -3}, {.showAsComparison = true}, false);
        rows[i]->UpdateReward({"butlerrobot", 1}, {.hideValues = true}, false);
    }
    card.FindInTree<AlertCostRewardContainer>().front()->ShowCostReward(texts.company, {"cash", 18500});
}

// Again and again, so that any picture has some on their way.
void Fly(Object& parent, const SampleTexts&) {
    auto& flying = *Make(parent, "<FlyingResourceController/>").Find<FlyingResourceController>();
    flying.Run([&flying]() -> Routine {
        while (true) {
            flying.StartAppearAnimation({70, 150}, 1500, "⭐");
            flying.StartFlyingAnimation({180, 150}, {100, 440}, game::CostRewardItem("cash", 12450));
            FlyingResource& swarm =
                flying.StartFlyingAnimation({290, 150}, {260, 440}, game::CostRewardItem("gem", 90));
            swarm.SetInvisible(true);
            Object* effect = ParticleManager::Instance()->CreateParticleEffectType(
                ParticleType::EffectUICollectResource, swarm.GetObject());
            ParticleHelper::SetParticleCollection(*effect, "gem");
            co_await Seconds(0.85);
        }
    });
}

}  // namespace

void AddCellSamples(Samples& samples) {
    samples.Add("CostRewardCell of every kind", ShowCells);
    samples.Add("FlyingResource", Fly);
}

}  // namespace client
