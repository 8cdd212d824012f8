#pragma once

#include <cstdint>
#include <set>

namespace Zedoza::Game {

// What has opened to a player stays open, whatever waves they lose and wherever they travel. Throws when a
// feature has shut.
class Gates {
public:
    void Count();
    void Forget() { open_.clear(); }  // the save may be an earlier one

private:
    std::int64_t playerId_ = 0;
    std::set<std::int32_t> open_;  // features
};

}
