// What scripts can do and ask about the player's look.
#include <set>

#include "base/files.h"
#include "client/app/script/script.h"
#include "client/avatar/stores/outfit_lists.h"
#include "client/frame/feature_manager.h"
#include "client/frame/rules.h"
#include "client/map/markers/marker_layer.h"
#include "client/map/player/character_brain.h"
#include "client/net/api_controller.h"
#include "client/net/current.h"
#include "design/designs.h"
#include "design/names/storage_names.h"
#include "design/tables/cosmetic_design.h"
#include "model/others/shared_user.h"
#include "model/user/look_parts.h"
#include "model/user/user.h"

using namespace game;

namespace client {

namespace {

using Player = ScriptedPlayer;

// Asks the server for the offer of this place and waits for it. True only if all the ids, which
// are parted by spaces, are on sale there.
bool Sells(Player& player, const ZVPlayableLocation& location, const std::string& designIds) {
    // The outer optional tells "no answer yet" from an answer without a store, which is null and
    // counts as selling nothing.
    std::optional<Ref<ZVPlayableStore>> store;
    // Writes into a variable of this function, so the function has to wait for the answer before
    // it goes on.
    const auto take = [&](Ref<ZVPlayableStore> answer, std::string, bool, int) { store = answer; };
    APIController::Instance()->QueryDressingStore(location.googlePlaceId.str(), location.s2CellId,
                                                  {player.GetGame().world.Root(), take});
    player.WaitUntil("the store's offer", [&] { return store.has_value(); });
    return *store && std::ranges::all_of(base::Split(designIds, " "), [&](std::string_view id) {
        return std::ranges::any_of((*store)->sellingCosmeticDesigns,
                                   [&](const auto& sold) { return sold->cosmeticDesignId.str() == id; });
    });
}

// A little south of it, so that its marker is in the picture. Offers change with the day: the script needs a seed.
void StandByStore(Player& player, PlayableType type, const std::string& designIds) {
    // About 33 metres, as a degree of latitude is about 111 km long.
    constexpr double kBefore = 0.0003;  // degrees
    // Goes over a copy, because Sells waits for the server within the loop and the layer may
    // change its list meanwhile.
    for (const auto& marker : std::vector(MarkerLayer::instance->allPlayables)) {
        const auto store = marker->locationModel;
        // The type is checked first, so that only places of the right kind cost a request and a
        // wait.
        if (!HasType(*store, type) || !CurrentPlayer() || !Sells(player, *store, designIds)) continue;
        // The first store that fits ends the search; the failure below is reached only if none
        // did.
        return player.GetGame().location.PutAt(store->centerPoint->lat - kBefore, store->centerPoint->lng);
    }
    player.Fail("no store around sells " + designIds);
}

// Goes through the table of look parts and their member pointers, so a part that is added to
// LookParts is compared here without further work.
bool Has(const UserLookConfig& look, const std::string& designId) {
    return std::ranges::any_of(LookParts(), [&](const LookPart& part) { return look.*part.field == designId; });
}

// By the cut of its mesh.
bool Wears(const CosmeticCharacterController* figure, const std::string& designId) {
    const auto design = Rules().GetDesigns().cosmetics.FindById(designId);
    // A figure that is not dressed yet counts as not wearing the design, so a script can simply
    // ask again later.
    if (!design || !figure || !figure->IsDressed()) return false;
    // Make-up is known by its material and the other types by their model.
    const auto model = design->cosmeticType == CosmeticType::Makeup ? design->MaterialAssetDesign(Rules())
                                                                    : design->ModelAssetDesign(Rules());
    // The cut is what follows the first space of the key: "female curls" gives "curls". Without a
    // space find gives npos, and npos + 1 is 0, so the whole key is taken. A design without an
    // asset is compared by its own id.
    const std::string key = model ? model->assetDesignKey.str() : designId, cut = key.substr(key.find(' ') + 1);
    const auto& cuts = figure->Cuts();
    // The kind of the design is not looked at, so cuts of different kinds must not share a name;
    // and two designs with the same cut cannot be told apart.
    return cuts.hair == cut || cuts.top == cut || cuts.bottom == cut || cuts.shoes == cut || cuts.beard == cut;
}

bool SomeoneOnTheMapWears(Player& player, bool isOther, const std::string& designId) {
    return std::ranges::any_of(player.GetGame().world.Root().FindInTree<CharacterBrain>(), [&](const auto* brain) {
        // A figure with shareUserData counts as somebody else's, one without as the player's own.
        return bool(brain->shareUserData) == isOther && Wears(brain->cosmeticCharacterController.Get(), designId);
    });
}

// Names of the cells in sight are their designs' ids.
void TapCosmetic(Player& player, const std::string& designId) {
    // Waits before each look, so that the list can come to rest after a swipe. At most four swipes
    // of 150, together 600, are made; after the fourth there is no further look, and Tap has to
    // find the cell.
    for (int swipes = 0; swipes < 4 && (player.Wait(.3), !player.Sees(designId)); ++swipes)
        player.Do("swipe 360,1100 by 0,-150");
    player.Tap(designId);
}

// Needs a current player, whose id goes into the address. The result is null if the answer brought
// no picture.
SpriteRef ServersPortrait(Player& player) {
    SpriteRef portrait;
    // Kept apart from the portrait, because a null portrait may also be the answer.
    bool isAnswered = false;
    const auto handler = std::make_shared<SpriteHandler::element_type>(player.GetGame().world.Root(),
                                                                       [&](SpriteRef sprite, std::string, bool, int) {
                                                                           portrait = std::move(sprite);
                                                                           isAnswered = true;
                                                                       });
    AssetBundlerLoader::Instance()->LoadSprite(
        S3StorageHelper::GetAvatarUrl(FeatureManager::AssetUrl, CurrentPlayer()->userId), handler);
    player.WaitUntil("the portrait", [&] { return isAnswered; });
    return portrait;
}

// Hashes the bytes of the pixels, so equal pictures give equal texts. std::hash promises this only
// within one run of the program, so the text must not be stored for a later one.
std::string Fingerprint(const SpriteRef& picture) {
    if (!picture) return "";
    const auto& pixels = picture->GetBitmap().rgba;
    return std::to_string(std::hash<std::string_view>()({reinterpret_cast<const char*>(pixels.data()), pixels.size()}));
}

// The screens in a folder at half their size, in the order of their names.
engine::Bitmap SheetOf(const std::filesystem::path& folder) {
    constexpr int kColumns = 5, kWidth = WindowSize().width / 2, kHeight = WindowSize().height / 2;
    // The set puts the paths in order, which a directory iterator does not promise.
    const std::set<std::filesystem::path> files(std::filesystem::directory_iterator(folder), {});
    // Adding kColumns - 1 rounds the rows up: 7 files give (7 + 4) / 5 = 2 rows.
    engine::Bitmap sheet{kColumns * kWidth, static_cast<int>(files.size() + kColumns - 1) / kColumns * kHeight};
    sheet.rgba.resize(4 * sheet.width * sheet.height);
    int place = 0;
    for (const auto& file : files) {
        // Throws for a file that cannot be read or decoded, so the folder may hold nothing but
        // pictures.
        const engine::Bitmap screen = Shrunk(engine::DecodePicture(base::ReadFile(file).value()).value(), kHeight);
        // Copies row by row, with four bytes to a pixel. Place 6 is row 1, column 1, and so begins
        // at kWidth, kHeight. A screen wider than its column is cut off there, as it would run
        // into its neighbour.
        for (int y = 0; y < screen.height; ++y)
            std::copy_n(&screen.rgba[4 * y * screen.width], 4 * std::min(screen.width, kWidth),
                        &sheet.rgba[4 * ((place / kColumns * kHeight + y) * sheet.width + place % kColumns * kWidth)]);
        ++place;
    }
    return sheet;
}

}  // namespace

// The words in capitals are the arguments of a step, numbered from 0 in the order in which they
// stand in its name.
void AddAvatarSteps(ScriptSteps& steps) {
    steps.Add("begin the life story", [](Player& player, const Words&) {
        // The condition also acts: each time it is asked, it taps away the dialog that is in sight
        // and returns false, until the scene has come. The age dialog is looked for before a plain
        // "Ok".
        player.WaitUntil("the story", [&] {
            if (player.GetGame().scenes.Current() == "CreateCharacterScene") return true;
            if (player.Sees("ageConfirmed")) player.Do("tap ageConfirmed\ntap acceptButton\nwait 0.02");
            else if (player.Sees("\"Ok\"")) player.Do("tap \"Ok\"\nwait 1");
            return false;
        });
    });
    steps.Add("stand by a clothing store that sells DESIGNS",
              [](Player& player, const Words& words) { StandByStore(player, PlayableType::SHOPPING, words.Text(0)); });
    steps.Add("stand by a hairdresser that sells DESIGNS",
              [](Player& player, const Words& words) { StandByStore(player, PlayableType::HOSPITAL, words.Text(0)); });
    steps.Add("try on DESIGN", [](Player& player, const Words& words) { TapCosmetic(player, words[0]); });
    // Waits for one that differs from the last one seen.
    steps.Add("save my new portrait as FILE", [](Player& player, const Words& words) {
        // A reference into the player's memory, so the fingerprint outlasts this step. It is empty
        // at first, so that the first portrait to arrive counts as new.
        std::string& seen = player.remembered["portrait"];
        SpriteRef portrait;
        // The assignment inside the condition keeps the very portrait that was accepted, so the
        // one saved below is not fetched once more.
        player.WaitUntil("a new portrait",
                         [&] { return (portrait = ServersPortrait(player)) && Fingerprint(portrait) != seen; });
        seen = Fingerprint(portrait);
        base::WriteFile(words.Picture(0), EncodePng(portrait->GetBitmap()));
    });
    steps.Add("see a new picture in WIDGET", [](Player& player, const Words& words) {
        // Remembered under the name of the widget, so several widgets can be watched side by side.
        std::string& seen = player.remembered[words[0]];
        player.WaitUntil("a new picture", [&] {
            const engine::Object* object = LookFor(player.GetGame().screen, words[0]).object;
            const auto* image = object ? object->Find<engine::Image>() : nullptr;
            // Stores the present picture and compares it with the one stored before. A change that
            // came between two uses of this step is therefore seen at once, without a wait.
            return image && std::exchange(seen, image->GetPicture()) != image->GetPicture();
        });
    });
    steps.Add("put the pictures of FOLDER on the sheet FILE", [](Player&, const Words& words) {
        base::WriteFile(words.Picture(1), EncodePng(SheetOf(words.Picture(0))));
    });
    steps.AddCondition("my look has DESIGN", [](Player&, const Words& words) {
        return CurrentPlayer() && Has(*CurrentPlayer()->GetUserLookConfig(), words[0]);
    });
    steps.AddCondition("my look contains TEXT", [](Player&, const Words& words) {
        // Scripts write single quotes, which become the double quotes of JSON: 'jawValue':1 is
        // looked for as "jawValue":1. Otherwise the text must match the output of ToJson to the
        // letter.
        return CurrentPlayer() &&
               ToJson(*CurrentPlayer()->GetUserLookConfig()).find(base::Replaced(words.Text(0), "'", "\"")) !=
                   std::string::npos;
    });
    steps.AddCondition("my cash is AMOUNT", [](Player&, const Words& words) {
        return CurrentPlayer() && CurrentPlayer()->Cash() == static_cast<int64_t>(words.Number(0));
    });
    steps.AddCondition("my figure wears DESIGN", [](Player& player, const Words& words) {
        return SomeoneOnTheMapWears(player, false, words[0]);
    });
    steps.AddCondition("another figure wears DESIGN",
                       [](Player& player, const Words& words) { return SomeoneOnTheMapWears(player, true, words[0]); });
}

}  // namespace client
