#pragma once

#include <filesystem>
#include <string>

namespace client {

// Where templates and stored files lie.
struct QEConfig {
    // Put before a template's name, whose last word finds the file anywhere in content/panels.
    static constexpr const char* MenuPanelTemplateLocation = "";
    static constexpr const char* AlertTemplateLocation = "alerts/";
    static constexpr const char* AlertElementLocation = "alerts/elements/";
    static constexpr const char* AlertActionElementLocation = "alerts/actions/";

    static std::string AssetURL();               // where the AssetController finds its files; ends in "/"
    static std::filesystem::path StoragePath();  // what the game keeps on the device; an exception if it keeps nothing
    static std::filesystem::path AssetStoragePath() { return StoragePath() / "AssetFiles"; }
    static std::filesystem::path DataStoragePath() { return StoragePath() / "Data"; }
};

}  // namespace client
