#include "runtime/device/heap.h"

#include <cstdlib>
#include <utility>

#ifdef __GLIBC__
#include <malloc.h>
#include <sys/mman.h>
#endif

namespace Zedoza {

#ifdef __GLIBC__

constexpr int LargePage = 2 << 20;
constexpr int NeededAtTheStart = 96 << 20;

static void* largePages = nullptr;

void PrepareHeap() {
    mallopt(M_ARENA_MAX, 1);  // else each thread that renders pictures keeps what it frees
    mallopt(M_TRIM_THRESHOLD, NeededAtTheStart + 2 * LargePage);

    // To fetch these as small pages, one fault each, would take a fifth of the start.
    mallopt(M_MMAP_MAX, 0);
    largePages = std::aligned_alloc(LargePage, NeededAtTheStart);
    madvise(largePages, NeededAtTheStart, MADV_HUGEPAGE);
    std::free(largePages);

    // A block of that size for which the heap has no room lies outside it, and leaves no gap when it goes.
    mallopt(M_MMAP_MAX, 1024);
    mallopt(M_MMAP_THRESHOLD, LargePage);
}

void ReturnFreedMemory() {
    // Else the system would fill the gaps again, to make large pages of them.
    if (largePages) madvise(std::exchange(largePages, nullptr), NeededAtTheStart, MADV_NOHUGEPAGE);
    malloc_trim(0);
}

#else

// A phone's allocator looks after itself.
void PrepareHeap() {}
void ReturnFreedMemory() {}

#endif

}
