#pragma once

#include <filesystem>
#include <functional>

namespace atlas {

std::size_t SpareMemory();  // bytes that this machine can lend

// Takes an OpenStreetMap extract (.osm.pbf or .osm) in as the `Extract` in `map`, unless it is that already. `progress`
// hears 0 to 1. Throws std::runtime_error with one sentence for the player; then the map stays as it was.
void Import(
    const std::filesystem::path& source, const std::filesystem::path& map,
    const std::function<void(double)>& progress = [](double) {}, std::size_t memory = SpareMemory());

}  // namespace atlas
