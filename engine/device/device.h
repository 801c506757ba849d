#pragma once

#include <functional>
#include <string>

namespace engine {

// What the game asks of the machine that it runs on.
class Device {
public:
    // With a window, clipboard and links are the machine's; without one, they are kept here.
    bool hasWindow = false;

    std::string Clipboard() const;
    void SetClipboard(const std::string& text);

    // Only web addresses, in the player's browser.
    void OpenLink(const std::string& url);
    const std::string& LastLink() const { return lastLink_; }

    std::string Language() const;  // two letters, such as "en"

    // Tells this device from others, and stays the same; empty if the machine has no such id. Each data folder counts
    // as a device of its own, so that several players can share a machine.
    static std::string Id(const std::string& dataFolder);

private:
    std::string clipboard_, lastLink_;
};

}  // namespace engine
