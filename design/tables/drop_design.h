// What the server scatters on the map, and which designs replace removed ones. Players never load these tables.
#pragma once

#include "base/random.h"
#include "design/design_table.h"
#include "model/enums.h"

namespace game {

struct ZVDroppingDesign : DesignRow {
    FIELDS(ZVDroppingDesign, DesignRow,
        (Text,         droppingDesignId)
        (Text,         droppingDesignName)
        (DroppingType, droppingType)
        (int32_t,      checkInternalInSeconds)  // the interval, under its name on the wire
        (Text,         conditionString)
        (Text,         objectDesignId)
        (PlayableType, dropToPlayableType)
        (double,       withInDistance)
        (int32_t,      quantity)
        (int32_t,      countPerPick)
        (int32_t,      expiredInSeconds)
        (double,       droppingChance)
    )
    std::string_view ModelId() const override { return droppingDesignId; }
};

struct ZVDeletedDesignIdMappingDesign : DesignRow {
    FIELDS(ZVDeletedDesignIdMappingDesign, DesignRow,
        (Text,              mappingId)
        (Text,              originalDesignId)
        (Text,              newDesignId)
        (DeletedDesignType, deletedDesignType)
    )
    std::string_view ModelId() const override { return mappingId; }
};

namespace ListExtensions {

using namespace base::ListExtensions;

// The mappings are kept by original id. Null when there is none of the type.
Ref<const ZVDeletedDesignIdMappingDesign> FindByOriginalDesignId(const Dict<ZVDeletedDesignIdMappingDesign>& mappings,
                                                                 std::string_view originalDesignId,
                                                                 DeletedDesignType type);

}  // namespace ListExtensions

}  // namespace game
