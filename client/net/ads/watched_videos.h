#pragma once

#include "client/frame/game_scene_controller.h"

namespace client {

// In the place of those who sell videos: tells the server of each one that was watched, until it has heard. Meanwhile
// the device remembers them.
class WatchedVideos : public SingletonBehaviour<WatchedVideos> {
public:
    static void Add(const std::string& customer, const std::string& purpose);
    // False once the player has had all that this earns on a day.
    static bool DoMoreEarn(const std::string& purpose);

    void OnUpdate(const engine::Frame& frame) override;

private:
    void Tell(const std::string& setting, const std::string& purpose);

    double notBefore_ = 0;  // seconds of real time
};

}  // namespace client
