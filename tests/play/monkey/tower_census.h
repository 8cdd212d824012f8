#pragma once

#include <cstdint>
#include <map>
#include <memory>
#include <string>

#include "common/subscription.h"

namespace schema {
class Player;
}

namespace Zedoza::Game {

class Player;
class ViewEventBus;
struct GameLoopState;

struct KnownTower {
    std::int32_t kind = 0;
    std::int32_t level = 0;

    bool operator==(const KnownTower&) const = default;
};
using KnownTowers = std::map<std::string, KnownTower>;  // by their ids

KnownTowers ListTowers(const schema::Player& record);
void ForgetWhatContentLacks(KnownTowers& towers);  // an update has taken them

// Follows the player's towers from frame to frame and from run to run. Throws when one is lost: gone or
// fallen in level without a merge, a sale or a prestige, or standing where no finger finds it.
class TowerCensus {
public:
    void Count();
    static void FindAllOnBoard(const GameLoopState& battle);
    void Forget() { towers_.clear(); }                 // the test has changed the save
    void ExpectEitherSave() { isEitherSave_ = true; }  // at the next start: two devices have played at once

    bool MayStartOver = false;  // the account was deleted

private:
    void ListenToCommands();

    std::int64_t playerId_ = 0;
    std::weak_ptr<Player> player_;
    bool isEitherSave_ = false;
    KnownTowers towers_;
    std::map<std::string, int> commands_;  // since the last count, by name
    std::weak_ptr<ViewEventBus> bus_;
    Subscription listening_;
};

}
