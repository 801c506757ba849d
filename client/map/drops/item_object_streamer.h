#pragma once

#include <map>
#include <optional>
#include <string>

#include "engine/maps/map.h"
#include "model/map/droppings.h"

namespace client {

class DroppingItemComponent;
class Droppings;

enum class ObjectStreamingMode { Deactivate = 0, Destroy = 1 };  // what happens to an object out of range

inline glm::vec2 To2D(engine::Vec3 point) { return {point.x, point.z}; }

// A drop, whether it has an object or not.
struct DropItemObjectCache {
    DropItemObjectCache(base::Ref<game::ZVDropping> item, const engine::Map& map);
    void Locate(const engine::Map& map);  // again whenever the origin has moved
    glm::vec2 Position2D() const { return To2D(Position); }
    base::UtcTime ExpireDate() const;

    base::Ref<game::ZVDropping> Item;
    engine::Vec3 Position;
    engine::Handle<DroppingItemComponent> object;
    bool wasPutBack = false;

private:
    mutable base::UtcTime expireDate_;
    mutable std::optional<int64_t> datedVersion_;  // of the record, when its date was read
};

// Knows all drops of the regions around, and gives objects to those near the player. They are its object's children.
class ItemObjectStreamer : public engine::Component {
public:
    ItemObjectStreamer(Droppings& droppings, engine::Map& map) : droppings_(droppings), map_(map) {}

    float MaxDistance = 350;  // metres along the ground
    ObjectStreamingMode StreamingMode = ObjectStreamingMode::Destroy;
    engine::Handle<engine::Object> player;

    void RegisterZVDropping(const DropItemObjectCache& cache);  // an id that is known already is ignored
    DroppingItemComponent& CreateItemObjectInMainScene(const DropItemObjectCache& cache);

    // After these the drop never comes again; an object that it has is left to end by itself.
    void Cleanup(const DroppingItemComponent& item);
    void Forget(std::string_view droppingId);
    void Clear();
    void ForgetUnstored();  // those that the store has let go
    // After a pick-up that failed: the drop gets a new object, but only once. False: it does not.
    bool PutBack(const DroppingItemComponent& item);

    std::size_t Count() const { return handles.size(); }
    int itemActive() const;
    int gameObjectsTotal() const;

    void OnCreate() override;
    void OnUpdate(const engine::Frame&) override;

private:
    using Handles = std::map<std::string, DropItemObjectCache, std::less<>>;  // by the drop's id

    Handles::iterator Find(const DroppingItemComponent& item);
    void Stream(glm::vec2 middle);
    bool CreateObject(DropItemObjectCache& cache);
    bool DestroyObject(DropItemObjectCache& cache, ObjectStreamingMode mode);
    void FollowOrigin(engine::Vec3 by);

    Droppings& droppings_;
    engine::Map& map_;
    Handles handles;
    ObjectStreamingMode prevStreamMode = ObjectStreamingMode::Destroy;
    float prevMaxDistance_ = 0;
    // Nothing enters or leaves the range until the player is `slack_` metres from where they last were.
    glm::vec2 streamedAt_{0};
    float slack_ = 0;
    int newObjects_ = 0;  // in this frame
};

}  // namespace client
