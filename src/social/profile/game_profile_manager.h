#pragma once

#include <QCoroTask>
#include <cstdint>
#include <limits>
#include <string>

#include "common/subscription.h"

namespace Zedoza::Game {

// Keeps what other players see of this one in step with play.
class GameProfileManager {
public:
    struct MetaAndLevel {
        std::string meta;  // JSON
        std::int32_t level;
    };
    static MetaAndLevel GetMetaAndLevel();  // needs the player

    // From now on it sends whenever the player rises a level or leaves for another application.
    void FollowPlayer();
    // Unforced, it sends at most once in five minutes and answers true in between.
    QCoro::Task<bool> UpdateProfileMeta(bool isForced);

private:
    double lastSync_ = std::numeric_limits<double>::lowest();  // seconds since start
    Subscription levelUp_;
    Subscription suspend_;
};

}
