#pragma once

#include <cstdint>
#include <deque>
#include <map>
#include <memory>
#include <string>
#include <utility>
#include <vector>

#include "common/subscription.h"
#include "play/monkey/tower_census.h"

namespace schema {
class Player;
}

namespace Zedoza::Game {

class Player;
class ViewEventBus;

// Keeps the player's books beside the game. What was paid from outside stays paid, in whatever save a start
// takes, and is paid once; and a start brings back what the player had. Count() throws otherwise.
class Ledger {
public:
    void Count();
    int CountCommands() const { return commands_; }
    // Whether one came since last asked.
    bool TakeNewPayment() { return std::exchange(hasNewPayment_, false); }
    // The test has changed the save.
    void Forget() { pages_.clear(); }

    // Before the next start: two devices have played at once,
    void ExpectEitherSave() { isInTheCloud_ = false, isEitherSave_ = true; }
    // or the last seconds are lost,
    void ExpectRollback();
    // or an update pays back what it takes out, and brings what the player has missed,
    void ExpectUpdate() { isUpdated_ = true; }
    // or all that was played on this device goes on elsewhere.
    void ChangeDevice(bool isInTheCloud);
    // On this device; and on the other, while this one was awake, too.
    std::vector<std::string> ListPayments() const;
    void NoteOnOtherDevice(const std::vector<std::string>& payments);

private:
    struct Page {
        double time = 0;
        std::map<std::int32_t, std::int32_t> wallet;
        KnownTowers towers;
    };
    using Payments = std::map<std::string, std::string>;  // the commands, by what is the same in each copy

    void ListenToCommands();
    void Note(const std::string& command);
    void Open();
    void CheckPayments();
    void Complain(const std::string& fault) { complaints_ += (complaints_.empty() ? "" : "\n") + fault; }
    static Page Write(const schema::Player& record);

    std::weak_ptr<Player> player_;
    std::int64_t playerId_ = 0;
    int commands_ = 0;
    std::string complaints_;  // what is thrown between commands would end the game's own work
    std::deque<Page> pages_;
    double openedAt_ = 0;
    bool isKilled_ = false;
    bool isUpdated_ = false;
    bool isEitherSave_ = false;
    Payments paid_[2];  // by device
    bool hasNewPayment_ = false;
    int device_ = 0;
    bool isInTheCloud_ = true;  // what was played on the other device
    std::weak_ptr<ViewEventBus> bus_;
    Subscription listening_;
};

}
