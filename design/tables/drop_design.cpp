/*
 * Finds what replaces a removed design, given its old id and its type.
 */
#include "design/tables/drop_design.h"

namespace game {

Ref<const ZVDeletedDesignIdMappingDesign> ListExtensions::FindByOriginalDesignId(
    const Dict<ZVDeletedDesignIdMappingDesign>& mappings, std::string_view originalDesignId, DeletedDesignType type) {
    const auto* mapping = mappings.Find(originalDesignId);
    // An entry of another type, or one holding null, counts as no mapping.
    return mapping && *mapping && (*mapping)->deletedDesignType == type ? *mapping : nullptr;
}

}  // namespace game
