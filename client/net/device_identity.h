#pragma once

#include <string>

namespace client {

struct DeviceKeyHelper {
    // What the server knows this device by; made at the first call and kept. Whoever has it can claim the account, so
    // it goes to the game server alone.
    static std::string GetDeviceKey();
    // Tells devices apart without giving the key away, for crash reports.
    static std::string GetDeviceKeyHash();
};

}  // namespace client
