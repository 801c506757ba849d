#include "client/frame/effects/shaders.h"

#include <algorithm>

#include "base/letter_case.h"
#include "client/frame/rules.h"
#include "design/tables/item_design.h"
#include "model/user/user.h"

namespace client {

void ShaderApplyHelper::AssignAllMatShader() {
    for (auto* model : GetObject().FindInTree<engine::Model>(true)) model->shading = targetShader;
}

void VehicleShaderApplyHelper::AssignAllMatShader() {
    const game::ZVUser* player = Rules().CurrentUser();
    const auto vehicle = player ? player->GetCurrentVehicle(Rules()) : nullptr;
    const bool isBicycle = vehicle && std::ranges::count(vehicle->tags, base::Text("bicycle")) > 0;
    for (auto* model : GetObject().FindInTree<engine::Model>(true)) {
        const bool isTrack = base::Lowered(model->GetObject().name).find("track") != std::string::npos;
        model->shading = isBicycle ? ShaderManager::SimpleLitShader
                         : isTrack ? ShaderManager::taxi5Shader
                                   : ShaderManager::TaxiShader;
    }
}

void ToonLight::OnUpdate(const engine::Frame&) {
    engine::Light& light = engine::Space::Of(GetObject()).light;
    light.toSun = engine::WorldRotation(GetObject()) * engine::Vec3(0, 0, -1);
    light.sun = color;
}

}  // namespace client
