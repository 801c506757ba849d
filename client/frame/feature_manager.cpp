#include "client/frame/feature_manager.h"

#include "engine/template.h"

namespace client {

namespace {
constexpr const char* kVersion = "1.0";
}

std::string Configuration::AppVersion() { return kVersion + ("." + std::to_string(BuildInfo::ANDROID_BUILD_NUMBER)); }

}  // namespace client
