// A session without a server, for samples and tests: the game's own designs and a made-up player.
//
//     DataController& data = UseSampleData();
//     data.NewDataReceived(room);
//
// Requests stay unanswered; a test answers them with a FakeServer (client/testing).
#pragma once

#include "client/net/data_controller.h"

namespace client {

inline constexpr const char* kSampleUserId = "player-1";

// In the running game. A second call finds everything as the first one left it.
DataController& UseSampleData(const std::string& userName = "Mira Chen");

// What a server would answer.
const std::string& SampleDesignsJson();
game::Ref<game::JwtLoginResponse> SampleLogin(const game::Designs& designs, const std::string& userName);

}  // namespace client
