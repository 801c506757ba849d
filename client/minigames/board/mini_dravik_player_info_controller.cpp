#include "client/minigames/board/mini_dravik_player_info_controller.h"

#include "client/assets/asset_bundler_loader.h"
#include "client/frame/feature_manager.h"
#include "client/frame/text/formatting.h"
#include "client/minigames/board/counting.h"
#include "design/names/storage_names.h"

namespace client {

using namespace engine;

namespace {
using Self = MiniDravikPlayerInfoController;
}

// Whoever has no picture keeps the drawn face.
void Self::SetUpViewOfUser(game::Ref<game::ZVUser> user) {
    playerUser = std::move(user);
    nameText->SetText(playerUser->userName.str());
    const auto arrived = [this](const SpriteRef& picture) { playerImage->SetSprite(picture); };
    AssetBundlerLoader::Instance()->LoadSprite(
        game::S3StorageHelper::GetAvatarUrl(FeatureManager::AssetUrl, playerUser->userId),
        WhenSpriteLoaded(GetObject(), arrived));
}

Routine Self::Count(int64_t number) {
    co_await CountFigure(GetWorld(), cashNumber, number,
                         [this](int64_t shown) { cashText->SetText(ToFormattedString(shown)); });
    cashNumber = number;
}

void Self::ShowRoundEffect(bool isOwnTurn) {
    ShowDiceImage(isOwnTurn);
    profileInfoBlock->SetActive(!isOwnTurn);
    barInfoBlock->SetActive(!isOwnTurn);
}

void Self::Bind(Binder& binder) {
    BIND(binder, nameText, cashText, playerImage, diceImg, profileInfoBlock, barInfoBlock);
}

}  // namespace client
