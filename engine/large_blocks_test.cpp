#include "engine/large_blocks.h"

#include <algorithm>
#include <cstdlib>
#include <memory>
#include <thread>

namespace {

constexpr std::size_t kDriverBlock = (64 << 10) + 16;

struct Block {
    std::size_t size = kDriverBlock;
    std::unique_ptr<unsigned char, decltype(&std::free)> data{static_cast<unsigned char*>(std::malloc(size)),
                                                              std::free};

    void Fill(unsigned char value) { std::fill_n(data.get(), size, value); }
    void Resize(std::size_t wanted) {
        data.reset(static_cast<unsigned char*>(std::realloc(data.release(), wanted)));
        size = wanted;
    }
    bool Holds(unsigned char value, std::size_t count) const {
        return std::all_of(data.get(), data.get() + count, [value](unsigned char one) { return one == value; });
    }
};

}  // namespace

// More at once than their own place has room for, some of them resized, and half of them freed by another thread.
TEST_CASE("blocks of the driver's size keep what they hold") {
    std::vector<Block> blocks(600);
    const auto value = [&](const Block& block) { return static_cast<unsigned char>(&block - blocks.data()); };
    for (Block& block : blocks) block.Fill(value(block));
    for (std::size_t i = 0; i < blocks.size(); i += 3) blocks[i].Resize(i % 2 ? 100 : 2 * kDriverBlock);
    for (const Block& block : blocks) REQUIRE(block.Holds(value(block), std::min(block.size, kDriverBlock)));

    std::vector<Block> others;
    std::thread([&] {
        for (std::size_t i = 1; i < blocks.size(); i += 2) blocks[i].data.reset();
        others.resize(300);
        for (Block& block : others) block.Fill(255);
    }).join();
    engine::ReturnFreeMemory();
    for (std::size_t i = 0; i < blocks.size(); i += 2)
        REQUIRE(blocks[i].Holds(value(blocks[i]), std::min(blocks[i].size, kDriverBlock)));
}
