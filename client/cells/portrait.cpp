#include "client/cells/portrait.h"

#include "client/frame/rules.h"
#include "client/frame/text/translate.h"
#include "client/net/current.h"
#include "design/tables/tenant_design.h"
#include "model/division/division.h"
#include "model/user/user.h"

using namespace engine;

namespace client {

namespace {

const game::ZVUser* ApplyingFriend(const game::ZVTenantDesign& design) {
    const auto* applicant = dynamic_cast<const game::ZVFriendTenantDesign*>(&design);
    return applicant ? applicant->stickedFriendUser.get() : nullptr;
}

bool IsPlayer(const std::string& userId) { return CurrentPlayer() && CurrentPlayer()->userId == userId; }

}  // namespace

void Portrait::Clear() {
    if (download_) download_->Invalidate();
    isStandIn_ = false;
    SetPicture("");
}

void Portrait::ShowPlayer(const std::string& userId) {
    Clear();
    const auto handler = std::make_shared<SpriteHandler::element_type>(
        GetObject(), [this, userId](const SpriteRef& sprite, const std::string&, bool, int) {
            const SpriteRef face = sprite || !IsPlayer(userId) ? sprite : ownFace.lock();
            isStandIn_ = !face;
            if (face) SetSprite(face);
            else SetPicture(StandInFace(userId));
        });
    download_ = handler;
    AssetBundlerLoader::Instance()->LoadFace(userId, handler);
}

void Portrait::ShowAsset(game::Ref<const game::ZVAssetDesign> picture) {
    Clear();
    download_ = AssetBundlerLoader::Show(*this, std::move(picture));
}

void Portrait::Draw(Canvas& canvas, Area area) {
    Image::Draw(canvas, isStandIn_ ? area.Inset(area.width * .12f) : area);
}

std::string StandInFace(std::string_view userId) {
    static constexpr const char* kFaces[] = {"🧑🏻",
                                             "🧑🏼",
                                             "🧑🏽",
                                             "🧑🏾",
                                             "🧑🏿",
                                             "🧑🏻‍🦰",
                                             "🧑🏽‍🦱",
                                             "🧑🏿‍🦱",
                                             "👱🏼",
                                             "🧑🏼‍🦳",
                                             "🧓🏻",
                                             "🧓🏾"};
    std::uint32_t sum = 0;
    for (const unsigned char byte : userId) sum = sum * 31 + byte;
    return kFaces[sum % std::size(kFaces)];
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
