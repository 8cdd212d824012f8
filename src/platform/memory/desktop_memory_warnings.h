#pragma once

#include "platform/memory/memory_warnings.h"

namespace Zedoza::Game {

// A desktop swaps and says nothing, so this one warns on request.
class DesktopMemoryWarnings : public MemoryWarnings {
public:
    void Warn() const;
};

}
