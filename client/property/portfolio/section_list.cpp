#include "client/property/portfolio/section_list.h"

#include "client/frame/alerts/standard_alerts.h"
#include "client/frame/menu_panel.h"
#include "client/frame/rules.h"
#include "client/frame/text/translate.h"
#include "client/net/api_controller.h"
#include "client/net/data_controller.h"
#include "design/tables/item_design.h"

namespace client {

using namespace engine;
using namespace game;
using Self = DivisionSectionScrollPanelController;

void Self::FakeCachePropertyCurrentRent() {
    for (const EntryRef& entry : entries_)
        if (entry->IsCollectable()) FakeCacheCurrentRent(*entry);
}

void Self::FakeCollectRents() {
    if (GetObject().IsActiveInTree()) Run(MiniDelayForFakeCollectRent());
}

Routine Self::MiniDelayForFakeCollectRent() {
    const std::vector<EntryRef> entries = entries_;  // one may be sold meanwhile
    for (const EntryRef& entry : entries)
        if (entry->state == RoomEntry::State::Normal && FakeCollectRent(*entry)) co_await Seconds(0.2);
}

// ---- Sending an item

void Self::UpdateToPutInItemMode(Ref<ZVUserItem> item) {
    currentUserItem = std::move(item);
    RedrawAll();
}

bool Self::Fits(const ZVDivision& room) const {
    const auto design = currentUserItem->ItemDesign(Rules());
    return design && room.AvailableSpace(Rules()) >= design->itemSpace;
}

void Self::SetSending(bool isSending) {
    isSending_ = isSending;
    RedrawAll();
}

void Self::SendItem(const Ref<ZVDivision>& room) {
    if (isSending_) return;
    if (currentUserItem->count() <= 0 || !Fits(*room)) {
        MenuPanelController::CloseAllMenuPanels();
        return AlertController::ShowBasicAlert(Translate("Ouch"), Translate("Something went wrong, please try again"));
    }
    SetSending(true);
    const std::string news =
        Translate("Your {0} has been sent to {1}", Translate(currentUserItem->ItemDesign(Rules())->itemName),
                  room->address ? room->address->address.str() : "");
    const auto answered = [list = Handle(this), news](auto, bool success, int) {
        if (list && !success) list->SetSending(false);
        if (!success) return;
        if (auto* panel = list ? list->GetObject().FindInParents<MenuPanel>() : nullptr; panel && panel->IsShown())
            panel->CloseMenu();
        AlertController::ShowBasicAlert(Translate("Item Send"), news);
    };
    const auto one = std::make_shared<MovingItemWithCount>();
    one->userItemId = currentUserItem->userItemId;
    one->count = 1;
    // The store outlasts the panel, which may be closed before the answer is there.
    APIController::Instance()->UpdateDivisionItems({one}, base::Empty, room, {*DataController::Instance(), answered});
}

}  // namespace client
