#include "runtime/device/heap.h"

#include <cstdlib>

#ifdef __GLIBC__
#include <malloc.h>
#include <sys/mman.h>
#endif

namespace Zedoza {

void PrepareHeap() {
#ifdef __GLIBC__
    constexpr int LargePage = 2 << 20;
    constexpr int NeededAtTheStart = 96 << 20;
    mallopt(M_ARENA_MAX, 1);  // else each thread that renders pictures keeps what it frees
    mallopt(M_MMAP_MAX, 0);
    mallopt(M_TRIM_THRESHOLD, NeededAtTheStart + 2 * LargePage);

    // To fetch these as small pages, one fault each, would take a fifth of the start.
    void* const reserve = std::aligned_alloc(LargePage, NeededAtTheStart);
    madvise(reserve, NeededAtTheStart, MADV_HUGEPAGE);
    std::free(reserve);
#endif
}

}
