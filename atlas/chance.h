#pragma once

#include <cstdint>
#include <string>

namespace atlas {

// 0 to 1, the same on every machine.
inline float Chance(std::uint32_t seed) {
    seed = (seed ^ 61) ^ (seed >> 16);
    seed *= 9;
    seed ^= seed >> 4;
    seed *= 0x27d4eb2d;
    seed ^= seed >> 15;
    return static_cast<float>(seed & 0xffffff) / 0x1000000;
}

// The same number for a place id on every machine.
std::uint32_t SeedOf(const std::string& placeId);

}  // namespace atlas
