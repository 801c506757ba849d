#include "client/map/drops/item_object_streamer.h"

#include "client/map/drops/droppings.h"
#include "client/net/data_controller.h"

namespace client {

using namespace engine;

namespace {

constexpr int kNewObjectsPerFrame = 1;  // each looks for a free spot

}  // namespace

DropItemObjectCache::DropItemObjectCache(base::Ref<game::ZVDropping> item, const Map& map) : Item(std::move(item)) {
    Locate(map);
}

void DropItemObjectCache::Locate(const Map& map) {
    if (Item->location) Position = map.ToScene(LatLng{Item->location->lat, Item->location->lng});
}

base::UtcTime DropItemObjectCache::ExpireDate() const {
    if (datedVersion_ != Item->ModelVersion) expireDate_ = DroppingItemComponent::ExpireDateOf(*Item);
    datedVersion_ = Item->ModelVersion;
    return expireDate_;
}

// ---- The register

void ItemObjectStreamer::OnCreate() {
    map_.originMoved.Connect(*this, [this](Vec3 by) { FollowOrigin(by); });
}

void ItemObjectStreamer::FollowOrigin(Vec3 by) {
    for (const auto& object : GetObject().Children()) object->position += by;
    for (auto& [id, cache] : handles) cache.Locate(map_);
    slack_ = 0;
}

void ItemObjectStreamer::RegisterZVDropping(const DropItemObjectCache& cache) {
    handles.try_emplace(cache.Item->droppingId.str(), cache);
    slack_ = 0;
}

ItemObjectStreamer::Handles::iterator ItemObjectStreamer::Find(const DroppingItemComponent& item) {
    const auto found = handles.find(item.zvDroppingModel->ModelId());
    return found != handles.end() && found->second.object.Get() == &item ? found : handles.end();
}

void ItemObjectStreamer::Cleanup(const DroppingItemComponent& item) {
    if (const auto found = Find(item); found != handles.end()) handles.erase(found);
}

void ItemObjectStreamer::Forget(std::string_view droppingId) {
    const auto found = handles.find(droppingId);
    if (found == handles.end()) return;
    // One that sleeps would never wake up to end.
    if (const auto& item = found->second.object; item && !item->GetObject().IsActive())
        DestroyObject(found->second, ObjectStreamingMode::Destroy);
    handles.erase(found);
}

void ItemObjectStreamer::Clear() { handles.clear(); }

void ItemObjectStreamer::ForgetUnstored() {
    const auto& stored = DataController::Instance()->AllDroppingItems();
    std::erase_if(handles, [&](const auto& one) { return !one.second.object && !stored.Find(one.first); });
}

bool ItemObjectStreamer::PutBack(const DroppingItemComponent& item) {
    const auto found = Find(item);
    if (found == handles.end() || std::exchange(found->second.wasPutBack, true)) return false;
    found->second.object = {};
    slack_ = 0;
    return true;
}

int ItemObjectStreamer::itemActive() const {
    const auto isActive = [](const auto& one) {
        return one.second.object && one.second.object->GetObject().IsActive();
    };
    return static_cast<int>(std::ranges::count_if(handles, isActive));
}

int ItemObjectStreamer::gameObjectsTotal() const {
    return static_cast<int>(std::ranges::count_if(handles, [](const auto& one) { return one.second.object.Exists(); }));
}

// ---- Objects

DroppingItemComponent& ItemObjectStreamer::CreateItemObjectInMainScene(const DropItemObjectCache& cache) {
    Object& object = GetObject().AddChild("DroppingItem");
    object.position = cache.Position;
    auto& item = object.Add<DroppingItemComponent>(droppings_, cache.Item);
    item.MakeInvisible();
    std::erase_if(droppings_.allDroppingItems, [](const auto& other) { return !other; });
    droppings_.allDroppingItems.emplace_back(item);
    return item;
}

// These two answer false if it has to wait.
bool ItemObjectStreamer::CreateObject(DropItemObjectCache& cache) {
    if (cache.object) {
        cache.object->GetObject().SetActive(true);
        return true;
    }
    if (newObjects_ == kNewObjectsPerFrame || !map_.IsComplete()) return false;
    ++newObjects_;
    cache.object = CreateItemObjectInMainScene(cache);
    return true;
}

bool ItemObjectStreamer::DestroyObject(DropItemObjectCache& cache, ObjectStreamingMode mode) {
    if (!cache.object) return true;
    if (cache.object->IsBeingFetched()) return false;
    if (mode == ObjectStreamingMode::Deactivate) {
        cache.object->GetObject().SetActive(false);
        return true;
    }
    std::erase(droppings_.allDroppingItems, cache.object);
    cache.object->GetObject().Destroy();
    return true;
}

void ItemObjectStreamer::OnUpdate(const Frame&) {
    if (std::exchange(prevStreamMode, StreamingMode) != StreamingMode) {
        for (auto& [id, cache] : handles) DestroyObject(cache, ObjectStreamingMode::Destroy);
        slack_ = 0;
    }
    if (std::exchange(prevMaxDistance_, MaxDistance) != MaxDistance) slack_ = 0;
    if (const glm::vec2 middle = To2D(player->position); glm::distance(middle, streamedAt_) >= slack_) Stream(middle);
}

void ItemObjectStreamer::Stream(glm::vec2 middle) {
    const base::UtcTime now = DataController::Instance()->UtcNow();
    std::erase_if(handles, [&](const auto& one) { return !one.second.object && one.second.ExpireDate() < now; });
    streamedAt_ = middle;
    slack_ = MaxDistance;
    newObjects_ = 0;
    for (auto& [id, cache] : handles) {
        const float distance = glm::distance(middle, cache.Position2D());
        const bool isDone = distance < MaxDistance ? CreateObject(cache) : DestroyObject(cache, StreamingMode);
        slack_ = std::min(slack_, isDone ? std::abs(distance - MaxDistance) : 0);
    }
}

}  // namespace client
