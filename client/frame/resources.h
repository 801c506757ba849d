#pragma once

#include <filesystem>
#include <map>
#include <optional>
#include <string>

namespace client {

// Where templates and stored files lie.
struct QEConfig {
    // Subfolders of content/panels.
    static constexpr const char* MenuPanelTemplateLocation = "";
    static constexpr const char* AlertTemplateLocation = "alerts/";
    static constexpr const char* AlertElementLocation = "alerts/elements/";
    static constexpr const char* AlertActionElementLocation = "alerts/actions/";

    static std::filesystem::path StoragePath();  // what the game keeps on the device
    static std::filesystem::path AssetStoragePath() { return StoragePath() / "AssetFiles"; }
    static std::filesystem::path DataStoragePath() { return StoragePath() / "Data"; }
};

// Text files by folder and name. A name never leads out of its folder.
class DataHandler {
public:
    static void SaveText(const std::filesystem::path& filePath, const std::string& fileName, const std::string& text);
    static std::optional<std::string> LoadText(const std::filesystem::path& filePath);
};

}  // namespace client
