#include "engine/services/reports.h"

#include <ctime>
#include <fstream>

namespace engine {

namespace {

constexpr std::uintmax_t kLargestFile = 4 << 20;  // bytes
constexpr std::size_t kLatest = 200;

std::filesystem::path In(const std::filesystem::path& folder, const char* name) {
    return folder.empty() ? folder : folder / name;
}

std::string Print(const Analytics::Value& value) {
    if (const auto* text = std::get_if<std::string>(&value)) return *text;
    if (const auto* whole = std::get_if<long>(&value)) return std::to_string(*whole);
    return std::to_string(std::get<double>(value));
}

}  // namespace

void ReportFile::Write(const std::string& line) const {
    if (file_.empty()) return;
    std::error_code ignored;
    std::filesystem::create_directories(file_.parent_path(), ignored);
    if (std::filesystem::file_size(file_, ignored) > kLargestFile && !ignored)
        std::filesystem::rename(file_, file_.string() + ".old", ignored);
    char time[32];
    const std::time_t now = std::time(nullptr);
    std::strftime(time, sizeof time, "%FT%TZ ", std::gmtime(&now));
    std::ofstream file(file_, std::ios::app);
    using std::filesystem::perms;
    std::filesystem::permissions(file_, perms::owner_read | perms::owner_write, ignored);  // it names the player
    file << time << line << '\n';
}

Analytics::Analytics(const std::filesystem::path& folder) : file_(In(folder, "analytics.log")) {}

void Analytics::Log(const std::string& event, const Parameters& parameters) {
    std::string line = "event " + event;
    for (const auto& [name, value] : parameters) line += " " + name + "=" + Print(value);
    Add(std::move(line));
}

void Analytics::Add(std::string line) {
    file_.Write(line);
    if (latest_.size() == kLatest) latest_.erase(latest_.begin());
    latest_.push_back(std::move(line));
}

CrashReports::CrashReports(const std::filesystem::path& folder) : file_(In(folder, "crashes.log")) {}

void CrashReports::Report(const std::string& message) {
    ++count_;
    std::string line = message;
    for (const auto& [name, value] : keys_) line += " [" + name + "=" + value + "]";
    file_.Write(line);
}

}  // namespace engine
