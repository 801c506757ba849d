#include "engine/large_blocks.h"

#include <cstddef>  // tells whether this is glibc

#ifdef __GLIBC__

#include <dlfcn.h>
#include <malloc.h>
#include <sys/mman.h>

#include <algorithm>

namespace {

// Textures, meshes and the room for reading an answer go back to the system as they are freed, instead of leaving holes
// in the heap: by itself the allocator would learn from the first large block that is freed to keep such blocks. Few
// frames need blocks of that size anew. Before main, since each thread that began earlier would have a heap of its own.
[[maybe_unused]] const bool keepsLargeBlocksApart = [] {
    mallopt(M_MMAP_THRESHOLD, 256 << 10);
    // What a frame without a graphics chip needs anew stays at the heap's end: new pages have made frames late by 8 ms.
    mallopt(M_TRIM_THRESHOLD, 8 << 20);
    mallopt(M_TOP_PAD, 16 << 20);
    mallopt(M_ARENA_MAX, 2);  // each keeps what its threads once needed, and with one they would wait for each other
    return true;
}();

}  // namespace

#ifndef __has_feature  // only clang knows it; others define names of their own
#define __has_feature(name) 0
#endif

// The sanitizers bring their own.
#if !__has_feature(address_sanitizer) && !__has_feature(thread_sanitizer) && !defined(__SANITIZE_ADDRESS__) && \
    !defined(__SANITIZE_THREAD__)

namespace {
constexpr std::size_t kHuge = 2 << 20;  // bytes of a huge page
}

// Without a graphics chip, the driver takes textures and buffers from here and fills them with zeros at once. Most of
// that time went into the system's work for each page: 9 ms for a picture of the screen's size in pages of 4 kB. In
// huge ones it is less than one.
extern "C" int posix_memalign(void** block, std::size_t alignment, std::size_t size) noexcept {
    static const auto allocate = reinterpret_cast<decltype(&posix_memalign)>(dlsym(RTLD_NEXT, "posix_memalign"));
    if (size < kHuge) return allocate(block, alignment, size);
    const std::size_t rest = (kHuge - size % kHuge) % kHuge;
    if (rest < size / 8) size += rest;
    const int failure = allocate(block, std::max(alignment, kHuge), size);
    if (!failure) madvise(*block, size / kHuge * kHuge, MADV_HUGEPAGE);
    return failure;
}

#endif

void engine::ReturnFreeMemory() { malloc_trim(0); }

#else

void engine::ReturnFreeMemory() {}

#endif
