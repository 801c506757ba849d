#include "engine/scene3d/paving.h"

namespace engine {

Pavings::Pavings() {
    struct Row {
        std::uint32_t colour;
        float grain;
    };
    constexpr Row kRows[] = {
        {0xbfdd93, .30f}, {0xabd782, .30f}, {0x9bd074, .30f}, {0x86c06c, .34f},  // grass
        {0xb89b7c, .20f}, {0xf39ab5, .50f}, {0xfbd45e, .50f}, {0xb79af0, .50f},  // beds
        {0x45b1e4, 0},    {0xf4e9cf, .10f}, {0xd9f3f8, .05f}, {0xf3e2b4, .14f},  // water and its bank
        {0xe9e2d2, .07f}, {0xfbf6ea, .05f}, {0xfdfdfb, .04f},                    // beside and on the road
        {0x939eb0, .08f}, {0xb3bbc8, .08f}, {0x939eb0, .08f}, {0x8b96a9, .08f},  // roads by usage
        {0x828da2, .08f}, {0xf2e6cd, .08f}, {0xc9bda6, .12f}, {0x45b1e4, 0},
        {0xadb6c4, .08f}, {0xefe4d0, .06f}, {0xd9cdb8, .06f}, {0xd3ccba, .14f},  // squares and yards
        {0xc4b9a5, .16f}, {0x7c8698, .04f},                                      // rails
        {0x6fc07c, .10f}, {0xe08a6a, .07f}, {0x5aa7dc, .07f}, {0xf0b267, .07f},  // sport and play
        {0x2f4a6b, 0},
    };
    static_assert(std::size(kRows) == kCount);
    for (std::size_t i = 0; i < kCount; ++i) {
        const std::uint32_t c = kRows[i].colour;
        looks_[i].colour = {(c >> 16 & 255) / 255.f, (c >> 8 & 255) / 255.f, (c & 255) / 255.f, kRows[i].grain};
    }
}

}  // namespace engine
