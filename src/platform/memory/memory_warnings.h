#pragma once

#include "common/subscription.h"
#include "platform/sdk.h"

namespace Zedoza::Game {

struct HeapUse {
    float usedMB = 0;
    float reservedMB = 0;
};

// The device tells that it is running out of memory, and how much of it the game has.
class MemoryWarnings : public Sdk<MemoryWarnings> {
public:
    static std::unique_ptr<MemoryWarnings> MakeDesktopForm();

    Subscribers<const HeapUse&> OnLowMemory;
};

}
