#include "client/net/device_identity.h"

#include <random>

#include "design/storage_names.h"
#include "engine/app.h"

namespace client {

namespace {

// Some devices report a short row of one character in the place of an id.
bool IsUsable(const std::string& key) {
    return !key.empty() && (key.size() > 15 || key.find_first_not_of(key.front()) != key.npos);
}

std::string NewGuid() {
    std::random_device random;
    std::string guid = "xxxxxxxx-xxxx-xxxx-xxxx-xxxxxxxxxxxx";
    for (char& digit : guid)
        if (digit == 'x') digit = "0123456789abcdef"[random() % 16];
    return guid;
}

}  // namespace

std::string DeviceKeyHelper::GetDeviceKey() {
    engine::App& app = engine::App::Current();
    std::string key = app.settings.Text("DeviceKey");
    if (key.empty()) key = app.deviceId;
    app.settings.SetText("DeviceKey", key);
    if (!IsUsable(key)) {
        key = app.settings.Text("GUID");
        if (key.empty()) key = NewGuid();
        app.settings.SetText("GUID", key);
    }
    app.settings.Save();
    return key;
}

std::string DeviceKeyHelper::GetDeviceKeyHash() {
    return game::CryptographyHelper::CreateMD5("reports:" + GetDeviceKey()).substr(0, 12);
}

}  // namespace client
