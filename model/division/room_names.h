// The names by which the texts of designs ask for a room's values.
#pragma once

#include <cstdint>
#include <span>
#include <string_view>

namespace game {

class RuleContext;
struct ZVBuildingDesign;
struct ZVDivision;

// A room as it is, or as it would be with another design.
struct DesignedRoom {
    const RuleContext& context;
    const ZVDivision& division;
    const ZVBuildingDesign* design;  // may be null
};

struct RoomName {
    std::string_view name;
    int64_t (*valueIn)(const DesignedRoom& room);
};

// In the order in which they are replaced: figures of room and design, then the seven attributes.
std::span<const RoomName> RoomNames();
inline std::span<const RoomName> RoomFigureNames() { return RoomNames().first(RoomNames().size() - 7); }
inline std::span<const RoomName> RoomAttributeNames() { return RoomNames().last(7); }

}  // namespace game
