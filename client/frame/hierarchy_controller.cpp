#include "client/frame/hierarchy_controller.h"

#include <algorithm>

#include "engine/app.h"

using namespace engine;

namespace client {

namespace {

// What an element does wrong when it hears of a change must not keep the stack from changing.
template <class F> void Tell(const Handle<HierarchyableInterface>& element, F&& function) {
    auto* component = dynamic_cast<Component*>(element.Get());
    if (component) component->GetWorld().Guard("open panels", [&] { function(*element); });
}

void SetFocused(const Handle<HierarchyableInterface>& element, bool isFocused) {
    Tell(element, [&](HierarchyableInterface& told) { told.SetFocused(isFocused); });
}

}  // namespace

void HierarchyController::Validate() {
    std::erase_if(hierarchy, [](const auto& entry) { return !entry.second || !entry.second->IsValid(); });
}

int HierarchyController::NumberOfElementsInHierarchy() {
    Validate();
    return static_cast<int>(hierarchy.size());
}

bool HierarchyController::HierarchyContainsKey(std::string_view key) {
    Validate();
    return std::ranges::any_of(hierarchy, [&](const auto& entry) { return entry.first == key; });
}

void HierarchyController::AddToHierarchy(HierarchyableInterface& panel) {
    Validate();
    auto* component = dynamic_cast<Component*>(&panel);
    if (!component) return App::Current().world.logError("an element of the hierarchy has to be a component");
    const Handle<HierarchyableInterface> element(&panel, component);
    SetFocused(element, true);
    for (const auto& [key, other] : std::vector(hierarchy))
        if (other && other->IsFocused() && other.Get() != &panel) SetFocused(other, false);
    hierarchy.emplace_back(component->GetObject().name, element);
}

void HierarchyController::RemoveFromHierarchy(HierarchyableInterface& panel) {
    Validate();
    if (auto* component = dynamic_cast<Component*>(&panel)) SetFocused({&panel, component}, false);
    const auto found = std::ranges::find_if(hierarchy, [&](const auto& entry) { return entry.second.Get() == &panel; });
    if (found != hierarchy.end()) {
        const auto element = found->second;
        hierarchy.erase(found);
        Tell(element, [](HierarchyableInterface& removed) { removed.RemovedFromHierarchy(); });
    }
    if (!hierarchy.empty()) SetFocused(hierarchy.back().second, true);
}

HierarchyableInterface* HierarchyController::GetTopHierarchyElement() {
    Validate();
    return hierarchy.empty() ? nullptr : hierarchy.back().second.Get();
}

void HierarchyController::RemoveTopHierarchyElement() {
    if (auto* top = GetTopHierarchyElement()) RemoveFromHierarchy(*top);
}

}  // namespace client
