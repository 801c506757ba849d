#include <doctest/doctest.h>

#include <boost/asio/io_context.hpp>
#include <mutex>

#include "api/account/asset_bundle.h"
#include "base/files.h"
#include "client/app/game.h"
#include "client/assets/asset_bundler_loader.h"
#include "client/assets/asset_controller.h"
#include "client/assets/replaced_picture.h"
#include "client/frame/feature_manager.h"
#include "client/frame/rules.h"
#include "client/frame/text/translate.h"
#include "design/names/storage_names.h"
#include "engine/busy.h"
#include "model/testing/test_context.h"
#include "server/network/files.h"
#include "tests/test_server.h"

using namespace client;
using game::AssetType;
using Log = std::vector<std::string>;

namespace {

const engine::Bitmap kDot{1, 2, {255, 0, 0, 255, 0, 0, 255, 128}};

// The practice server's file store, which notes what it is asked for.
class FileStore {
public:
    explicit FileStore(const std::filesystem::path& folder) : files_(folder) {}
    ~FileStore() {
        context_.stop();
        thread_.join();
    }
    std::string Url() const { return "http://127.0.0.1:" + std::to_string(web_.Port()); }
    Log TakeAsked() {
        const std::lock_guard lock(mutex_);
        return std::exchange(asked_, {});
    }

private:
    server::WebAnswer Answer(const server::WebRequest& request) {
        const std::lock_guard lock(mutex_);
        asked_.push_back(request.path.substr(sizeof "/assets") +
                         (request.parameters.empty() ? "" : "?" + request.parameters));
        return files_.Get(request);
    }

    std::mutex mutex_;
    Log asked_;
    server::Files files_;
    server::ChannelHub hub_{"key", "secret"};
    boost::asio::io_context context_{1};
    server::WebServer web_{context_, 0, [this](const auto& request) { return Answer(request); }, hub_};
    std::thread thread_{[this] { context_.run(); }};
};

struct Downloads {
    server::TestFolder folder;
    FileStore store{folder.path / "files"};
    game::TestContext rules;
    Log answers;
    std::unique_ptr<Game> game;

    Downloads() {
        rules.designs.assets = game::TableOf<game::ZVAssetDesign>({
            R"({"assetDesignId": "wall", "assetDesignKey": "brick", "assetType": 1, "fileDesignId": "town"})",
            R"({"assetDesignId": "icon", "assetDesignKey": "brick", "assetType": 3, "fileDesignId": "town"})",
            R"({"assetDesignId": "torn", "assetDesignKey": "torn", "assetType": 3, "fileDesignId": "town"})",
            R"({"assetDesignId": "any", "assetDesignKey": "brick", "assetType": 9, "fileDesignId": "town"})",
            R"({"assetDesignId": "lost", "assetDesignKey": "brick", "assetType": 1, "fileDesignId": "none"})",
        });
        Publish(12, "#AA5544 plain 1");
        Restart();
    }
    ~Downloads() {
        game.reset();
        UseRules(nullptr);
        base::SetTranslation(nullptr);
    }

    void Restart() {
        game.reset();
        game = std::make_unique<Game>(Game::Options{{folder.path / "device"}, store.Url()});
        game->world.logError = [](const std::string& message) { FAIL_CHECK(message); };
        UseRules(&rules);
        FeatureManager::AssetUrl = store.Url() + "/assets/";
        FeatureManager::PusherKey = "key";
    }
    void Put(const std::string& path, const std::string& content) {
        base::WriteFile(folder.path / "files" / path, content);
    }
    void Publish(int version, const std::string& wall) {
        rules.designs.files = game::TableOf<game::ZVFileDesign>(
            {R"({"fileDesignId": "town", "uri": "town", "currentVersionNumber": )" + std::to_string(version) + "}"});
        Put("Android/town", api::WriteBundle({{AssetType::Material, "brick", wall},
                                              {AssetType::Sprite, "brick", engine::EncodePng(kDot), true},
                                              {AssetType::Sprite, "torn", "\x89PNG and no more", true}}));
    }

    static AssetBundlerLoader& Loader() { return *AssetBundlerLoader::Instance(); }
    void Ask(const std::string& id) {
        const auto note = [this](AssetRef asset, std::string message, bool success, int) {
            answers.push_back(!success ? "failed " + message : asset->sprite ? "pixels" : asset->content);
        };
        Loader().LoadAsset(rules.designs.assets.FindById(id),
                           std::make_shared<AssetHandler::element_type>(game->world.Root(), note));
    }
    void AskSprite(const std::string& url, bool accessHardware = false) {
        const auto note = [this](SpriteRef sprite, std::string, bool success, int) {
            answers.push_back(success && sprite->GetBitmap().rgba == kDot.rgba ? "pixels" : "failed");
        };
        Loader().LoadSprite(url, std::make_shared<SpriteHandler::element_type>(game->world.Root(), note),
                            accessHardware);
    }
    // Until nothing is under way any more.
    Log Answers() {
        do {
            while (engine::Busy::IsAnybody()) std::this_thread::sleep_for(std::chrono::microseconds(200));
            game->Step(1. / 60);
        } while (game->requests.UnderWay() > 0);
        return std::exchange(answers, {});
    }
};

}  // namespace

TEST_CASE_FIXTURE(Downloads, "One download answers all who wait, in their order; then answers come at once") {
    Loader().LoadAsset(rules.designs.assets.FindById("wall"));
    for (const char* id : {"icon", "wall", "torn", "any"}) Ask(id);
    CHECK(Loader().StatusOf("town") == AssetBundlerLoader::FileStatus::Loading);
    CHECK(Answers() == Log{"pixels", "#AA5544 plain 1", "failed ", "#AA5544 plain 1"});
    for (const char* id : {"wall", "lost", "unknown"}) Ask(id);
    CHECK(answers == Log{"#AA5544 plain 1", "failed Invalid Model: FileDesign == null",
                         "failed Invalid Model: AssetDesign == null"});
    CHECK(store.TakeAsked() == Log{"Android/town"});
}

TEST_CASE_FIXTURE(Downloads,
                  "A bundle is downloaded again only for another version, another server, or a damaged copy") {
    const auto downloadsAfterRestart = [&](const std::function<void()>& change) {
        Restart();
        change();
        Ask("wall");
        CHECK(Answers().at(0).starts_with('#'));
        return store.TakeAsked().size();
    };
    CHECK(downloadsAfterRestart([] {}) == 1);
    CHECK(downloadsAfterRestart([] {}) == 0);
    CHECK(downloadsAfterRestart([&] { Publish(13, "#000000"); }) == 1);
    const auto copy = folder.path / "device/Bundles/town";
    CHECK(downloadsAfterRestart([&] { std::filesystem::resize_file(copy, std::filesystem::file_size(copy) - 1); }) ==
          1);
    CHECK(downloadsAfterRestart([] { FeatureManager::PusherKey = "other"; }) == 1);
}

TEST_CASE_FIXTURE(Downloads, "What is no bundle is asked for twice, a refusal once; later it can be had after all") {
    std::string altered = *base::ReadFile(folder.path / "files/Android/town");
    altered[altered.find("AA55")] = 'B';
    Put("Android/town", altered);
    Ask("wall");
    Ask("icon");
    CHECK(Answers() == Log{"failed ", "failed "});
    CHECK(store.TakeAsked().size() == 2);
    CHECK_FALSE(std::filesystem::exists(folder.path / "device/Bundles/town"));

    std::filesystem::remove(folder.path / "files/Android/town");
    auto& image = game->screen.Root().AddChild("image").Add<engine::Image>();
    AssetBundlerLoader::Show(image, rules.designs.assets.FindById("icon"));
    Answers();
    Log drawn;
    game->canvas.wanted = [&](const std::string& name, int) { drawn.push_back(name); };
    game->screen.Draw(game->canvas);
    CHECK(drawn == Log{engine::kMissingPicture});
    CHECK(store.TakeAsked().size() == 1);

    Publish(12, "#111111");
    Ask("wall");
    CHECK(Answers() == Log{"#111111"});
}

TEST_CASE_FIXTURE(Downloads,
                  "New designs in the middle of a download: nobody is left waiting, and the new version holds") {
    Ask("wall");
    game->Step(1. / 60);
    while (engine::Busy::IsAnybody()) std::this_thread::yield();  // the old one is on its way to the main thread
    Loader().ClearBundleDictionary();
    Publish(13, "#222222");
    Ask("wall");
    CHECK(Answers().back() == "#222222");
    Ask("wall");
    CHECK(Answers() == Log{"#222222"});
}

TEST_CASE_FIXTURE(Downloads, "Pictures are downloaded once, and kept on the device if that is wanted") {
    const std::string face = FeatureManager::AssetUrl + "AvatarFolder/mira";
    AskSprite(face);
    AskSprite(face);
    AskSprite("mira");
    AskSprite("");
    CHECK(Answers() == Log{"failed", "failed"});
    Put("AvatarFolder/mira", engine::EncodePng(kDot));
    AskSprite(face, true);
    AskSprite(face);
    CHECK(Answers() == Log{"pixels", "pixels"});
    AskSprite(face);
    Restart();
    AskSprite(face, true);
    CHECK(answers == Log{"pixels", "pixels"});
    CHECK(store.TakeAsked().size() == 2);

    AssetBundlerLoader::SaveSprite(kDot, "../../escaped");
    CHECK(AssetBundlerLoader::TryLoadFileFromDisk("../../escaped"));
    CHECK_FALSE(std::filesystem::exists(folder.path / "escaped"));
    CHECK_FALSE(AssetBundlerLoader::TryLoadFileFromDisk("unknown"));
}

TEST_CASE_FIXTURE(Downloads,
                  "Faces are shrunk, residents have one, and pictures that nobody shows make room for new ones") {
    const engine::Bitmap large{1024, 1000, std::vector<std::uint8_t>(1024 * 1000 * 4, 99)};
    SpriteRef shown;
    const auto show = [&] {
        return WhenSpriteLoaded(game->world.Root(), [&](const SpriteRef& sprite) { shown = sprite; });
    };
    for (int i = 0; i < 12; ++i) Put("AvatarFolder/" + std::to_string(i), engine::EncodePng(large));
    for (const char* name : {"3", "resident-3"}) {
        shown = nullptr;
        Loader().LoadFace(name, show());
        Answers();
        REQUIRE(shown);
        CHECK(std::max(shown->GetBitmap().width, shown->GetBitmap().height) <= 192);
    }
    store.TakeAsked();
    const auto load = [&](int i) {
        Loader().LoadSprite(FeatureManager::AssetUrl + "AvatarFolder/" + std::to_string(i), show());
        Answers();
        return store.TakeAsked().size();
    };
    load(0);
    const SpriteRef stillShown = shown;
    for (int i = 1; i < 12; ++i) CHECK(load(i) == 1);
    CHECK(load(11) == 0);
    CHECK(load(0) == 0);
    CHECK(load(1) == 1);
}

TEST_CASE_FIXTURE(Downloads, "A missing face is asked for once, until somebody uploads it") {
    const auto asked = [&] {
        Loader().LoadFace("mira", WhenSpriteLoaded(game->world.Root(), [](const SpriteRef&) {}));
        Answers();
        return store.TakeAsked().size();
    };
    CHECK(asked() == 1);
    CHECK(asked() == 0);
    Put("AvatarFolder/mira", engine::EncodePng(kDot));
    ForgetSprite(FeatureManager::AssetUrl + "AvatarFolder/mira");
    CHECK(asked() == 1);
}

TEST_CASE_FIXTURE(Downloads,
                  "A language file changes what code and templates say; a broken one does not, and English stands in "
                  "for a missing one") {
    Put("Files/de.json", R"({"translates": {"I accept": "Einverstanden", "Level {0}": "Stufe {0}"}})");
    Put("Files/fr.json", R"({"translates": {"I accept": "J'accepte", "Level {0}": 5}})");
    const auto& button =
        *game->templates.Create("EULAPage", game->screen.Root())->FindByName("acceptButton")->Find<engine::Button>();
    for (const auto language : {game::LanguageType::de, game::LanguageType::fr}) {
        Loader().LoadLocalisationFile(language);
        Answers();
        CHECK(button.Text() == "Einverstanden");
        CHECK(Translate("Level {0}", 3) == "Stufe 3");
    }
    Loader().LoadLocalisationFile(game::LanguageType::ja);
    Answers();
    CHECK(button.Text() == "I accept");
    CHECK(Translate("giftbox") == "gift box");
}

TEST_CASE_FIXTURE(Downloads, "Loose files: each is reported once, and one that fails does not stop the others") {
    Put("Files/a.txt", "new");
    base::WriteFile(folder.path / "device/AssetFiles/gone.txt", "old");
    const auto updated = base::Date("2021-03-05T10:15:07.042Z").Time();
    AssetController::Instance().DownloadAssets(
        {{1, "a.txt", updated}, {2, "../settings"}, {3, "gone.txt"}},
        [&](auto&, int percent, int id, bool success, auto& seed) {
            answers.push_back(Fill("{0} {1} {2} {3}", seed, id, success, percent));
        },
        "seed", 1);
    CHECK(Answers() == Log{"seed 3 0 0", "seed 2 0 0", "seed 1 1 100"});
    const Log asked = store.TakeAsked();
    CHECK(asked.size() == 5);
    CHECK(asked.back() == "Files/a.txt?p=742");
    CHECK(base::ReadFile(folder.path / "device/AssetFiles/a.txt") == "new");
    CHECK(base::ReadFile(folder.path / "device/AssetFiles/gone.txt") == "old");
}

TEST_CASE_FIXTURE(Downloads, "Every asset of the game's designs comes from the practice server") {
    const std::string json = game::ReadDesignFolder(base::ContentFolder() / "design", {});
    rules.designs = *game::ReadDesigns(server::WithBundleVersions(json), [](const auto&) {});
    CHECK(rules.designs.files.FindById("pictures")->currentVersionNumber !=
          rules.designs.files.FindById("materials")->currentVersionNumber);
    for (const auto& [id, design] : rules.designs.assets.AllDesigns()) Ask(id);
    const Log all = Answers();
    CHECK(all.size() == rules.designs.assets.AllDesigns().size());
    CHECK(std::ranges::count(all, "failed ") == 0);
}

TEST_CASE("Names from others lead neither out of the file store nor elsewhere in it") {
    using namespace game::S3StorageHelper;
    CHECK(GetAvatarUrl("/", "../a b?c") == "/AvatarFolder/..%2Fa%20b%3Fc");
    CHECK(GetFileUrl("/", "news/../../a#.png") == "/Files/news/-/-/a%23.png");
    const server::TestFolder folder;
    base::WriteFile(folder.path / "secret", "x");
    for (const char* path :
         {"/assets/../secret", "/assets/%2e%2e/secret", "/assets/Files/..%2Ftheme.xml", "/assets//etc/passwd"})
        CHECK(server::Files(folder.path / "files").Get({.method = "GET", .path = path}).status == 404);
}
