#pragma once

#include <string>

#include "engine/object.h"

namespace client {

// Keeps the objects made from each template, so that what comes and goes on the map is used again. Give an object
// back by SetActive(false).
class ObjectPoolController {
public:
    // Active if it is new, inactive if it has been used before.
    static engine::Object& GetObject(const std::string& templateName, engine::Object& parent);
    // Placed and active. Position and rotation are the world's.
    static engine::Object& GetObject(const std::string& templateName, engine::Vec3 position, engine::Quat rotation,
                                     engine::Object& parent);
    static void ClearAllPool();  // forgets the objects, but leaves them where they are
};

}  // namespace client
