// Look-ups in lists of records. The server may send null among them: nothing here trips over it.
#pragma once

#include <algorithm>

#include "base/values.h"

namespace game {

// The first record that passes; null when there is none.
template <class T, class Test> Ref<T> FindFirst(const Shared<std::vector<Ref<T>>>& records, const Test& test) {
    const auto found =
        std::find_if(records.begin(), records.end(), [&](const Ref<T>& record) { return record && test(*record); });
    return found == records.end() ? nullptr : *found;
}

// All records that pass, in their order.
template <class T, class Test> std::vector<Ref<T>> Select(const std::vector<Ref<T>>& records, const Test& test) {
    std::vector<Ref<T>> selected;
    std::copy_if(records.begin(), records.end(), std::back_inserter(selected),
                 [&](const Ref<T>& record) { return record && test(*record); });
    return selected;
}

// The held record that stands for the incoming one takes its values; without one, the incoming is added itself.
template <class T, class Key> void Merge(Shared<std::vector<Ref<T>>>& held, const Ref<T>& incoming, Key T::* key) {
    const auto same = FindFirst(held, [&](const T& record) { return record.*key == incoming.get()->*key; });
    if (same) same->CopyFrom(*incoming);
    else held.Edit().push_back(incoming);
}

inline bool Contains(const List<Text>& ids, std::string_view id) {
    return std::any_of(ids.begin(), ids.end(), [&](const Text& own) { return std::string_view(own) == id; });
}

inline void Append(List<Text>& ids, const List<Text>& newIds) {
    if (newIds.empty()) return;
    const std::vector<Text> added = newIds.Get();  // both may be the same list
    ids.Edit().insert(ids.Edit().end(), added.begin(), added.end());
}

}  // namespace game
