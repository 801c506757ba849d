// Reading and writing whole files, and names from outside as file names.
#pragma once

#include <filesystem>
#include <optional>
#include <string>
#include <string_view>

namespace base {

// Nothing when there is no such file or it cannot be read.
std::optional<std::string> ReadFile(const std::filesystem::path& file);

// Replaces the file as a whole: a crash leaves the old one or the new one. Other accounts cannot read it. Missing
// folders are made. False when the disk refuses; then the old one stays.
bool WriteFile(const std::filesystem::path& file, std::string_view content);

// The file inside `folder` for a name that others chose, such as a server's id. Different names give different files.
std::filesystem::path FileFor(const std::filesystem::path& folder, std::string_view name);

// `folder / path`, or nothing when that would lie outside of `folder`.
std::optional<std::filesystem::path> Inside(const std::filesystem::path& folder, std::string_view path);

}  // namespace base
