#include <algorithm>

#include "client/assets/asset_bundler_loader.h"
#include "client/net/data_container.h"
#include "client/net/data_controller.h"

namespace client {

namespace {

using Pictures = decltype(DataContainer::cachedDivisionSprite);

auto Find(Pictures& pictures, const std::string& key) {
    return std::ranges::find(pictures, key, &Pictures::value_type::first);
}

// Each takes 256 kB. Whoever wants an older one reads it from the device or takes it anew.
void ForgetUnused(Pictures& pictures) {
    constexpr std::ptrdiff_t kMostUnused = 48;
    const auto isUnused = [](const auto& entry) { return entry.second.use_count() == 1; };
    std::ptrdiff_t surplus = std::ranges::count_if(pictures, isUnused) - kMostUnused;
    std::erase_if(pictures, [&](const auto& entry) { return surplus > 0 && isUnused(entry) && surplus--; });
}

}  // namespace

void DataController::AddDivisionSpriteToCache(const std::string& divisionId, const std::string& buildingDesignId,
                                              Picture picture) {
    const std::string key = divisionId + buildingDesignId;
    Pictures& pictures = _currentDataContainer->cachedDivisionSprite;
    if (!picture || Find(pictures, key) != pictures.end()) return;
    pictures.emplace_back(key, picture);
    AssetBundlerLoader::SaveSprite(picture->GetBitmap(), key);
    ForgetUnused(pictures);
}

DataController::Picture DataController::GetDivisionSpriteFromCache(const std::string& divisionId,
                                                                   const std::string& buildingDesignId) const {
    Pictures& pictures = _currentDataContainer->cachedDivisionSprite;
    const auto found = Find(pictures, divisionId + buildingDesignId);
    return found == pictures.end() ? nullptr : found->second;
}

void DataController::ClearDivisionSpriteFromCache(const std::string& divisionId, const std::string& buildingDesignId) {
    std::erase_if(_currentDataContainer->cachedDivisionSprite,
                  [key = divisionId + buildingDesignId](const auto& entry) { return entry.first == key; });
}

}  // namespace client
