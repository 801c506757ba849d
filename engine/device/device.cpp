#include "engine/device/device.h"

#include <SDL2/SDL_clipboard.h>
#include <SDL2/SDL_misc.h>
#include <openssl/evp.h>

#include <cstdlib>
#include <initializer_list>

#include "base/files.h"

namespace engine {

namespace {

// "de_AT.UTF-8"; the first of these that is set counts.
std::string Locale(std::initializer_list<const char*> variables) {
    for (const char* variable : variables)
        if (const char* value = std::getenv(variable); value && *value) return value;
    return "";
}

}  // namespace

std::string Device::Clipboard() const {
    if (!hasWindow) return clipboard_;
    char* text = SDL_GetClipboardText();
    const std::string result = text;
    SDL_free(text);
    return result;
}

void Device::SetClipboard(const std::string& text) {
    clipboard_ = text;
    if (hasWindow) SDL_SetClipboardText(text.c_str());
}

void Device::OpenLink(const std::string& url) {
    if (!url.starts_with("https://") && !url.starts_with("http://")) return;
    lastLink_ = url;
    if (hasWindow) SDL_OpenURL(url.c_str());
}

std::string Device::Language() const {
    const std::string locale = Locale({"LC_ALL", "LC_MESSAGES", "LANG"});
    return locale.size() < 2 || locale == "POSIX" || locale[1] == '.' ? "en" : locale.substr(0, 2);
}

std::string Device::Id(const std::string& dataFolder) {
    const std::string machine = base::ReadFile("/etc/machine-id").value_or("");
    if (machine.empty() || dataFolder.empty()) return "";
    // Hashed, since other programs may use the machine's id as a secret.
    const std::string text = machine + dataFolder;
    unsigned char hash[EVP_MAX_MD_SIZE];
    EVP_Digest(text.data(), text.size(), hash, nullptr, EVP_sha256(), nullptr);
    std::string id;
    for (int i = 0; i < 16; ++i) (id += "0123456789abcdef"[hash[i] >> 4]) += "0123456789abcdef"[hash[i] & 15];
    return id;
}

}  // namespace engine
