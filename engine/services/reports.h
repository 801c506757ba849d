#pragma once

#include <filesystem>
#include <map>
#include <string>
#include <variant>
#include <vector>

namespace engine {

// A file that grows by a line for each report, up to a size; then it starts over, keeping the one before.
class ReportFile {
public:
    explicit ReportFile(std::filesystem::path file) : file_(std::move(file)) {}  // empty: nothing is written
    void Write(const std::string& line) const;

private:
    std::filesystem::path file_;
};

// What players do, counted without asking them. This stand-in writes it to `analytics.log` in the data folder.
class Analytics {
public:
    using Value = std::variant<std::string, long, double>;
    using Parameters = std::vector<std::pair<std::string, Value>>;

    // The service's own vocabulary, besides any other names.
    static constexpr const char *kLogin = "login", *kLevelUp = "level_up";
    static constexpr const char *kValue = "value", *kLevel = "level", *kItemCategory = "item_category",
                                *kItemName = "item_name";

    explicit Analytics(const std::filesystem::path& folder);

    void Log(const std::string& event, const Parameters& parameters = {});
    void SetUserId(const std::string& id) { Add("user " + id); }
    void SetUserProperty(const std::string& name, const std::string& value) { Add("property " + name + "=" + value); }

    // The latest reports, for tests and scripts.
    const std::vector<std::string>& Latest() const { return latest_; }

private:
    void Add(std::string line);
    ReportFile file_;
    std::vector<std::string> latest_;
};

// Our own mistakes, with what was known when they happened. This stand-in writes them to `crashes.log`.
class CrashReports {
public:
    explicit CrashReports(const std::filesystem::path& folder);

    void SetUserId(const std::string& id) { SetKey("user", id); }
    void SetKey(const std::string& name, const std::string& value) { keys_[name] = value; }  // goes with every report
    void Report(const std::string& message);

    int Count() const { return count_; }

private:
    ReportFile file_;
    std::map<std::string, std::string> keys_;
    int count_ = 0;
};

}  // namespace engine
