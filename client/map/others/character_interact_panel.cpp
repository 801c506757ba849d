#include "client/map/others/character_interact_panel.h"

#include "client/cells/item_pictures.h"
#include "client/cells/level_asked.h"
#include "client/cells/portrait.h"
#include "client/frame/alerts/standard_alerts.h"
#include "client/frame/rules.h"
#include "client/frame/text/translate.h"
#include "client/map/hud/main_scene_ui_controller.h"
#include "client/map/others/other_players.h"
#include "client/map/pinned.h"
#include "client/net/current.h"
#include "client/net/data_controller.h"
#include "design/tables/item_design.h"
#include "model/others/shared_user.h"
#include "model/others/social.h"
#include "model/user/user.h"

namespace client {

using namespace engine;

namespace {

// Who is hit must be able to see where it comes from.
bool IsSeenBy(const game::Text& userId) {
    const game::ZVUser& player = *CurrentPlayer();
    if (player.locationSharingType != game::LocationSharingType::SharedWithFriends)
        return player.locationSharingType == game::LocationSharingType::SharedWithWorld;
    return std::ranges::any_of(DataController::Instance()->Friendships().All(), [&](const auto& friendship) {
        return friendship->TheOtherUserId(player.userId) == userId && friendship->IsFollowEachOther();
    });
}

// Otherwise the player has been told why not.
bool MayThrow(const game::ZVUserItem& item, const game::Text& targetUserId) {
    const auto design = item.ItemDesign(Rules());
    const auto effect = design ? design->GetAdditionalObject<game::ItemEffectCaster>() : nullptr;
    if (!CurrentPlayer() || !effect) return false;
    if (!CurrentPlayer()->IsMeetRequirement(Rules(), effect->usageRequirementString)) {
        const int32_t level = LevelAskedBy(effect->usageRequirementString.str());
        AlertController::ShowBasicAlert(Translate("Not yet"), level > 0 ? Translate("Reach level {0} first.", level)
                                                                        : Translate("You cannot use this item yet."));
        return false;
    }
    if (IsSeenBy(targetUserId)) return true;
    AlertController::ShowBasicAlert(Translate("They can't see you"),
                                    Translate("Let everybody see where you are first, in the settings."));
    return false;
}

}  // namespace

// ---- The list

void MiniUIPanelUsableItemCellController::Bind(Binder& binder) {
    ScrollCell::Bind(binder);
    BIND(binder, name_, image_);
}

void MiniUIPanelUsableItemCellController::UpdateCell(const game::Ref<game::ZVUserItem>& item, int) {
    itemModel = item;
    const auto design = item->ItemDesign(Rules());
    name_->SetText(
        Fill("{0}<times>x{1}</times>", TextBlock::Escape(design ? design->itemName.str() : ""), item->count()));
    design ? ApplyItemOn(*image_, *design) : ShowPicture(*image_, "");
}

void MiniUIPanelScrollPanelController::Bind(Binder& binder) {
    BaseScrollPanelController::Bind(binder);
    BIND(binder, scroll_, emptyHint_);
}

void MiniUIPanelScrollPanelController::UpdateItems(Items items) {
    constexpr float kMostHeight = 118;  // two rows and a half, so that one sees that there are more
    data_ = std::move(items);
    ReloadData();
    emptyHint_->SetActive(data_.empty());
    scroll_->GetObject().SetActive(!data_.empty());
    scroll_->GetRect().SetPreferred({-1, std::min(kMostHeight, contentContainer->GetRect()->Preferred(1, 0))});
    scroll_->SetPosition(0);
}

void MiniUIPanelScrollPanelController::CellClicked(BaseScrollCellController& cell) {
    const auto* usable = dynamic_cast<MiniUIPanelUsableItemCellController*>(&cell);
    if (usable && ItemSelectedDelegate) ItemSelectedDelegate(*usable->itemModel);
}

// ---- The panel

CharacterInteractPanelController& CharacterInteractPanelController::Make(Object& layer) {
    auto& panel = *MakePinned("CharacterInteractPanel", layer).Find<CharacterInteractPanelController>();
    panel.CloseButtonClicked();
    if (const auto hud = MainSceneUIController::instance) {
        hud->CharacterClicked.Connect(panel, [&panel](ZVCharacterController& other) { panel.UpdateCharacter(other); });
        hud->smallUICleared.Connect(panel, [&panel] { panel.CloseButtonClicked(); });
    }
    return panel;
}

void CharacterInteractPanelController::Bind(Binder& binder) {
    BIND(binder, scrollPanelController_, userImage_, userNameText_, suburbText_, card_,
         &CharacterInteractPanelController::CloseButtonClicked);
}

void CharacterInteractPanelController::UpdateCharacter(ZVCharacterController& character) {
    if (!CurrentPlayer()) return;
    myModel_ = character;
    GetObject().SetActive(true);

    MiniUIPanelScrollPanelController::Items usable;
    for (const auto& [id, item] : CurrentPlayer()->userItems)
        if (const auto design = item->ItemDesign(Rules()); design && design->IsUsableOnPlayer()) usable.push_back(item);
    scrollPanelController_->UpdateItems(std::move(usable));
    scrollPanelController_->ItemSelectedDelegate = [this](const game::ZVUserItem& item) { ItemSelected(item); };

    const game::ZVSharedUserData& user = *character.myModel;
    userNameText_->SetText(user.userName.str());
    suburbText_->SetText(user.nameAddressData ? user.nameAddressData->suburb.str() : "");
    userImage_->ShowPlayer(user.userId.str());
    Animator::Of(*card_).Play("open");
}

// The card stands over the character's head, and keeps on the screen.
void CharacterInteractPanelController::Follow() {
    constexpr float kEdge = 8, kBelowHud = 64;
    if (!myModel_ || !myModel_->IsOnMap()) return CloseButtonClicked();
    const Vec3 seen = SeenAt(myModel_->GetObject().position);
    GetObject().alpha = seen.z > 0;
    GetRect().touchThrough = !(seen.z > 0);
    if (!(seen.z > 0)) return;
    Pin(GetObject(), {seen.x, seen.y});

    const Vec2 screen = GetRect().GetScreen().Size(), size = card_->GetRect()->Size();
    const float side = size.x / 2 + kEdge, head = SeenAt(myModel_->Top()).y;
    GetObject().position = {std::max(side, std::min(seen.x, screen.x - side)) - seen.x,
                            std::max(0.f, std::min(head, screen.y - size.y - kBelowHud)) - seen.y, 0};
}

void CharacterInteractPanelController::ItemSelected(const game::ZVUserItem& item) {
    if (myModel_ && !MayThrow(item, myModel_->myModel->userId)) return;
    if (myModel_ && OtherPlayers::instance)
        OtherPlayers::instance->SendCasterFromCurrentPlayerToTarget(*myModel_, item);
    CloseButtonClicked();
}

}  // namespace client
