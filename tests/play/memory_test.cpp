/*
 * Asks the kernel how many pages of freed strings are still resident, before and after three
 * seconds of play that follow a restart.
 */
#include <algorithm>
#include <gtest/gtest.h>
#include <sys/mman.h>
#include <unistd.h>

#include "play/game_test.h"

namespace Zedoza::Game {

static bool IsInMemory(std::uintptr_t address) {
    // Stays 0 where mincore fails, as it does for unmapped pages, so memory given back counts as
    // gone.
    unsigned char state = 0;
    mincore(reinterpret_cast<void*>(address - address % getpagesize()), 1, &state);
    return state & 1;
}

TEST_F(GameTest, ARestartGivesFreedMemoryBackToTheDevice) {
#if __has_feature(address_sanitizer)
    GTEST_SKIP() << "The sanitizer has a heap of its own";
#endif
    Open();
    Restart();

    // Every tenth stays, since the heap gives up its end unasked.
    std::vector<std::string> blocks(500, std::string(100'000, 'x'));
    std::vector<std::uintptr_t> freed;
    for (std::size_t i = 0; i < blocks.size(); ++i) {
        if (i % 10 == 9) continue;
        freed.push_back(reinterpret_cast<std::uintptr_t>(&blocks[i][50'000]));
        std::string().swap(blocks[i]);
    }
    // 450 blocks are freed; unless most still linger here, the drop to under 200 proves nothing.
    ASSERT_GT(std::ranges::count_if(freed, IsInMemory), 400);
    Step(3);
    EXPECT_LT(std::ranges::count_if(freed, IsInMemory), 200);
}

}
