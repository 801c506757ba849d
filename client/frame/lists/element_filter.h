#pragma once

#include <vector>

#include "base/record.h"
#include "engine/component.h"
#include "engine/signal.h"

namespace client {

// What a filter may look at of a list's element: its record, if it has one. Overload it beside your own element types.
template <class T> const base::Record* RecordOf(const T& element) {
    if constexpr (std::is_convertible_v<const T&, base::Ref<const base::Record>>) return element.get();
    else return nullptr;
}

// A panel that narrows lists.
class ElementFilter : public engine::Component {
public:
    engine::Signal FiltersChangedDelegate;  // each list joins its reload

    // Which of the elements pass, in their order. Elements that are no records come as null.
    virtual std::vector<bool> Passing(const std::vector<const base::Record*>& elements) = 0;
};

}  // namespace client
