/*
 * Answers the lookups of a rule context from the lists that a test fills itself. Each search walks
 * its list from the front: a single lookup returns the first match or null, the others a filtered
 * list that may be empty.
 */
#include "model/testing/test_context.h"

#include "model/division.h"
#include "model/place.h"
#include "model/user.h"

namespace game {

Ref<ZVPlace> TestContext::FindPlace(std::string_view googlePlaceId) const {
    for (const auto& place : places)
        if (std::string_view(place->googlePlaceId) == googlePlaceId) return place;
    return nullptr;
}

Ref<ZVDivision> TestContext::FindDivision(std::string_view divisionId) const {
    for (const auto& division : divisions)
        if (std::string_view(division->divisionId) == divisionId) return division;
    return nullptr;
}

std::vector<Ref<ZVDivision>> TestContext::DivisionsOfPlace(std::string_view googlePlaceId) const {
    // Filters a copy, so the context's own list stays whole and in order.
    auto found = divisions;
    std::erase_if(found, [&](const auto& one) { return std::string_view(one->googlePlaceId) != googlePlaceId; });
    return found;
}

std::vector<Ref<ZVDivision>> TestContext::CurrentUserDivisions() const {
    auto found = divisions;
    // Without a user every division is dropped, and the result is empty.
    std::erase_if(found, [&](const auto& one) { return !user || one->ownerId != user->userId; });
    return found;
}

}  // namespace game
