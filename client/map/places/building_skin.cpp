#include "client/map/places/building_skin.h"

#include <algorithm>
#include <charconv>
#include <sstream>

#include "client/assets/asset_bundler_loader.h"
#include "client/net/current.h"
#include "client/net/data_controller.h"
#include "design/tables/building_design.h"
#include "model/division/division.h"
#include "model/map/place.h"

namespace client {

using engine::Material;

namespace {

constexpr const char* kPatterns[] = {"windows", "ribbons", "glass", "tall", "plain", "balconies", "hall"};
constexpr float kLeastCover = 0.08f, kCoverByLevel = 0.018f, kMostCover = 0.9f;  // by its square
constexpr float kOwnCoverByLevel = 0.32f;
constexpr float kCoverOfWindows = 0.5f;  // from here on the design also decides how the windows look

void LoadMaterial(game::Ref<const game::ZVAssetDesign> design, engine::Object& asker,
                  std::function<void(std::optional<Material>)> answer) {
    if (!design) return answer({});
    const auto loaded = [answer](const AssetRef& asset, const std::string&, bool success, int) {
        answer(success && asset ? ParseMaterial(asset->content) : std::nullopt);
    };
    AssetBundlerLoader::Instance()->LoadAsset(design, std::make_shared<AssetHandler::element_type>(asker, loaded));
}

}  // namespace

std::optional<Material> ParseMaterial(std::string_view description) {
    std::istringstream words{std::string(description)};
    std::string colour, pattern;
    int accent = 0;
    words >> colour >> pattern >> accent;
    std::uint32_t rgb = 0;
    const char* end = colour.data() + colour.size();
    if (colour.size() != 7 || colour[0] != '#' || std::from_chars(colour.data() + 1, end, rgb, 16).ptr != end)
        return {};
    Material material{.colour = engine::Rgb(rgb), .accent = static_cast<std::uint8_t>(accent & 15)};
    if (const auto found = std::ranges::find(kPatterns, pattern); found != std::end(kPatterns))
        material.pattern = static_cast<Material::Pattern>(found - kPatterns);
    return material;
}

game::Ref<const game::ZVBuildingDesign> DesignWornBy(const game::ZVPlace& place) {
    const DataController& store = *DataController::Instance();
    auto worn = place.ZvBuildingDesign(store);
    if (!CurrentPlayer()) return worn;
    for (const auto& room : place.CurrentUserDivisions(store)) {
        const auto own = room->BuildingDesign(store);
        if (own && (!worn || own->level >= worn->level)) worn = own;
    }
    return worn;
}

BuildingSkin BuildingSkin::On(std::string_view placeId) const {
    BuildingSkin skin = *this;
    const auto isThere = [&](const auto& room) { return std::string_view(room->googlePlaceId) == placeId; };
    if (CurrentPlayer() && std::ranges::any_of(DataController::Instance()->CurrentUserDivisions(), isThere))
        skin.cover = ownCover;
    return skin;
}

Material BuildingSkin::WallOver(const Material& own) const {
    if (!wall) return own;
    Material result = cover < kCoverOfWindows || own.pattern == Material::kBare ? own : *wall;
    result.colour = glm::mix(own.colour, wall->colour, cover);
    result.accent = (own.accent + wall->accent) & 15;
    return result;
}

Material BuildingSkin::RoofOver(const Material& own) const {
    if (!roof) return own;
    // Roofs of designs are dark, and half of one would turn every roof of the map grey.
    return {.colour = glm::mix(own.colour, roof->colour, cover * cover)};
}

void BuildingSkin::Load(game::Ref<const game::ZVBuildingDesign> design, engine::Object& asker,
                        std::function<void(std::optional<BuildingSkin>)> answer) {
    if (!design) return answer({});
    const DataController& store = *DataController::Instance();
    const auto level = static_cast<float>(design->level);
    const float cover = std::min(kLeastCover + kCoverByLevel * level * level, kMostCover);
    const float ownCover = std::clamp(kOwnCoverByLevel * level, cover, 1.f);
    const auto roofDesign = design->RoofMaterialDesign(store);
    LoadMaterial(design->WallZvMaterialDesign(store), asker, [=, &asker](std::optional<Material> wall) {
        LoadMaterial(roofDesign, asker, [=](std::optional<Material> roof) {
            answer(wall || roof ? std::optional(BuildingSkin{wall, roof, cover, ownCover}) : std::nullopt);
        });
    });
}

}  // namespace client
