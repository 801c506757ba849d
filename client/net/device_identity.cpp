#include "client/net/device_identity.h"

#include <random>

#include "design/names/storage_names.h"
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
    const std::string keySetting = ForThisServer("DeviceKey"), guidSetting = ForThisServer("GUID");
    std::string key = app.settings.Text(keySetting);
    if (key.empty() && IsUsable(app.deviceId)) {
        const std::string id = ForThisServer(app.deviceId);
        key = id == app.deviceId ? id : game::CryptographyHelper::CreateMD5(id);
    }
    app.settings.SetText(keySetting, key);
    if (!IsUsable(key)) {
        key = app.settings.Text(guidSetting);
        if (key.empty()) key = NewGuid();
        app.settings.SetText(guidSetting, key);
    }
    app.settings.Save();
    return key;
}

void DeviceKeyHelper::ReplaceDeviceKey() {
    engine::Settings& settings = engine::App::Current().settings;
    settings.SetText(ForThisServer("DeviceKey"), NewGuid());
    settings.Save();
}

std::string DeviceKeyHelper::ForThisServer(const std::string& name) {
    const std::string server = engine::App::Current().settings.Text(kServerSetting);
    return server.empty() ? name : name + '@' + game::CryptographyHelper::CreateMD5(server);
}

std::string DeviceKeyHelper::GetDeviceKeyHash() {
    return game::CryptographyHelper::CreateMD5("reports:" + GetDeviceKey()).substr(0, 12);
}

}  // namespace client
