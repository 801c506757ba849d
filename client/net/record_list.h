#pragma once

#include <algorithm>
#include <unordered_map>
#include <vector>

#include "base/record.h"

namespace client {

template <class T> using ByText = std::unordered_map<std::string, T, base::detail::KeyHash, std::equal_to<>>;

// Loaded records in the order in which they came, found by their ids. Each id has one object, which screens may hold:
// what comes later under the id is copied into it.
template <class T> class RecordList {
public:
    const std::vector<game::Ref<T>>& All() const { return records_; }
    std::size_t size() const { return records_.size(); }
    bool empty() const { return records_.empty(); }
    auto begin() const { return records_.begin(); }
    auto end() const { return records_.end(); }

    game::Ref<T> Find(std::string_view id) const {
        const auto found = byId_.find(id);
        return found == byId_.end() ? nullptr : found->second;
    }

    // True when the record is new.
    bool Merge(const game::Ref<T>& record) {
        const auto [place, isNew] = byId_.try_emplace(std::string(record->ModelId()), record);
        if (isNew) records_.push_back(record);
        else if (place->second != record) place->second->CopyFrom(*record);
        return isNew;
    }

    void Remove(std::string_view id) {
        const auto found = byId_.find(id);
        if (found == byId_.end()) return;
        records_.erase(std::find(records_.begin(), records_.end(), found->second));
        byId_.erase(found);
    }

    template <class Condition> void RemoveIf(Condition goes) {
        std::erase_if(records_, [&](const game::Ref<T>& record) {
            return goes(*record) && byId_.erase(std::string(record->ModelId()));
        });
    }

    void Clear() { *this = {}; }

private:
    std::vector<game::Ref<T>> records_;
    ByText<game::Ref<T>> byId_;
};

}  // namespace client
