// Answers may overtake each other, and each tells how things stood when the server gave it. What a newer request has
// told or changed stays as it is when an older one is answered at last. No answer waits for another.
#pragma once

#include <cstdint>
#include <functional>
#include <map>
#include <string>
#include <string_view>
#include <vector>

namespace base {
class Record;
}

namespace client {

class AnswerOrder {
public:
    // Around all that an answer does. Requests are numbered as they were sent. What comes outside, such as a message,
    // counts as the latest. One that only reads may have been read before an older one made its change, so it keeps
    // nothing of that back.
    void Begin(uint64_t request, bool onlyReads, uint64_t oldestUnderWay);
    void End();

    // Whether to take over what is told now of a whole record, or of anything else that has a kind and a name.
    bool IsNews(std::string_view kind, std::string_view id);
    bool IsNews(const base::Record& record);  // always, when it has no id

    // Whether no other change of the player was under way while this was asked: one that is told whole may lack it.
    bool IsUndisturbed() const { return newestChange_ <= now_ && oldestUnderWay_ > now_; }

    // An older change was answered last, and what the player had then was left out. The server may have made that
    // change last all the same: only a new question tells.
    bool isPurseDoubtful = false;

    // Changes a part of a record. When an older answer brings the whole record later, the part is changed again.
    void Change(const base::Record& record, std::function<void()> change);
    void ChangeAgain();  // after records have been taken over

private:
    struct PartialChange {
        uint64_t request;
        std::string record;
        std::function<void()> make;
    };
    static constexpr uint64_t kLatest = UINT64_MAX;

    std::map<std::string, uint64_t, std::less<>> told_;  // the newest request that has told of it
    std::vector<PartialChange> changes_;                 // by request
    uint64_t now_ = kLatest, oldestUnderWay_ = kLatest;
    uint64_t newestChange_ = 0;  // the newest request that may have changed something, and was answered
    bool isRemembered_ = false;  // an older answer may still come
};

}  // namespace client
