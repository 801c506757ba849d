#include "api/economy/market_service.h"
#include "base/texts.h"
#include "client/economy/market/sell_item_details.h"
#include "client/frame/alerts/standard_alerts.h"
#include "client/frame/text/translate.h"
#include "client/net/api_controller.h"
#include "client/net/current.h"
#include "model/user/user.h"

namespace client {

using namespace engine;
using namespace game;

using Pad = SellItemDigiPadController;

namespace {

constexpr int32_t kHours = 24, kCancelKey = 9, kZeroKey = 10, kOkKey = 11;

// Twice what the player has.
int64_t HighestPrice() {
    constexpr int64_t kEnough = std::numeric_limits<int64_t>::max() / 4;
    const ZVUser* player = CurrentPlayer();
    return player ? 2 * (std::min(player->Cash(), kEnough) + std::min(player->Savings(), kEnough)) : 0;
}

int64_t KeyOf(Pad::DigitType type, int64_t digit = 0) { return digit << 32 | static_cast<int64_t>(type); }

}  // namespace

void Pad::Bind(Binder& binder) {
    BIND(binder, displayText, currencyInfoText, &Pad::CurrencyTypeSelected, &Pad::KeyboardButtonClicked);
}

void Pad::OnEnable() { CurrencyTypeSelected(static_cast<int32_t>(CurrencyType::Cash)); }

void Pad::CurrencyTypeSelected(int32_t index) {
    _currencyType = static_cast<CurrencyType>(index);
    const std::string start = "Enter the amount of money you want to ";
    currencyInfoText->SetText(Translate(_currencyType == CurrencyType::Gem
                                            ? start + "<color=#EA6837><i>" + Translate("Gem") + "</i></color>"
                                            : start + "<color=#CA68E7><i>" + Translate("Cash") + "</i></color>"));
}

void Pad::KeyboardButtonClicked(int32_t index) { DigiDataProcess(ButtonItemToDigiDate(index)); }

int64_t Pad::ButtonItemToDigiDate(int32_t index) {
    switch (index) {
        case kCancelKey: return KeyOf(DigitType::Cancel);
        case kZeroKey: return KeyOf(DigitType::Number, 0);
        case kOkKey: return KeyOf(DigitType::Ok);
        default: return KeyOf(DigitType::Number, index + 1);
    }
}

void Pad::DigiDataProcess(int64_t value) {
    const auto type = static_cast<DigitType>(static_cast<int32_t>(value));
    const int64_t shown = ParseWhole(displayText->Text()).value_or(0);
    if (type == DigitType::Cancel) return displayText->SetText("0");
    if (type == DigitType::Ok) {
        if (shown > 0) SellItemForPrice(shown);
        return;
    }
    constexpr int64_t kHighest = std::numeric_limits<int64_t>::max();
    const int64_t typed = shown > kHighest / 10 - 1 ? kHighest : shown * 10 + (value >> 32);
    displayText->SetText(std::to_string(std::min(typed, HighestPrice())));
}

void Pad::SellItemForPrice(int64_t price) {
    if (!userItem) return;
    PutItemOnSaleRequest request;
    request.userItemId = userItem->userItemId;
    request.quantity = 1;
    request.expiredInHours = kHours;
    request.currencyType = _currencyType;
    request.totalPrice = price;
    const auto answered = [](const PutItemOnSaleResponse&, ApiState state) {
        if (state == ApiState::Success) AlertController::ShowBasicAlert("Auction House", "Item is listed on market");
    };
    APIController::Instance()->PrivateApiRoutine(api::putItemOnSale, request, answered);
    MenuPanelController::CloseAllMenuPanels();
}

}  // namespace client
