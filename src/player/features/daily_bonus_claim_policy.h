#pragma once

#include <cstdint>

#include "common/date_time.h"

namespace schema {
class DailyBonusState;
class DailyBonusSystemComponent;
}

namespace Zedoza::Game {

class Player;

// When a daily bonus falls due for a player: at an hour of the local day, or a cool-down after its deal or
// after the last claim. Without a policy it is always due.
class DailyBonusClaimPolicy {
public:
    // Borrows all three; the state is null for a bonus that was never dealt.
    DailyBonusClaimPolicy(const schema::DailyBonusSystemComponent& bonus, const Player& player,
                          const schema::DailyBonusState* state)
        : bonus_(bonus), player_(player), state_(state) {}

    DateTime TodaysClaimDate(DateTime now) const;  // the moment that the present offer belongs to
    DateTime NextClaimDate(DateTime now) const;
    std::int32_t SecondsBetweenClaims() const;
    // Whether a state's offer has had its time. One from the future was dealt by a wrong clock.
    bool IsOfferOver(DateTime now) const;

private:
    DateTime LastTimeOfDay(DateTime now) const;
    DateTime NextTimeOfDay(DateTime now) const;

    const schema::DailyBonusSystemComponent& bonus_;
    const Player& player_;
    const schema::DailyBonusState* state_;
};

}
