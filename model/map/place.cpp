/*
 * Answers questions about one building from two sources: the room cards that the place itself
 * carries, and the division records that the context has loaded. A room on neither card list is
 * free, and that rule carries the counts per floor and the choice of what to offer. The methods
 * change nothing and work out their answers anew on each call, so a change to the lists or to the
 * loaded records shows at once.
 */
#include "model/map/place.h"

#include <algorithm>

#include "base/numbers.h"
#include "base/translate.h"
#include "design/formulas/formulas.h"
#include "design/tables/building_design.h"
#include "model/division/division.h"
#include "model/rule_context.h"
#include "model/user/user.h"
#include "model/user/user_items.h"

namespace game {
namespace {

// Counts cards, so a room listed twice counts twice; null cards are skipped.
int32_t CountOnFloor(const auto& cards, int32_t floor) {
    return int32_t(
        std::count_if(cards.begin(), cards.end(), [&](const auto& card) { return card && card->floor == floor; }));
}

// Null for a floor without held rooms.
Ref<ZVSystemHoldRoomCard> CheapestHeld(const std::vector<Ref<ZVSystemHoldRoomCard>>& cards) {
    // Reads both cards without a null check, so the list must hold no nulls, as
    // DoesFloorHaveDuzurover ensures. Among equal prices the first stays.
    const auto isCheaper = [](const auto& a, const auto& b) { return a->buyBackPrice < b->buyBackPrice; };
    const auto cheapest = std::min_element(cards.begin(), cards.end(), isCheaper);
    return cheapest == cards.end() ? nullptr : *cheapest;
}

}  // namespace

// One message tells a whole region what the system asks, so each buyer adds the own duty. Without it, a room that a
// friend has bought and sold back would be had for a fraction.
int64_t ZVSystemHoldRoomCard::PriceForUser(const RuleContext& context, int64_t& stampDutyForUser) const {
    stampDutyForUser =
        Formulas::StampDutyOf(context, buyBackPrice, context.CurrentUser(), context.CurrentUserDivisions());
    return WrapAdd(buyBackPrice, stampDutyForUser);
}

std::string ZVPlace::BuildingType() const {
    return Translate(floorCount >= 9   ? "High-rise"
                     : floorCount >= 5 ? "Mid-rise"
                     : floorCount >= 2 ? "Low-rise"
                                       : "Single");
}

std::vector<Ref<ZVDivision>> ZVPlace::Divisions(const RuleContext& context) const {
    return context.DivisionsOfPlace(googlePlaceId);
}

std::vector<Ref<ZVDivision>> ZVPlace::SortedDivisions(const RuleContext& context) const {
    auto divisions = Divisions(context);
    const auto key = [](const auto& division) {
        const auto& card = division->roomCard;
        // The floor is negated so that floor 3 (-3) sorts before floor 1 (-1), and widened first,
        // as the lowest int32_t cannot be negated in 32 bits. A record without a card gets (0, 0)
        // and so comes after all floors above 0.
        return card ? std::pair(-int64_t(card->floor), card->roomNumber) : std::pair<int64_t, int32_t>();
    };
    std::stable_sort(divisions.begin(), divisions.end(), [&](const auto& a, const auto& b) { return key(a) < key(b); });
    return divisions;
}

Ref<ZVDivision> ZVPlace::DivisionForFloor(const RuleContext& context, int32_t floor, int32_t roomNumber) const {
    for (auto& division : Divisions(context))
        if (division->roomCard && division->roomCard->Is(floor, roomNumber)) return division;
    return nullptr;
}

std::vector<Ref<ZVDivision>> ZVPlace::CurrentUserDivisions(const RuleContext& context) const {
    const ZVUser* user = context.CurrentUser();
    return user ? UserPlacesOfUser(context, user->userId) : std::vector<Ref<ZVDivision>>();
}

std::vector<Ref<ZVDivision>> ZVPlace::UserPlacesOfUser(const RuleContext& context, std::string_view userId) const {
    auto divisions = Divisions(context);
    std::erase_if(divisions, [&](const auto& division) { return std::string_view(division->ownerId) != userId; });
    return divisions;
}

int32_t ZVPlace::CurrentUserShare(const RuleContext& context) const {
    return int32_t(CurrentUserDivisions(context).size());
}

int32_t ZVPlace::OtherUserShare(const RuleContext& context) const {
    return int32_t(Divisions(context).size()) - CurrentUserShare(context);
}

std::string ZVPlace::representUser(const RuleContext& context) const {
    const auto divisions = Divisions(context);
    return divisions.empty() ? std::string() : divisions.front()->ownerName.str();
}

std::vector<Ref<ZVUserItem>> ZVPlace::AllBuildingItems(const RuleContext& context) const {
    std::vector<Ref<ZVUserItem>> items;
    for (const auto& division : Divisions(context))
        for (const auto& item : division->buildingItems)
            if (item) items.push_back(item);
    return items;
}

int32_t ZVPlace::ItemCount(const RuleContext& context, std::string_view itemDesignId) const {
    const auto items = AllBuildingItems(context);
    return int32_t(std::count_if(items.begin(), items.end(), [&](const auto& item) {
        return std::string_view(item->itemDesignId) == itemDesignId;
    }));
}

int32_t ZVPlace::TotalDivisionCount() const { return WrapMultiply(floorCount, divisionPerFloor); }

// Rooms held by the system still count as available: of 12 rooms with 3 sold and 1 held, 9 are
// left.
int32_t ZVPlace::AvailableShare() const { return WrapSubtract(TotalDivisionCount(), int32_t(soldRooms.size())); }

bool ZVPlace::IsRoomSold(int32_t floor, int32_t roomNumber) const {
    return std::any_of(soldRooms.begin(), soldRooms.end(),
                       [&](const auto& card) { return card && card->Is(floor, roomNumber); });
}

Ref<ZVSystemHoldRoomCard> ZVPlace::IsRoomDuzurover(int32_t floor, int32_t roomNumber) const {
    for (const auto& card : systemHoldRooms)
        if (card && card->Is(floor, roomNumber)) return card;
    return nullptr;
}

std::vector<Ref<ZVSystemHoldRoomCard>> ZVPlace::DoesFloorHaveDuzurover(int32_t floor) const {
    std::vector<Ref<ZVSystemHoldRoomCard>> cards;
    for (const auto& card : systemHoldRooms)
        if (card && card->floor == floor) cards.push_back(card);
    return cards;
}

int32_t ZVPlace::DoesFloorHaveUnsoldRooms(int32_t floor) const {
    // In 64 bits, so that neither the sum nor the difference can overflow. With 4 rooms, 3 sold
    // and 1 held, nothing is left; more cards than rooms also gives 0.
    const int64_t taken = int64_t(CountOnFloor(soldRooms, floor)) + CountOnFloor(systemHoldRooms, floor);
    return Saturate<int32_t>(std::max<int64_t>(divisionPerFloor - taken, 0));
}

int32_t ZVPlace::GetCheapestRoomNumberAvailableInFloor(int32_t floor) const {
    for (int32_t room = 1; room <= divisionPerFloor; ++room)
        if (!IsRoomSold(floor, room) && !IsRoomDuzurover(floor, room)) return room;
    // With no free room, the first held card in list order decides, whatever its price.
    const auto held = DoesFloorHaveDuzurover(floor);
    return held.empty() ? 1 : held.front()->roomNumber;
}

// Visits floor 2 to the top and then floor 1, and returns at once when a floor has a free room.
// Until then it remembers the cheapest held room and stops early at one that the player can pay.
// With 5000 asked on floor 2 and 3000 on floor 3, and no duty, cash of 6000 ends at floor 2, while
// 4000 or 1000 leads to floor 3.
int32_t ZVPlace::CheapestAvailableFloor(const RuleContext& context) const {
    // Without rooms no floor could end the loop early, and it would run through the whole
    // floorCount.
    if (divisionPerFloor < 1) return 1;
    const ZVUser* user = context.CurrentUser();
    const int64_t cash = user ? user->Cash() : 0;
    int32_t best = 1;
    int64_t lowestPrice = -1;
    const auto floorAt = [&](int32_t visit) { return visit < floorCount ? visit + 1 : 1; };  // the ground floor last
    for (int32_t visit = 1; visit <= floorCount; ++visit) {
        const int32_t floor = floorAt(visit);
        if (CountOnFloor(soldRooms, floor) == divisionPerFloor) continue;
        if (DoesFloorHaveUnsoldRooms(floor) > 0) return floor;
        const auto held = CheapestHeld(DoesFloorHaveDuzurover(floor));
        // lowestPrice comes only from rooms that the player could not pay, so a room that asks as
        // much or more is passed over, as is one priced below 1.
        if (!held || held->buyBackPrice < 1 || (lowestPrice != -1 && held->buyBackPrice >= lowestPrice)) continue;
        best = floor;
        int64_t stampDuty = 0;
        // The duty counts here but not in lowestPrice. The cash must exceed the sum; an equal
        // amount does not stop the search.
        if (held->PriceForUser(context, stampDuty) < cash) break;
        lowestPrice = held->buyBackPrice;
    }
    return best;
}

int64_t ZVPlace::PriceForUser(const RuleContext& context, int32_t floor, int32_t roomNumber,
                              int64_t& locationDistanceDuty, int64_t& stampDutyForUser) const {
    // Cleared first because the branch for a held room does not set the distance duty.
    locationDistanceDuty = stampDutyForUser = 0;
    if (const auto held = IsRoomDuzurover(floor, roomNumber)) return held->PriceForUser(context, stampDutyForUser);
    // The room number does not enter into this price, only the floor does.
    return Formulas::SalePriceFor(context, *this, floor, context.CurrentUser(), context.CurrentUserDivisions(),
                                  MetresToPlayer(context, location.get()), locationDistanceDuty, stampDutyForUser);
}

}  // namespace game
