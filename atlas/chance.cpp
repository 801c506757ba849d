#include "atlas/chance.h"

#include <algorithm>
#include <cstdlib>

namespace atlas {

std::uint32_t SeedOf(const std::string& placeId) {
    const std::string digits = placeId.substr(std::min<std::size_t>(1, placeId.size()));
    if (!digits.empty() && std::ranges::all_of(digits, [](char c) { return c >= '0' && c <= '9'; }))
        return static_cast<std::uint32_t>(std::strtoull(digits.c_str(), nullptr, 10));
    std::uint32_t hash = 2166136261u;
    for (const char c : placeId) hash = (hash ^ static_cast<std::uint8_t>(c)) * 16777619u;
    return hash;
}

}  // namespace atlas
