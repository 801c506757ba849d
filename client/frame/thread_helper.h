#pragma once

#include <functional>

#include "client/frame/game_scene_controller.h"

namespace client {

// Starts workers and carries their results back. Scene objects and records belong to the main thread; a worker gets
// copies of what it needs.
class ThreadHelper : public SingletonBehaviour<ThreadHelper> {
public:
    // Runs `action` on a thread of its own. What it throws is reported.
    static void InvokeActionAsync(std::function<void()> action);
    // From any thread. Actions run in the order in which they came, next frame at the latest; what they send runs in
    // the same frame.
    static void SendToMainThread(std::function<void()> action);

    void OnUpdate(const engine::Frame& frame) override;
    void SingletonAwake() override { isInUse_ = true; }
    void OnDestroy() override;  // waits for the workers

private:
    bool isInUse_ = false;  // not a later copy, which goes at once
};

// Waits for routines: co_await Yielders::GetRandomFloat(10, 50);
class Yielders {
public:
    static engine::EndOfFrame EndOfFrame() { return {}; }
    static engine::Routine PhysicsStep(const engine::Object& object);  // the next one of the space around it
    static engine::Seconds Get(float seconds) { return engine::Seconds(seconds); }
    // From (min + 1) to max hundredths of a second, 3 s at most: things that start together do not move in step.
    static engine::Seconds GetRandomFloat(int min, int max);
};

}  // namespace client
