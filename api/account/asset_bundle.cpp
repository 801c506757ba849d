#include "api/account/asset_bundle.h"

#include <algorithm>
#include <charconv>

#include "base/files.h"
#include "design/names/storage_names.h"
#include "design/tables/asset_design.h"

namespace api {
namespace {

std::string HeadOf(std::string_view body) {
    return "velmora bundle 1 " + game::CryptographyHelper::CreateMD5("\n" + std::string(body)) + "\n";
}

bool TakeNumber(std::string_view& bytes, char end, uint32_t& number) {
    const auto [after, error] = std::from_chars(bytes.data(), bytes.data() + bytes.size(), number);
    bytes.remove_prefix(after - bytes.data());
    if (error != std::errc() || !bytes.starts_with(end)) return false;
    bytes.remove_prefix(1);
    return true;
}

bool TakeText(std::string_view& bytes, uint32_t size, std::string& text) {
    if (size > bytes.size()) return false;
    text = bytes.substr(0, size);
    bytes.remove_prefix(size);
    return true;
}

bool TakeAsset(std::string_view& bytes, PackedAsset& asset) {
    uint32_t type = 0, keySize = 0, contentSize = 0, isPictureFile = 0;
    if (!TakeNumber(bytes, ' ', type) || !TakeNumber(bytes, ' ', keySize) || !TakeNumber(bytes, ' ', contentSize) ||
        !TakeNumber(bytes, '\n', isPictureFile))
        return false;
    asset.type = game::AssetType(type);
    asset.isPictureFile = isPictureFile;
    return TakeText(bytes, keySize, asset.key) && TakeText(bytes, contentSize, asset.content);
}

}  // namespace

std::string WriteBundle(const std::vector<PackedAsset>& assets) {
    std::string body;
    for (const PackedAsset& asset : assets) {
        for (const size_t number : {size_t(uint32_t(asset.type)), asset.key.size(), asset.content.size()})
            body += std::to_string(number) + ' ';
        body += (asset.isPictureFile ? "1\n" : "0\n") + asset.key + asset.content;
    }
    return HeadOf(body) + body;
}

std::optional<std::vector<PackedAsset>> ReadBundle(std::string_view bytes) {
    std::string_view body = bytes.substr(bytes.find('\n') + 1);
    if (!bytes.starts_with(HeadOf(body))) return {};
    std::vector<PackedAsset> assets;
    while (!body.empty())
        if (!TakeAsset(body, assets.emplace_back())) return {};
    return assets;
}

std::vector<PackedAsset> CollectAssets(const game::Designs& designs, const game::ZVFileDesign& file,
                                       const std::filesystem::path& content) {
    std::vector<PackedAsset> assets;
    const auto isInFile = [&](const game::ZVAssetDesign& design) { return design.fileDesignId == file.fileDesignId; };
    for (const auto& design : designs.assets.FindAll(isInFile)) {
        const std::string& key = design->assetDesignKey.str();
        const auto isSame = [&](const PackedAsset& other) {
            return other.key == key && other.type == design->assetType;
        };
        if (std::ranges::any_of(assets, isSame)) continue;
        const auto path = base::Inside(content / "assets", file.uri.str() + "/" + key + ".png");
        const auto picture = path ? base::ReadFile(*path) : std::nullopt;
        assets.push_back({design->assetType, key, picture.value_or(key), picture.has_value()});
    }
    return assets;
}

}  // namespace api
