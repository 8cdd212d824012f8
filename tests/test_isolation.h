#pragma once

#include <functional>
#include <gtest/gtest.h>

namespace Zedoza {

// For a program's main: what one test leaves in statics must not reach the next.
inline void AfterEachTest(std::function<void()> tidy) {
    struct Listener : testing::EmptyTestEventListener {
        std::function<void()> tidy;
        void OnTestEnd(const testing::TestInfo&) override { tidy(); }
    };
    auto* listener = new Listener;
    listener->tidy = std::move(tidy);
    testing::UnitTest::GetInstance()->listeners().Append(listener);
}

}
