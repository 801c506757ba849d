#pragma once

#include <cstdlib>
#include <string>
#include <string_view>

namespace client {

// The player's level that a requirement string asks for; zero if it asks for none.
inline int32_t LevelAskedBy(const std::string& requirement) {
    constexpr std::string_view kAsking = "userlevel>=";
    const size_t at = requirement.find(kAsking);
    return at == std::string::npos ? 0 : std::atoi(requirement.c_str() + at + kAsking.size());
}

}  // namespace client
