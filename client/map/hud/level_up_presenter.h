// Presents each new level: those that were reached since the last visit once the player has arrived, others when
// their message comes. Only a contract's stamp and the pose before the new house are not covered.
#pragma once

#include <deque>
#include <set>
#include <string>

#include "base/record.h"
#include "engine/component.h"

namespace game {
struct ZVUserInBoxMessage;
}

namespace client {

class LevelUpPresenter : public engine::Component {
public:
    using Message = base::Ref<game::ZVUserInBoxMessage>;
    static constexpr double kSecondsApart = 2.25;

    static void OnLevelUpMessage(const Message& message);                   // at once
    static void WaitFor(engine::Object& contract) { awaited_ = contract; }  // until it is gone
    static void ShowRegisterPrompt();
    static void ShowReviewPrompt();

    void OnStart() override;

private:
    void Add(const Message& message);
    engine::Routine ShowLevelUpPanels();
    static bool IsBuying();

    inline static engine::Handle<engine::Object> awaited_;
    std::deque<Message> waiting_;
    std::set<std::string> known_;  // message ids
    engine::RoutineHandle showing_;
    bool hasArrived_ = false;
};

}  // namespace client
