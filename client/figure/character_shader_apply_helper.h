#pragma once

#include "client/frame/effects/shaders.h"

namespace client {

// For characters that are made of models: eyes gleam, all else is matt. A Figure has its own ways for both.
class CharacterShaderApplyHelper : public ShaderApplyHelper {
public:
    void AssignAllMatShader() override {
        for (auto* model : GetObject().FindInTree<engine::Model>(true)) {
            const bool isEye = base::Lowered(model->GetObject().name).find("eye") != std::string::npos;
            model->shading = isEye ? ShaderManager::EyeShader : ShaderManager::SimpleLitShader;
        }
    }
};

}  // namespace client
