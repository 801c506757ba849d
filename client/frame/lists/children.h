#pragma once

#include "engine/object.h"

namespace client {

// Makes room for new content. Children tagged "DoNotDestroy" stay.
inline void DestroyChildObjects(engine::Object& parent) {
    for (const auto& child : parent.Children())
        if (child->tag != "DoNotDestroy") child->Destroy();
}

}  // namespace client
