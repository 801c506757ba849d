#include "client/cells/portrait.h"

#include "client/frame/feature_manager.h"
#include "client/frame/rules.h"
#include "client/frame/text/translate.h"
#include "design/storage_names.h"
#include "design/tenant_design.h"
#include "model/division.h"
#include "model/user.h"

namespace client {

namespace {

const game::ZVUser* ApplyingFriend(const game::ZVTenantDesign& design) {
    const auto* applicant = dynamic_cast<const game::ZVFriendTenantDesign*>(&design);
    return applicant ? applicant->stickedFriendUser.get() : nullptr;
}

}  // namespace

void Portrait::Clear() {
    if (download_) download_->Invalidate();
    SetPicture("");
}

void Portrait::ShowPlayer(const std::string& userId) {
    Clear();
    const SpriteHandler handler = WhenSpriteLoaded(GetObject(), [this](const SpriteRef& sprite) { SetSprite(sprite); });
    download_ = handler;
    AssetBundlerLoader::Instance()->LoadSprite(game::S3StorageHelper::GetAvatarUrl(FeatureManager::AssetUrl, userId),
                                               handler);
}

void Portrait::ShowAsset(game::Ref<const game::ZVAssetDesign> picture) {
    Clear();
    download_ = AssetBundlerLoader::Show(*this, std::move(picture));
}

void ApplyImageOn(Portrait& image, const game::ZVTenantDesign& design, const game::ZVDivision* home) {
    if (const game::ZVUser* user = ApplyingFriend(design)) return image.ShowPlayer(user->userId.str());
    if (home && design.HasDesignTag("friendtenant")) return image.ShowPlayer(home->friendTenantUserId.str());
    image.ShowAsset(design.ZvIconAssetDesign(Rules()));
}

std::string NameOfTenant(const game::ZVTenantDesign& design, const game::ZVDivision* home) {
    if (const game::ZVUser* user = ApplyingFriend(design)) return user->userName.str();
    if (home && design.HasDesignTag("friendtenant")) return home->friendTenantUserName.str();
    return Translate(design.tenantDesignName);
}

}  // namespace client
