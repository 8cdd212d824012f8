#pragma once

#include "common/subscription.h"

namespace Zedoza::Game {

// What the village tells the features, which stand below it.
struct HomeEvents {
    static inline Subscribers<> OnOpened;  // each time, as it comes into sight
};

}
