#pragma once

#include <cstdint>

namespace Zedoza::Game {

// What all simulated things have in common. A thing marked for removal, and every flag that lasts one step,
// is seen by the board once: they go when the step ends.
struct GameElementInfo {
    using Flags = std::uint32_t;
    enum BaseFlag : Flags { Initialized = 1, Active = 2, Remove = 4, FirstOwnFlag = 8 };

    std::int64_t playerId = 0;  // the owner
    float delayInitialize = 0;  // seconds before it starts
    Flags flags = 0;

    void AddFlag(Flags flag) { flags |= flag; }
    void RemoveFlag(Flags flag) { flags &= ~flag; }
    bool HasFlag(Flags flag) const { return (flags & flag) == flag; }

    void MarkForRemove() {
        RemoveFlag(Active);
        AddFlag(Remove);
    }
};

}
