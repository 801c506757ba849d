// A bundle holds the assets of one file design, as the file store hands them out.
//
//     velmora bundle 1 <MD5 of all below>\n
//     <asset type> <bytes of the key> <bytes of the content> <1: a picture file, 0: a description>\n<key><content>
//     ...
#pragma once

#include <filesystem>
#include <optional>
#include <string>
#include <vector>

#include "design/designs.h"
#include "model/enums.h"

namespace api {

struct PackedAsset {
    game::AssetType type{};
    std::string key, content;
    bool isPictureFile = false;
    bool operator==(const PackedAsset&) const = default;
};

std::string WriteBundle(const std::vector<PackedAsset>& assets);
// Nothing when the bytes are no bundle, or a damaged one.
std::optional<std::vector<PackedAsset>> ReadBundle(std::string_view bytes);

// All that the designs name in that file. An asset is the picture <content>/assets/<uri>/<key>.png where there is one;
// all others are made by the game from a description, which is their key.
std::vector<PackedAsset> CollectAssets(const game::Designs& designs, const game::ZVFileDesign& file,
                                       const std::filesystem::path& content);

}  // namespace api
