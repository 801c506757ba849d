// The steps of one room that the player sees already and the server has not yet confirmed. Each shows at once in the
// room's sub-level and the player's cash; they are sent in batches, and a batch that fails is taken back. This lasts
// until its last batch is answered, whatever becomes of the panel.
#pragma once

#include <functional>
#include <memory>
#include <vector>

#include "engine/routine.h"
#include "model/division/division.h"
#include "model/user/user.h"

namespace client {

class SubLevelSteps : public std::enable_shared_from_this<SubLevelSteps> {
public:
    using Done = std::function<void(bool success)>;

    static std::shared_ptr<SubLevelSteps> Of(const game::Ref<game::ZVDivision>& division);
    // The server would judge the room by another sub-level than the one it shows.
    static bool IsUnsettled(const game::Ref<game::ZVDivision>& division);
    explicit SubLevelSteps(game::Ref<game::ZVDivision> division) : division_(std::move(division)) {}

    bool IsOpen() const { return _increasedCount + sentCount_ > 0; }
    void Take();
    void Send(Done done);  // `done` waits for earlier batches too; without any it is called at once
    void DropUnsent();

    std::function<void()> takenBack;  // the room has fewer steps than it showed
    bool isChangingDesign = false;    // which begins the steps anew

private:
    static engine::Routine Watch(std::weak_ptr<SubLevelSteps> steps);
    void NoticeServersLevel();
    void ShowLevel();
    void Answered(int32_t count, bool success);

    const game::Ref<game::ZVDivision> division_;
    int32_t _increasedCount = 0, sentCount_ = 0;
    game::ZVUser::Reservation _currentSubLevelReservedResources;
    int32_t batchNumber_ = 0;     // each has a key of its own, so that no answer releases a later one's cash
    int32_t confirmedLevel_ = 0;  // what the open steps are counted from
    int32_t serversLevel_ = 0;    // as last heard; it may include steps whose answer is still to come
    int32_t shownLevel_ = 0;
    bool hasFailed_ = false;
    std::vector<Done> waiting_;
    engine::RoutineHandle watching_;
};

}  // namespace client
