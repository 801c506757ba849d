#pragma once

#include <filesystem>
#include <map>
#include <string>
#include <variant>

namespace engine {

// What the game remembers on this device: texts and numbers by name. Changes last when they are saved. Only the
// player's own account can read the file. A twin of it (*.copy) steps in when it is damaged or has gone.
class Settings {
public:
    explicit Settings(std::filesystem::path file = {});  // empty: kept in memory only

    // The fallback is also the answer when the value is of another kind.
    std::string Text(const std::string& name, const std::string& fallback = "") const;
    int Int(const std::string& name, int fallback = 0) const;
    float Float(const std::string& name, float fallback = 0) const;
    bool Has(const std::string& name) const { return values_.contains(name); }
    std::map<std::string, std::string> Texts() const;  // all values that are texts

    void SetText(const std::string& name, std::string value) { values_[name] = std::move(value); }
    void SetInt(const std::string& name, int value) { values_[name] = value; }
    void SetFloat(const std::string& name, float value) { values_[name] = value; }
    void Remove(const std::string& name) { values_.erase(name); }
    void RemoveAll() { values_.clear(); }

    bool Save() const;  // false: the disk refused; what was saved before is still there

private:
    using Value = std::variant<std::string, int, float>;

    std::filesystem::path file_;
    std::map<std::string, Value> values_;
};

}  // namespace engine
