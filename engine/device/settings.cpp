#include "engine/device/settings.h"

#include <boost/crc.hpp>
#include <charconv>

#include "base/files.h"

// A checksum of all that follows, then one value a line:  text name=value,  int name=3,  float name=0.5

namespace engine {

namespace {

std::string Escape(const std::string& text) {
    std::string result;
    for (const char c : text) {
        if (c == '\n') result += "\\n";
        else if (c == '=') result += "\\e";
        else if (c == '\\') result += "\\\\";
        else result += c;
    }
    return result;
}

std::string Unescape(std::string_view text) {
    std::string result;
    for (std::size_t i = 0; i < text.size(); ++i) {
        const bool isEscape = text[i] == '\\' && i + 1 < text.size();
        const char c = text[i += isEscape];
        result += isEscape && c == 'n' ? '\n' : isEscape && c == 'e' ? '=' : c;
    }
    return result;
}

std::string_view TakeUntil(std::string_view& text, char end) {
    const std::string_view result = text.substr(0, text.find(end));
    text.remove_prefix(std::min(text.size(), result.size() + 1));
    return result;
}

template <class T> T Number(std::string_view text) {
    T value{};
    std::from_chars(text.data(), text.data() + text.size(), value);
    return value;
}

template <class T, class Values> T Get(const Values& values, const std::string& name, T fallback) {
    const auto found = values.find(name);
    const T* value = found == values.end() ? nullptr : std::get_if<T>(&found->second);
    return value ? *value : fallback;
}

std::string WithChecksum(std::string_view values) {
    boost::crc_32_type sum;
    sum.process_bytes(values.data(), values.size());
    return "checksum " + std::to_string(sum.checksum()) + '\n' + std::string(values);
}

bool IsWhole(const std::optional<std::string>& content) {
    return content && WithChecksum(std::string_view(*content).substr(content->find('\n') + 1)) == *content;
}

std::filesystem::path TwinOf(const std::filesystem::path& file) { return file.string() + ".copy"; }

// Files from before the checksums are read as they are.
std::optional<std::string> ReadWhole(const std::filesystem::path& file) {
    auto content = base::ReadFile(file);
    const auto begins = [&](const char* kind) { return content && content->starts_with(kind); };
    if (IsWhole(content) || begins("text ") || begins("int ") || begins("float ")) return content;
    auto twin = base::ReadFile(TwinOf(file));
    if (IsWhole(twin)) return twin;
    // As after a start with another account's rights. What is in it would be lost with the next change.
    for (const auto& [part, read] : {std::pair(file, &content), {TwinOf(file), &twin}})
        if (!*read && std::filesystem::exists(part))
            throw std::runtime_error(part.string() +
                                     " cannot be read. See to it that it belongs to you, and try again.");
    return content;
}

bool Keep(const std::filesystem::path& file, const std::string& content) {
    return base::ReadFile(file) == content || base::WriteFile(file, content);
}

}  // namespace

Settings::Settings(std::filesystem::path file) : file_(std::move(file)) {
    const auto content = file_.empty() ? std::nullopt : ReadWhole(file_);
    if (!content) return;
    for (std::string_view left = *content; !left.empty();) {
        std::string_view line = TakeUntil(left, '\n');
        const std::string_view kind = TakeUntil(line, ' ');
        const std::string name = Unescape(TakeUntil(line, '='));
        if (kind == "text") values_[name] = Unescape(line);
        if (kind == "int") values_[name] = Number<int>(line);
        if (kind == "float") values_[name] = Number<float>(line);
    }
}

std::string Settings::Text(const std::string& name, const std::string& fallback) const {
    return Get(values_, name, fallback);
}
int Settings::Int(const std::string& name, int fallback) const { return Get(values_, name, fallback); }
float Settings::Float(const std::string& name, float fallback) const { return Get(values_, name, fallback); }

std::map<std::string, std::string> Settings::Texts() const {
    std::map<std::string, std::string> texts;
    for (const auto& [name, value] : values_)
        if (const auto* text = std::get_if<std::string>(&value)) texts[name] = *text;
    return texts;
}

bool Settings::Save() const {
    if (file_.empty()) return true;
    std::string content;
    for (const auto& [name, value] : values_) {
        char number[32];
        const auto print = [&](auto x) { return std::string(number, std::to_chars(number, std::end(number), x).ptr); };
        const std::string key = Escape(name) + '=';
        if (const auto* text = std::get_if<std::string>(&value)) content += "text " + key + Escape(*text);
        else if (const auto* whole = std::get_if<int>(&value)) content += "int " + key + print(*whole);
        else content += "float " + key + print(std::get<float>(value));
        content += '\n';
    }
    content = WithChecksum(content);
    const bool isSaved = Keep(file_, content);
    Keep(TwinOf(file_), content);
    return isSaved;
}

}  // namespace engine
