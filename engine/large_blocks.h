#pragma once

namespace engine {

// The allocator keeps the highest mark of each heap, so the process would grow from town to town. After a large one
// this takes some 25 ms: for worker threads.
void ReturnFreeMemory();

}  // namespace engine
