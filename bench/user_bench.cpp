// A player with a full inventory: 400 stacks, 40 tasks.
#include <benchmark/benchmark.h>

#include "base/json.h"
#include "model/testing/test_context.h"
#include "model/user/impacted_user_data.h"
#include "model/user/user.h"
#include "model/user/user_items.h"
#include "model/user/user_tasks.h"

using namespace game;

namespace {

// Takes every notification and does nothing, so that a merge is timed without the work of its
// listeners.
struct NoReceiver : ImpactReceiver {
    void NewDataReceived(const List<ZVAchievement>&) override {}
    void NewDataReceived(const List<ZVDropping>&) override {}
    void NewDataReceived(const Ref<ZVUserUberJobPool>&) override {}
    void NewUJournalMessageReceieve(const List<ZVUserInBoxMessage>&) override {}
    void TaskComplete(const Ref<ZVUserTask>&) override {}
};

// The id depends on the number alone, so a second Stack(7, ...) means the same stack as the first.
// Number 399, the last of a player's 400, is the cash; the others are design0 to design398.
Ref<ZVUserItem> Stack(int number, int64_t count) {
    auto stack = std::make_shared<ZVUserItem>();
    stack->userItemId = "9f1c22aa-stack-" + std::to_string(number);
    stack->itemDesignId = number == 399 ? "cash" : "design" + std::to_string(number);
    stack->storedCount = count;
    return stack;
}

Ref<ZVUser> MakePlayer() {
    auto user = std::make_shared<ZVUser>();
    List<ZVUserItem> stacks;
    for (int i = 0; i < 400; ++i) stacks.Edit().push_back(Stack(i, 1000));
    user->NewUserItemDataReceieve(stacks);
    for (int i = 0; i < 40; ++i) {
        auto task = std::make_shared<ZVUserTask>();
        task->taskDesignId = "task" + std::to_string(i);
        user->userTasks.Edit().push_back(task);
    }
    return user;
}

void CopyPlayer(benchmark::State& state) {
    // Two separate players with equal contents, so the target already has every id that is copied.
    const auto from = MakePlayer(), to = MakePlayer();
    for (auto _ : state) to->CopyFrom(*from);
}
BENCHMARK(CopyPlayer);

// Three stacks and a task, as most answers bring them.
void MergeChanges(benchmark::State& state) {
    TestContext context;
    NoReceiver receiver;
    const auto user = MakePlayer();
    ImpactedUserData changes;
    // Numbers 7, 200 and 399 are among the player's stacks, the last being the cash, so the
    // changes meet existing entries.
    changes.impactedUserItems = {Stack(7, 5), Stack(200, 1), Stack(399, 50)};
    // A clone, so that the player's task is not merged with itself.
    changes.impactedUserTasks = {Clone(**user->userTasks.begin())};
    for (auto _ : state) user->UserImpactComesIn(context, receiver, &changes);
}
BENCHMARK(MergeChanges);

void ReadVisibleCounts(benchmark::State& state) {
    const auto user = MakePlayer();
    // Never released here, so the counts are read while a part of the cash is reserved.
    user->ReserveClientResource(CurrencyType::Cash, "taxi", 10, ReleaseMode::OnAnyAPIState, true);
    for (auto _ : state) {
        int64_t sum = 0;
        for (const auto& [id, stack] : user->userItems) sum += stack->count();
        // Keeps the compiler from dropping the sum, and the loop with it.
        benchmark::DoNotOptimize(sum);
    }
}
BENCHMARK(ReadVisibleCounts);

void ReserveAndRelease(benchmark::State& state) {
    const auto user = MakePlayer();
    // Reserved and released under the same key in each round, so that reservations do not pile up.
    for (auto _ : state) {
        user->ReserveClientResource(CurrencyType::Cash, "taxi", 10, ReleaseMode::OnAnyAPIState, true);
        user->ReleaseReservedClientResource("taxi");
    }
}
BENCHMARK(ReserveAndRelease);

}  // namespace
