#include "client/assets/asset_bundler_loader.h"

#include <algorithm>

#include "api/account/asset_bundle.h"
#include "base/files.h"
#include "base/folders.h"
#include "base/json.h"
#include "base/translate.h"
#include "client/assets/replaced_picture.h"
#include "client/frame/feature_manager.h"
#include "client/frame/rules.h"
#include "design/names/storage_names.h"

using namespace engine;

namespace client {

namespace {

constexpr std::size_t kLargestBundle = 64 << 20, kLargestFile = 16 << 20;  // bytes
constexpr int kNoCode = -1;

// Nothing on a device that keeps nothing.
std::optional<std::filesystem::path> KeptFile(const char* folder, const std::string& key) {
    const std::filesystem::path& data = App::Current().data;
    return data.empty() ? std::nullopt : std::optional(base::FileFor(data / folder, key));
}

std::string ReadKept(const char* folder, const std::string& key) {
    const auto file = KeptFile(folder, key);
    return file ? base::ReadFile(*file).value_or("") : "";
}

// What cannot be kept is fetched again next time.
void Keep(const char* folder, const std::string& key, std::string_view bytes) {
    if (const auto file = KeptFile(folder, key)) base::WriteFile(*file, bytes);
}

// The channel key tells the servers apart, which count their versions each for itself.
std::string CacheVersion(const game::ZVFileDesign& file) {
    return game::CryptographyHelper::CreateMD5(std::to_string(file.currentVersionNumber) + "V" +
                                               FeatureManager::PusherKey);
}

bool IsAbsolute(const std::string& url) {
    const std::size_t host = url.starts_with("https://") ? 8 : url.starts_with("http://") ? 7 : url.size();
    return host < url.size() && url[host] != '/' && std::ranges::none_of(url, [](unsigned char c) { return c <= ' '; });
}

SpriteRef SpriteFrom(std::string_view bytes) {
    std::optional<Bitmap> bitmap = DecodePicture(bytes);
    return bitmap ? Sprite::Make(std::move(*bitmap)) : nullptr;
}

// Null if it is damaged.
AssetRef Unpack(const api::PackedAsset& packed) {
    if (!packed.isPictureFile) return std::make_shared<Asset>(packed.type, packed.content);
    const SpriteRef sprite = SpriteFrom(packed.content);
    return sprite ? std::make_shared<Asset>(packed.type, sprite->Name(), sprite) : nullptr;
}

// A design of a type that we do not know takes the asset of its name, whatever that is.
AssetRef FindAsset(const auto& bundle, const game::ZVAssetDesign& design) {
    const bool isKnown = design.assetType >= game::AssetType::Material && design.assetType <= game::AssetType::Texture;
    for (auto [at, end] = bundle.equal_range(design.assetDesignKey.str()); at != end; ++at)
        if (!isKnown || at->second->type == design.assetType) return at->second;
    return nullptr;
}

// One who fails does not keep the others from their answers.
template <class Handler, class T> void Answer(const World& world, const Handler& handler, const T& object) {
    if (handler) world.Guard("download handler", [&] { handler->Invoke(object, "", object != nullptr, kNoCode); });
}

bool TakeTranslation(std::string_view json) try {
    auto table = base::FromJson<base::TranslateFileData>(json);
    if (table) base::SetTranslation(table);
    return table != nullptr;
} catch (const base::JsonError&) {
    return false;
}

}  // namespace

AssetHandler WhenLoaded(Object& asker, std::function<void(const Asset&)> use) {
    return std::make_shared<AssetHandler::element_type>(asker, [use](AssetRef asset, std::string, bool success, int) {
        if (success) use(*asset);
    });
}

SpriteHandler WhenSpriteLoaded(Object& asker, std::function<void(const SpriteRef&)> use) {
    return std::make_shared<SpriteHandler::element_type>(asker,
                                                         [use](SpriteRef sprite, std::string, bool success, int) {
                                                             if (success) use(sprite);
                                                         });
}

void AssetBundlerLoader::Download(const std::string& url, std::size_t sizeLimit,
                                  std::function<void(const web::Answer&)> done) {
    App::Current().requests.Send({.url = url, .sizeLimit = sizeLimit},
                                 [self = Handle<Component>(*this), done](const web::Answer& answer) {
                                     if (self) done(answer);
                                 });
}

// --- Bundles

void AssetBundlerLoader::LoadAsset(game::Ref<const game::ZVAssetDesign> design, AssetHandler handler) {
    const auto file = design ? design->ZvFileDesign(Rules()) : nullptr;
    if (!file) {
        const std::string missing = design ? "FileDesign" : "AssetDesign";
        if (handler) handler->Invoke("Invalid Model: " + missing + " == null", false, kNoCode);
        return;
    }
    const std::string& id = file->fileDesignId.str();
    if (const auto loaded = loadedBundles.find(id); loaded != loadedBundles.end())
        return AnswerWith(FindAsset(*loaded->second, *design), handler);
    const bool isFirst = !pendingLoadingBundle.contains(id);
    Pending& pending = pendingLoadingBundle[id];
    pending.file = file;
    if (handler) pending.waiting.push_back({std::move(design), std::move(handler)});
    if (isFirst) FetchBundle(file);
}

// From the device if that has the version. The answers come in a later frame either way.
void AssetBundlerLoader::FetchBundle(FileRef file) {
    std::string bytes;
    if (!hasServer)  // samples and tests without a server look as the game does
        bytes = api::WriteBundle(api::CollectAssets(Rules().GetDesigns(), *file, base::ContentFolder()));
    else if (const std::string kept = ReadKept("Bundles", file->fileDesignId.str()), version = CacheVersion(*file);
             kept.starts_with(version))
        bytes = kept.substr(version.size());
    GetWorld().mainQueue.Post([self = Handle<AssetBundlerLoader>(*this), file, bytes = std::move(bytes)] {
        if (self && !self->TakeBundle(*file, bytes)) self->DownloadBundle(file, true);
    });
}

void AssetBundlerLoader::DownloadBundle(FileRef file, bool isFirstAttempt) {
    const std::string url = game::S3StorageHelper::GetAndroidBundleUrl(FeatureManager::AssetUrl, file->uri);
    Download(url, kLargestBundle, [=, this, version = CacheVersion(*file)](const web::Answer& answer) {
        const bool hasCome = answer.outcome == web::Outcome::Success;
        if (hasCome && TakeBundle(*file, answer.body))
            return Keep("Bundles", file->fileDesignId.str(), version + answer.body);
        if (hasCome && isFirstAttempt) return DownloadBundle(file, false);
        AnswerWaiting(file->fileDesignId.str(), {});
    });
}

bool AssetBundlerLoader::TakeBundle(const game::ZVFileDesign& file, std::string_view bytes) {
    const auto packed = api::ReadBundle(bytes);
    if (!packed) return false;
    const std::string& id = file.fileDesignId.str();
    // New designs may have come meanwhile, and those who wait ask for their version.
    if (const FileRef wanted = pendingLoadingBundle.at(id).file;
        wanted->currentVersionNumber != file.currentVersionNumber) {
        FetchBundle(wanted);
        return true;
    }
    auto bundle = std::make_shared<Bundle>();
    for (const api::PackedAsset& each : *packed)
        if (AssetRef asset = Unpack(each)) bundle->emplace(each.key, std::move(asset));
    if (!pendingLoadingBundle.at(id).isCleared) loadedBundles[id] = bundle;
    AnswerWaiting(id, *bundle);
    return true;
}

void AssetBundlerLoader::AnswerWith(const AssetRef& asset, const AssetHandler& handler) const {
    if (!(asset && handler && paintAsset && paintAsset(*asset, handler))) Answer(GetWorld(), handler, asset);
}

void AssetBundlerLoader::AnswerWaiting(const std::string& fileDesignId, const Bundle& bundle) {
    const auto pending = pendingLoadingBundle.extract(fileDesignId);  // first: a handler may ask again
    for (const Waiting& each : pending.mapped().waiting) AnswerWith(FindAsset(bundle, *each.design), each.handler);
}

void AssetBundlerLoader::ClearBundleDictionary() {
    loadedBundles.clear();
    for (auto& [id, pending] : pendingLoadingBundle) pending.isCleared = true;
}

void AssetBundlerLoader::UnloadUnusedAssets() {
    const auto isHeld = [](const auto& entry) {
        return entry.second.use_count() > 1 || entry.second->sprite.use_count() > 1;
    };
    std::erase_if(loadedBundles, [&](const auto& bundle) { return std::ranges::none_of(*bundle.second, isHeld); });
    std::erase_if(downloadedSprite, [](const auto& picture) { return picture.second.sprite.use_count() == 1; });
}

AssetBundlerLoader::FileStatus AssetBundlerLoader::StatusOf(const std::string& fileDesignId) const {
    if (loadedBundles.contains(fileDesignId)) return FileStatus::Loaded;
    return pendingLoadingBundle.contains(fileDesignId) ? FileStatus::Loading : FileStatus::Empty;
}

AssetHandler AssetBundlerLoader::Show(Image& image, game::Ref<const game::ZVAssetDesign> design) {
    image.SetPicture("");
    const auto show = [shown = Handle<Image>(image)](AssetRef asset, std::string, bool, int) {
        if (!shown) return;
        if (asset && asset->sprite) return shown->SetSprite(asset->sprite);
        shown->SetPicture(asset ? asset->content : kMissingPicture);
    };
    const auto handler = std::make_shared<AssetHandler::element_type>(image.GetObject(), show);
    Instance()->LoadAsset(std::move(design), handler);
    return handler;
}

// --- Pictures

namespace {
std::set<std::string> replacedSprites;
}

void ForgetSprite(const std::string& url) { replacedSprites.insert(url); }

void AssetBundlerLoader::LoadSprite(const std::string& url, SpriteHandler handler, bool accessHardware,
                                    int longestSide) {
    if (!IsAbsolute(url)) return;
    const std::string key = url + '#' + std::to_string(longestSide);
    if (replacedSprites.erase(url))
        std::erase_if(downloadedSprite, [&](const auto& known) { return known.first.starts_with(url + '#'); });
    else if (accessHardware && !downloadedSprite.contains(key))
        if (const SpriteRef kept = TryLoadFileFromDisk(url)) KeepSprite(key, kept);
    if (const auto known = downloadedSprite.find(key); known != downloadedSprite.end()) {
        known->second.lastWanted = ++spriteWishes_;
        return Answer(GetWorld(), handler, known->second.sprite);
    }
    const bool isFirst = !spriteSaver.contains(key);
    spriteSaver[key].push_back(std::move(handler));
    if (isFirst) DownloadSprite(url, key, accessHardware, longestSide);
}

// Unpacked and shrunk beside the game: a large picture would hold up a frame.
void AssetBundlerLoader::DownloadSprite(const std::string& url, const std::string& key, bool accessHardware,
                                        int longestSide) {
    const auto picture = std::make_shared<std::optional<Bitmap>>();
    const auto unpack = [=](const web::Answer& answer) {
        if (auto whole = DecodePicture(answer.body)) *picture = Shrunk(std::move(*whole), longestSide);
    };
    const auto take = [=, self = Handle<AssetBundlerLoader>(*this)](const web::Answer& answer) {
        constexpr int kNotFound = 404;
        constexpr double kPause = 300;  // seconds
        if (!self) return;
        if (answer.status == kNotFound) self->missingSprite_[url] = self->GetWorld().GetFrame().now + kPause;
        const SpriteRef sprite = *picture ? Sprite::Make(std::move(**picture)) : nullptr;
        if (sprite) self->KeepSprite(key, sprite);
        if (sprite && accessHardware) SaveSprite(sprite->GetBitmap(), url);
        const auto waiting = self->spriteSaver.extract(key);
        for (const SpriteHandler& handler : waiting.mapped()) Answer(self->GetWorld(), handler, sprite);
    };
    App::Current().requests.Send({.url = url, .sizeLimit = kLargestFile, .prepare = unpack}, take);
}

void AssetBundlerLoader::KeepSprite(const std::string& key, const SpriteRef& sprite) {
    constexpr std::size_t kMostUnused = 8 << 20;  // bytes of pixels
    downloadedSprite[key] = {sprite, ++spriteWishes_};
    std::size_t unused = 0;
    std::vector<std::pair<std::uint64_t, const std::string*>> oldest;
    for (const auto& [name, known] : downloadedSprite) {
        if (known.sprite.use_count() > 1) continue;
        unused += known.sprite->GetBitmap().rgba.size();
        oldest.emplace_back(known.lastWanted, &name);
    }
    if (unused <= kMostUnused) return;
    std::ranges::sort(oldest);
    for (const auto& [wish, name] : oldest) {
        if (unused <= kMostUnused) return;
        unused -= downloadedSprite[*name].sprite->GetBitmap().rgba.size();
        downloadedSprite.erase(*name);
    }
}

void AssetBundlerLoader::LoadFace(std::string_view userId, SpriteHandler handler) {
    constexpr int kLargest = 192;  // pixels
    if (!hasServer) {
        const auto file = base::Inside(base::ContentFolder() / "faces", std::string(userId) + ".png");
        return Answer(GetWorld(), handler, SpriteFrom(file ? base::ReadFile(*file).value_or("") : ""));
    }
    const std::string url = game::S3StorageHelper::GetAvatarUrl(FeatureManager::AssetUrl, userId);
    std::erase_if(missingSprite_, [&](const auto& one) {
        return one.second <= GetWorld().GetFrame().now || replacedSprites.contains(one.first);
    });
    if (missingSprite_.contains(url)) return Answer(GetWorld(), handler, SpriteRef());
    LoadSprite(url, std::move(handler), false, kLargest);
}

namespace {
struct {
    std::string key;
    std::weak_ptr<const Sprite> sprite;
} lastRead;  // from the device
}  // namespace

// Packing takes as long as a frame, so what has just been read from there is not written again.
void AssetBundlerLoader::SaveSprite(const Bitmap& texture, const std::string& key) {
    const SpriteRef read = lastRead.sprite.lock();
    if (!read || &read->GetBitmap() != &texture || lastRead.key != key) Keep("Pictures", key, EncodePng(texture));
}

SpriteRef AssetBundlerLoader::TryLoadFileFromDisk(const std::string& key) {
    const SpriteRef sprite = SpriteFrom(ReadKept("Pictures", key));
    lastRead = {key, sprite};
    return sprite;
}

// --- Languages

void AssetBundlerLoader::LoadLocalisationFile(game::LanguageType language, TranslationHandler handler,
                                              bool accessHardware) {
    const std::string name = std::string(game::LanguageName(language)) + ".json";
    const std::string url = game::S3StorageHelper::GetFileUrl(FeatureManager::AssetUrl, name);
    if (!IsAbsolute(url)) return;
    const int request = ++lastLanguageRequest_;
    if (accessHardware && TakeTranslation(ReadKept("Languages", url))) return handler ? handler->Invoke() : void();
    Download(url, kLargestFile, [=, this](const web::Answer& answer) {
        const bool isWanted = answer.outcome == web::Outcome::Success && request == lastLanguageRequest_;
        const bool isTaken = isWanted && TakeTranslation(answer.body);
        if (isTaken && accessHardware) Keep("Languages", url, answer.body);
        if (handler) handler->Invoke("", isTaken, kNoCode);
    });
}

}  // namespace client
