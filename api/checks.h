// For the .cpp files of this folder: what makes a request invalid.
#pragma once

#include <initializer_list>
#include <string>
#include <string_view>

namespace game {

struct Check {
    bool isMet;
    std::string_view message;
};

// The first check that is not met gives the message.
inline bool AreMet(std::initializer_list<Check> checks, std::string& error) {
    for (const auto& [isMet, message] : checks) {
        if (isMet) continue;
        error = message;
        return false;
    }
    return true;
}

}  // namespace game
