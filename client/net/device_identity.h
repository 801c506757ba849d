#pragma once

#include <string>

namespace client {

struct DeviceKeyHelper {
    // What the server knows this device by; made at the first call and kept. Whoever has it can claim the account, so
    // it goes to the game server alone.
    static std::string GetDeviceKey();
    // For a device that has lost its password: with a new key the server takes it for a new device.
    static void ReplaceDeviceKey();
    // Tells devices apart without giving the key away, for crash reports.
    static std::string GetDeviceKeyHash();

    // Each server has its own key and password, so that none can spoil or learn another's. This setting names the
    // server of the present run; it is empty for the game's own, whose address changes from run to run.
    static constexpr const char* kServerSetting = "otherServer";
    static std::string ForThisServer(const std::string& name);
};

}  // namespace client
