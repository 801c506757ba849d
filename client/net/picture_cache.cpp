#include "client/assets/asset_bundler_loader.h"
#include "client/net/data_container.h"
#include "client/net/data_controller.h"

namespace client {

void DataController::AddDivisionSpriteToCache(const std::string& divisionId, const std::string& buildingDesignId,
                                              Picture picture) {
    const std::string key = divisionId + buildingDesignId;
    if (picture && _currentDataContainer->cachedDivisionSprite.try_emplace(key, picture).second)
        AssetBundlerLoader::SaveSprite(picture->GetBitmap(), key);
}

DataController::Picture DataController::GetDivisionSpriteFromCache(const std::string& divisionId,
                                                                   const std::string& buildingDesignId) const {
    const auto& cache = _currentDataContainer->cachedDivisionSprite;
    const auto found = cache.find(divisionId + buildingDesignId);
    return found == cache.end() ? nullptr : found->second;
}

void DataController::ClearDivisionSpriteFromCache(const std::string& divisionId, const std::string& buildingDesignId) {
    _currentDataContainer->cachedDivisionSprite.erase(divisionId + buildingDesignId);
}

}  // namespace client
