#include "client/frame/effects/shaders.h"

#include <algorithm>

#include "client/frame/rules.h"
#include "design/item_design.h"
#include "model/user.h"

namespace client {

void ShaderApplyHelper::AssignAllMatShader() {
    for (auto* model : GetObject().FindInTree<engine::Model>(true)) model->shading = targetShader;
}

void VehicleShaderApplyHelper::AssignAllMatShader() {
    const game::ZVUser* player = Rules().CurrentUser();
    const auto vehicle = player ? player->GetCurrentVehicle(Rules()) : nullptr;
    const bool isBicycle = vehicle && std::ranges::count(vehicle->tags, base::Text("bicycle")) > 0;
    targetShader = isBicycle ? ShaderManager::SimpleLitShader : ShaderManager::TaxiShader;
    ShaderApplyHelper::AssignAllMatShader();
}

}  // namespace client
