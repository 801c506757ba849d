#pragma once

namespace engine {

// Textures and the like go back to the system with their scene, instead of leaving holes in the heap.
void KeepLargeBlocksApart();

}  // namespace engine
