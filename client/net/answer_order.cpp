#include "client/net/answer_order.h"

#include <algorithm>

#include "base/record_table.h"

namespace client {

namespace {

std::string NameOf(std::string_view kind, std::string_view id) { return std::string(kind) + ' ' + std::string(id); }

}  // namespace

void AnswerOrder::Begin(uint64_t request, bool onlyReads, uint64_t oldestUnderWay) {
    now_ = request;
    oldestUnderWay_ = oldestUnderWay;
    isRemembered_ = !onlyReads && oldestUnderWay < request;
    if (!onlyReads) newestChange_ = std::max(newestChange_, request);
}

// What is older than all that is still to come cannot be overtaken any more.
void AnswerOrder::End() {
    const auto isSettled = [this](uint64_t request) { return request < oldestUnderWay_; };
    std::erase_if(told_, [&](const auto& record) { return isSettled(record.second); });
    std::erase_if(changes_, [&](const PartialChange& change) { return isSettled(change.request); });
    now_ = oldestUnderWay_ = kLatest;
    isRemembered_ = false;
}

bool AnswerOrder::IsNews(std::string_view kind, std::string_view id) {
    if (!isRemembered_ && told_.empty()) return true;
    const std::string record = NameOf(kind, id);
    const auto told = told_.find(record);
    if (told != told_.end() && told->second > now_) return false;
    if (!isRemembered_) return true;
    told_[record] = now_;
    std::erase_if(changes_, [&](const auto& change) { return change.record == record && change.request <= now_; });
    return true;
}

bool AnswerOrder::IsNews(const base::Record& record) {
    return record.ModelId().empty() || IsNews(record.Type().name, record.ModelId());
}

void AnswerOrder::Change(const base::Record& record, std::function<void()> change) {
    const std::string name = NameOf(record.Type().name, record.ModelId());
    const auto told = told_.find(name);
    if (told != told_.end() && told->second > now_) return;
    change();
    ChangeAgain();
    if (!isRemembered_) return;
    const auto place = std::ranges::upper_bound(changes_, now_, {}, &PartialChange::request);
    changes_.insert(place, {now_, name, std::move(change)});
}

void AnswerOrder::ChangeAgain() {
    for (const PartialChange& change : changes_)
        if (change.request > now_) change.make();
}

}  // namespace client
