// While a request is under way, the player's stacks show as if it were paid already.
#include <algorithm>

#include "design/costs/cost_reward.h"
#include "model/user/user.h"
#include "model/user/user_items.h"

namespace game {
namespace {

using Element = ClientReservedResources::ClientReservedResourceElement;

// A template so that it serves both the list being edited and the const one being summed. Gives
// end() if the stack has no element.
template <class Elements> auto FindElement(Elements& elements, const Text& userItemId) {
    return std::find_if(elements.begin(), elements.end(),
                        [&](const Element& element) { return element.UserItemId == userItemId; });
}

}  // namespace

// Sums the reserved amount anew from all reservations instead of adjusting it, so calling this
// twice does no harm. Call it after reservations_ has changed.
void ZVUser::ShowReservations(ZVUserItem& stack) const {
    stack.reserved = ClientReservedResourceCount(stack);
    stack.Update();
}

// Books an amount of one stack under a key. A reservation holds one element per stack, so booking
// 5 after 30 gives 5 when replacing and 35 otherwise. A null item changes nothing and returns
// null.
ZVUser::Reservation ZVUser::ReserveClientResource(const Ref<ZVUserItem>& item, std::string_view key, int64_t value,
                                                  ReleaseMode releaseMode, bool replaceIfExists) {
    if (!item) return nullptr;
    Ref<ClientReservedResources>& reservation = reservations_.Edit()[std::string(key)];
    if (!reservation) {
        reservation = std::make_shared<ClientReservedResources>();
        reservation->Key = key;
    }
    reservation->CurrentReleaseMode = releaseMode;

    auto& elements = reservation->ClientReservedResourceElements;
    const auto element = FindElement(elements, item->userItemId);
    if (element == elements.end()) elements.push_back({item->userItemId, value});
    else element->Value = replaceIfExists ? value : WrapAdd(element->Value, value);

    BringBackWithheld(item->userItemId);  // the new amount may be less
    // A stack that is still withheld is not found here, so bringing it back has to come first.
    if (const auto held = GetUserItemByIUserItemId(item->userItemId)) ShowReservations(*held);
    ++ModelVersion;
    return reservation;
}

// Returns the result for the last item only. Null can therefore mean that earlier items were
// booked, and the key must still be released.
ZVUser::Reservation ZVUser::ReserveClientResource(const CostRewardObject& cost, std::string_view key,
                                                  ReleaseMode releaseMode, bool replaceIfExists) {
    Reservation last;
    for (const auto& item : cost.allItems) {
        if (!item) continue;
        const auto stack = GetUserItemByItemDesignId(item->itemDesignId);
        last = ReserveClientResource(stack, key, item->count, releaseMode, replaceIfExists);
    }
    return last;
}

ZVUser::Reservation ZVUser::ReserveClientResource(CurrencyType type, std::string_view key, int64_t value,
                                                  ReleaseMode releaseMode, bool replaceIfExists) {
    if (type != CurrencyType::Cash && type != CurrencyType::Gem) return nullptr;
    return ReserveClientResource(GetUserItemByItemDesignId(type == CurrencyType::Cash ? "cash" : "gem"), key, value,
                                 releaseMode, replaceIfExists);
}

void ZVUser::ReleaseReservedClientResource(std::string_view key) {
    const auto* found = reservations_.Find(key);
    if (!found) return;
    // Keeps the reservation alive, since found points into the map that is about to lose it.
    const Reservation released = *found;
    // Erased before the loop because the counts below are summed over reservations_, and would
    // otherwise still include the released amounts.
    reservations_.Edit().erase(released->Key);
    for (const Element& element : released->ClientReservedResourceElements) {
        BringBackWithheld(element.UserItemId);
        if (const auto stack = GetUserItemByIUserItemId(element.UserItemId)) ShowReservations(*stack);
    }
    ++ModelVersion;
}

void ZVUser::BringBackWithheld(const Text& userItemId) {
    const auto stack = FindByUserItemId(withheld_, userItemId);
    // Returns only with at least one unit left to show: 2 stored and 2 reserved stays hidden, 2
    // stored and 1 reserved comes back.
    if (!stack || WrapSubtract(stack->storedCount, ClientReservedResourceCount(*stack)) < 1) return;
    userItems.Edit()[userItemId.str()] = stack;
    withheld_.Edit().erase(userItemId.str());
}

// Adds up what each key holds of this stack. Values may be negative, which raises the visible
// count.
int64_t ZVUser::ClientReservedResourceCount(const ZVUserItem& item) const {
    int64_t count = 0;
    for (const auto& [key, reservation] : reservations_) {
        const auto& elements = reservation->ClientReservedResourceElements;
        const auto element = FindElement(elements, item.userItemId);
        if (element != elements.end()) count = WrapAdd(count, element->Value);
    }
    return count;
}

}  // namespace game
