#pragma once

#include <QCoroTask>
#include <cstdint>
#include <memory>
#include <set>
#include <string>
#include <vector>

#include "common/subscription.h"
#include "services/social/matches/match_manager.h"

namespace schema {
class EntityTemplate;
class HighStakesMatchState;
}

namespace Zedoza::Game {

using Services::Social::DepositStakesResult;
using Services::Social::Match;

struct MatchConclusion {
    std::int32_t payoutAmount = 0;  // gems
    bool didWin = false;
    std::string disposition = "Unknown";  // goes into the save, for support
    bool bothStakesDeposited = false;
};

// Matches for gems. A buy-in is written twice, in the player's books and with the service; after every word
// of the service the two are brought to agree, and finished matches are settled.
class GameStakesManager {
public:
    explicit GameStakesManager(Services::Social::MatchManager& service) : service_(service) {}
    void Init();

    // Waits for a screen that offers matches.
    const std::vector<const schema::EntityTemplate*>& AllTables() const { return allTables_; }
    const schema::EntityTemplate* GetTableByStakesLevel(std::int32_t buyIn) const;  // or null
    // Waits for a screen that offers matches.
    static std::string GetTableName(const schema::EntityTemplate& table);

    QCoro::Task<bool> InitializeHighStakesMatch(std::shared_ptr<Match> match);  // false: nothing was opened
    QCoro::Task<DepositStakesResult> DoBuyIn(std::shared_ptr<Match> match);
    // Waits for a screen that offers matches, like the next.
    QCoro::Task<DepositStakesResult> AutoDepositIfNecessary(std::shared_ptr<Match> match);
    bool IsStakesDepositConsentRequired(const Match& match) const;  // of one whom another has challenged

    MatchConclusion GetMatchConclusion(const Match& match) const;
    QCoro::Task<bool> ConcludeHighStakesMatch(std::shared_ptr<Match> match);

    // False while one is running; that one then goes round once more.
    QCoro::Task<bool> SynchronizeAllMatches();

private:
    QCoro::Task<> Synchronize(std::string matchId);
    QCoro::Task<bool> Charge(std::shared_ptr<Match> match);
    QCoro::Task<DepositStakesResult> DepositWithService(std::shared_ptr<Match> match);
    static const schema::HighStakesMatchState* BooksOf(const Match& match);  // null until they are opened
    static bool OwesBuyIn(const Match& match);

    Services::Social::MatchManager& service_;
    std::vector<const schema::EntityTemplate*> allTables_;
    std::vector<Subscription> subscriptions_;
    std::set<std::string> depositsUnderWay_;  // by match id
    bool isSyncing_ = false;
    bool isSyncWanted_ = false;
};

}
