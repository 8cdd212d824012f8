#pragma once

#include "platform/sdk.h"

namespace Zedoza::Game {

struct HeapUse {
    float usedMB = 0;
    float reservedMB = 0;
};

// The device tells that it is running out of memory, and how much of it the game has: 0 where it can't say.
class MemoryWarnings : public Sdk<MemoryWarnings> {
public:
    static std::unique_ptr<MemoryWarnings> MakeDesktopForm();

    SdkEvent<const HeapUse&> OnLowMemory;
};

}
