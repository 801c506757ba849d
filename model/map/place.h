// A building of the real world, in whose rooms players trade.
#pragma once

#include "model/map/location.h"

namespace game {

struct ZVBuildingDesign;
struct ZVDivision;
struct ZVUserItem;

struct ZVPlace : Record {
    FIELDS(ZVPlace, Record,
        (Text,                       googlePlaceId)
        (uint64_t,                   regionCellId)  // the S2 cell of level 13 around the place
        (Text,                       mapBoxId)
        (Text,                       name)
        (Ref<ZVAddress>,             address)
        (Ref<ZVPlaceSize>,           placeSize)
        (Ref<ZVLocation>,            location)
        (PlaceType,                  placeType)
        (PlaceUsageType,             placeUsageType)
        (Text,                       buildingDesignId)
        (int32_t,                    floorCount)
        (int32_t,                    divisionPerFloor)
        (List<ZVRoomCard>,           soldRooms, Empty)        // owned by players
        (List<ZVSystemHoldRoomCard>, systemHoldRooms, Empty)  // owned by the system landlord; none is in both lists
        (Text,                       representerId)           // whose face the map shows on the building
        (Text,                       exploredByUserId)
        (Date,                       exploredDate)
        (Date,                       lastVerifiedDate)
        (List<ZVPlaceVerifier>,      verifiers, Empty)
        (int64_t,                    likes)
    )

    std::string_view ModelId() const override { return googlePlaceId; }
    Ref<const ZVBuildingDesign> ZvBuildingDesign(const RuleContext& context) const;
    // "High-rise" to "Single", translated.
    std::string BuildingType() const;

    // ---- The rooms that have a record. All in the order in which they were loaded, unless sorted

    std::vector<Ref<ZVDivision>> Divisions(const RuleContext& context) const;
    // From the highest floor down, on each floor by number.
    std::vector<Ref<ZVDivision>> SortedDivisions(const RuleContext& context) const;
    // Null when there is no record.
    Ref<ZVDivision> DivisionForFloor(const RuleContext& context, int32_t floor, int32_t roomNumber) const;
    std::vector<Ref<ZVDivision>> CurrentUserDivisions(const RuleContext& context) const;
    std::vector<Ref<ZVDivision>> UserPlacesOfUser(const RuleContext& context, std::string_view userId) const;
    int32_t CurrentUserShare(const RuleContext& context) const;
    int32_t OtherUserShare(const RuleContext& context) const;
    // The name of an owner; empty without one.
    std::string representUser(const RuleContext& context) const;
    std::vector<Ref<ZVUserItem>> AllBuildingItems(const RuleContext& context) const;
    // Stacks, whatever their size.
    int32_t ItemCount(const RuleContext& context, std::string_view itemDesignId) const;

    // ---- All rooms: free, sold to players or held by the system landlord

    int32_t TotalDivisionCount() const;
    // Not sold to players.
    int32_t AvailableShare() const;
    bool IsRoomSold(int32_t floor, int32_t roomNumber) const;
    // The card of a room that the system landlord holds; null for all others.
    Ref<ZVSystemHoldRoomCard> IsRoomDuzurover(int32_t floor, int32_t roomNumber) const;
    std::vector<Ref<ZVSystemHoldRoomCard>> DoesFloorHaveDuzurover(int32_t floor) const;
    // How many rooms of the floor are free; never negative.
    int32_t DoesFloorHaveUnsoldRooms(int32_t floor) const;

    // ---- What to offer to the player

    // The first free room, else one that the system holds, else 1.
    int32_t GetCheapestRoomNumberAvailableInFloor(int32_t floor) const;
    int32_t CheapestAvailableFloor(const RuleContext& context) const;
    int64_t PriceForUser(const RuleContext& context, int32_t floor, int32_t roomNumber, int64_t& locationDistanceDuty,
                         int64_t& stampDutyForUser) const;
};

}  // namespace game
