#include "client/frame/resources.h"

#include "client/frame/feature_manager.h"
#include "design/names/storage_names.h"
#include "engine/app.h"

namespace client {

std::string QEConfig::AssetURL() { return game::S3StorageHelper::GetFileUrl(FeatureManager::AssetUrl, ""); }

std::filesystem::path QEConfig::StoragePath() {
    const std::filesystem::path& data = engine::App::Current().data;
    if (data.empty()) throw std::logic_error("this game has no folder for its data");
    return data;
}

}  // namespace client
