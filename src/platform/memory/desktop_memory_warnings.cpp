/*
 * Raises OnLowMemory when asked, with figures from glibc's allocator.
 */
#include "platform/memory/desktop_memory_warnings.h"

#include <malloc.h>

namespace Zedoza::Game {

std::unique_ptr<MemoryWarnings> MemoryWarnings::MakeDesktopForm() {
    return std::make_unique<DesktopMemoryWarnings>();
}

void DesktopMemoryWarnings::Warn() const {
    constexpr float MB = 1024 * 1024;
    // Blocks that malloc maps singly (hblkhd) aren't part of arena or uordblks, so both sums add
    // them.
    const auto heap = mallinfo2();
    OnLowMemory.Raise(
        {.usedMB = (heap.uordblks + heap.hblkhd) / MB, .reservedMB = (heap.arena + heap.hblkhd) / MB});
}

}
