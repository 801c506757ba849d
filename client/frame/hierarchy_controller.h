#pragma once

#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "engine/handle.h"

namespace client {

// What can lie on the stack of open things. Only components can.
class HierarchyableInterface {
public:
    virtual ~HierarchyableInterface() = default;
    virtual bool IsFocused() const = 0;
    virtual void SetFocused(bool isFocused) = 0;
    virtual void RemovedFromHierarchy() = 0;
    virtual bool IsValid() const = 0;  // false once its object is gone
};

// The stack of open menu panels and overlays. The top one has the focus, and the back key closes it.
class HierarchyController {
public:
    template <class T> static std::vector<T*> GetHierarchyElements() {  // the bottom one first
        Validate();
        std::vector<T*> result;
        for (const auto& [key, element] : hierarchy)
            if (T* found = dynamic_cast<T*>(element.Get())) result.push_back(found);
        return result;
    }
    static int NumberOfElementsInHierarchy();
    static bool HierarchyContainsKey(std::string_view key);  // name of an element's object when it was added

    static void AddToHierarchy(HierarchyableInterface& panel);
    static void RemoveFromHierarchy(HierarchyableInterface& panel);
    static HierarchyableInterface* GetTopHierarchyElement();
    static void RemoveTopHierarchyElement();

private:
    static void Validate();
    inline static std::vector<std::pair<std::string, engine::Handle<HierarchyableInterface>>> hierarchy;
};

}  // namespace client
