// The kinds of stores and cash points that have a marker on the map. All that tells them apart stands in one table.
#pragma once

#include <span>

#include "model/map/playable_location.h"

namespace client {

struct MarkerKind {
    // Without a door, a tap on the marker opens at once what is inside.
    struct Door {
        const char* button;  // a key of the theme
        const char* invitation;
        const char* description;
    };

    game::PlayableType type;
    const char* name;   // in scripts: "tap the marker of a grocery store"
    const char* title;  // of a place without a name of its own
    const char* icon;
    const char* badge;  // the theme's look behind the icon, also of the door's awning
    Door door;
    void (*open)(base::Ref<game::ZVPlayableLocation> place);

    bool HasDoor() const { return door.button; }
};

std::span<const MarkerKind> MarkerKinds();
const MarkerKind* MarkerKindOf(
    const game::ZVPlayableLocation& place);  // the first of its kinds; null: it has no marker

inline bool HasType(const game::ZVPlayableLocation& place, game::PlayableType type) {
    return std::ranges::count(place.types, type) > 0;
}

}  // namespace client
