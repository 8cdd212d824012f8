/*
 * Keeps the player's books and the service's view of each gem match in agreement. Init first fills
 * the list of tables, which nearly every later step searches, then runs a pass over all matches
 * and repeats it on the service's events. For each match a pass opens the books, repeats whichever
 * half of the buy-in is lacking, and settles the match once it is complete. DoBuyIn uses the same
 * two halves, Charge and then DepositWithService. The ids of deposits still awaiting an answer are
 * shared, so that a pass leaves those matches alone.
 */
#include "social/matches/game_stakes_manager.h"

#include <QScopedValueRollback>
#include <algorithm>

#include "commands/social/match_commands.h"
#include "content/templates/components.h"
#include "player/features/high_stakes.h"
#include "player/player.h"
#include "runtime/game_state.h"
#include "runtime/logging/logger.h"
#include "runtime/tasks/tasks.h"
#include "runtime/texts/loc.h"
#include "schema/content/entity_template.pb.h"
#include "schema/player/player.pb.h"

namespace Zedoza::Game {

namespace {

const Logger log("Zedoza.Game.GameStakesManager");

// clang-format off
constexpr auto AloneDeposited   = "// Case 1 - Only one player is seated and they have deposited table stakes. Result: Refund table stakes.";
constexpr auto AloneUndeposited = "// Case 2 - Only one player is seated and they have not deposited table stakes. Result: No gem change.";
constexpr auto WonBoth          = "// Case 3 - This player has won, and both players have deposited stakes. Result: Award them the full amount of gems.";
constexpr auto WonOwn           = "// Case 4 - This player has won, and only they have deposited stakes. Result: Refund table stakes.";
constexpr auto WonOpponents     = "// Case 5 - This player has won, and only the opponent has deposited stakes. This should generally not happen. Result: Eat the gems.";
constexpr auto WonNeither       = "// Case 6 - This player has won, and neither player has deposited stakes. This should generally not happen. Result: No change in gems.";
constexpr auto Lost             = "// Case 7 - This player has not won and will not receive any payout. Result: No change in gems.";
constexpr auto LeftUnanswered   = "// Case 8 - Player deposited stakes on a rematch or direct challenge, but then conceded the match before the other player deposited their stakes. Refund their buy in";
constexpr auto Drawn            = "// Case 9 - This match was a draw, refund players their buy in";
// clang-format on

const schema::StakesTableComponent& TermsOf(const schema::EntityTemplate& table) {
    return table.components().table_stakes();
}

// Goes by the deposits the match itself shows, not by the books; ConcludeHighStakesMatch corrects
// for the books afterwards. With a buy-in of 100 and a reward of 180, a win pays 180 if both
// deposited, 100 if only this player did, and 0 otherwise.
MatchConclusion Conclude(const Match& match, const schema::StakesTableComponent& table) {
    const bool mine = match.HasCurrentPlayerDepositedStakes(), theirs = match.HasOpponentDepositedStakes();
    // Tested before the win, so a player who sat alone gets at most the buy-in back and is not
    // recorded as a winner.
    if (match.players.size() == 1) {
        if (mine) return {table.buy_in(), false, AloneDeposited};
        log.Error(
            "Asked for conclusion but no player had deposited stakes - this generally should not happen");
        return {0, false, AloneUndeposited};
    }
    if (match.HasWon(match.localPlayerId)) {
        if (mine && theirs) return {table.reward_amount(), true, WonBoth, true};
        if (mine) return {table.buy_in(), true, WonOwn};
        return {0, true, theirs ? WonOpponents : WonNeither};
    }
    // Stands before the draw, so a draw in which only this player deposited is recorded as this
    // case. The payout is the same; only the disposition differs.
    if (mine && !theirs) return {table.buy_in(), false, LeftUnanswered};
    if (mine && match.WasDraw()) return {table.buy_in(), false, Drawn};
    return {0, false, Lost};
}

}

void GameStakesManager::Init() {
    const Player& player = *GameState::Player;
    for (const std::int32_t etid : player.Tuning().available_table_stakes()) {
        // Entries without table stakes are left out here, so TermsOf can read the component of any
        // listed table without asking again.
        if (ComponentsOf(player, etid).has_table_stakes())
            allTables_.push_back(player.GetEntityTemplateById(etid));
        else log.Error("Global tuning listed something that wasn't a table stakes ", etid);
    }
    // The arguments of both events are dropped, because a pass looks at all matches whichever one
    // has changed.
    const auto synchronize = [this](const auto&...) { TaskExtensions::WrapErrors(SynchronizeAllMatches()); };
    subscriptions_.push_back(service_.OnMatchUpdated.Subscribe(synchronize));
    subscriptions_.push_back(service_.OnMatchDataRefreshed.Subscribe(synchronize));
    // The first pass doesn't wait for an event, so what an earlier run left unsettled is taken up
    // at once.
    synchronize();
}

const schema::EntityTemplate* GameStakesManager::GetTableByStakesLevel(std::int32_t buyIn) const {
    // Searches from the back, so of two tables with the same buy-in the one listed later wins. The
    // amount must match exactly: with tables of 50 and 100, a stake of 75 finds none.
    const auto last = std::find_if(allTables_.rbegin(), allTables_.rend(),
                                   [&](const auto* table) { return TermsOf(*table).buy_in() == buyIn; });
    return last == allTables_.rend() ? nullptr : *last;
}

std::string GameStakesManager::GetTableName(const schema::EntityTemplate& table) {
    return Loc::alize(GameState::Player->GetEntityTemplateName(table.entity_template_id()) + "_tableName");
}

const schema::HighStakesMatchState* GameStakesManager::BooksOf(const Match& match) {
    return GetMatchState(GameState::Player->Record().high_stakes(), match.uniqueId);
}

bool GameStakesManager::OwesBuyIn(const Match& match) {
    const auto* books = BooksOf(match);
    return match.IsStakesMatch() && books && !books->has_deposited() && !books->did_conclude();
}

QCoro::Task<bool> GameStakesManager::InitializeHighStakesMatch(std::shared_ptr<Match> match) {
    // Books are opened once per match, which lets Synchronize call this on every pass.
    if (BooksOf(*match)) co_return false;
    const schema::EntityTemplate* table = GetTableByStakesLevel(match->stakesAmount);
    if (!table) {
        log.Error("Failed to initialize table stakes match, couldn't find an ET for ", match->stakesAmount);
        co_return false;
    }
    log.Info("init high stakes");
    co_await PlayerCommand::Enqueue(InitializeHighStakesMatchCommand::Create(
        match->uniqueId, table->entity_template_id(), match->stakesAmount));
    co_return true;
}

// Answers whether the books show the buy-in afterwards.
QCoro::Task<bool> GameStakesManager::Charge(std::shared_ptr<Match> match) {
    // A charge already in the books counts as success, so repeating the buy-in doesn't take the
    // gems twice.
    if (const auto* books = BooksOf(*match); books && books->has_deposited()) co_return true;
    const schema::EntityTemplate* table = GetTableByStakesLevel(match->stakesAmount);
    if (!table) {
        log.Error("Failed to do buy in!");
        co_return false;
    }
    if (!DepositTableStakesCommand::CanDeposit(*GameState::Player, match->uniqueId,
                                               table->entity_template_id())) {
        log.Error("Failed to buy player in, they had less than the required stakes amount");
        co_return false;
    }
    co_await PlayerCommand::Enqueue(
        DepositTableStakesCommand::Create(match->uniqueId, table->entity_template_id()));
    co_return true;
}

QCoro::Task<DepositStakesResult> GameStakesManager::DepositWithService(std::shared_ptr<Match> match) {
    // Until the service answers, the books show a deposit that the match does not. A pass running
    // in that gap would take it for a lost one and send it again, so Synchronize skips ids in this
    // set.
    depositsUnderWay_.insert(match->uniqueId);
    const DepositStakesResult result = co_await service_.DepositStakes(match->uniqueId, match->stakesAmount);
    depositsUnderWay_.erase(match->uniqueId);
    co_return result;
}

QCoro::Task<DepositStakesResult> GameStakesManager::DoBuyIn(std::shared_ptr<Match> match) {
    // The books come first: if the game stops between the two steps, they still show the charge,
    // and the next pass sends the deposit. Without a charge the service isn't asked, and the
    // default result is returned.
    if (!co_await Charge(match)) co_return DepositStakesResult();
    co_return co_await DepositWithService(match);
}

QCoro::Task<DepositStakesResult> GameStakesManager::AutoDepositIfNecessary(std::shared_ptr<Match> match) {
    // Nothing owed is a success as well, whether the match has no stakes, is already paid or has
    // been concluded.
    if (!OwesBuyIn(*match)) co_return DepositStakesResult{.successful = true};
    co_return co_await DoBuyIn(match);
}

bool GameStakesManager::IsStakesDepositConsentRequired(const Match& match) const {
    return OwesBuyIn(match) && match.source != "random";
}

MatchConclusion GameStakesManager::GetMatchConclusion(const Match& match) const {
    // An unknown stake yields the default conclusion, with no payout and the disposition
    // "Unknown".
    if (const auto* table = GetTableByStakesLevel(match.stakesAmount))
        return Conclude(match, TermsOf(*table));
    log.Error("Failed to draw match conclusion, couldn't find an ET for ", match.stakesAmount);
    return {};
}

QCoro::Task<bool> GameStakesManager::ConcludeHighStakesMatch(std::shared_ptr<Match> match) {
    const schema::EntityTemplate* table = GetTableByStakesLevel(match->stakesAmount);
    if (!match->IsStakesMatch() || !table || !BooksOf(*match)) {
        log.Error(!match->IsStakesMatch() ? "Match was not a high stakes match"
                  : !table                ? "Failed to find ET for stakes payout"
                                          : "Failed to find match state for stakes payout");
        co_return false;
    }
    // Doesn't look at did_conclude itself; Synchronize tests that before it calls.
    MatchConclusion conclusion = GetMatchConclusion(*match);
    // The match can show a deposit that Charge could not take from the wallet. With a stake of
    // 100, a win worth 180 then pays 80 and a refund of 100 pays 0; the lower bound keeps a loss
    // at 0 instead of -100.
    if (OwesBuyIn(*match))  // what the wallet never gave doesn't come back to it
        conclusion.payoutAmount = std::max(0, conclusion.payoutAmount - match->stakesAmount);
    else if (BooksOf(*match)->has_deposited() && !match->HasCurrentPlayerDepositedStakes())
        conclusion.payoutAmount = BooksOf(*match)->stakes_amount();  // what the table never took does
    co_await PlayerCommand::Enqueue(ConcludeStakesMatchCommand::Create(
        match->uniqueId, table->entity_template_id(), conclusion.didWin, conclusion.disposition,
        conclusion.payoutAmount, conclusion.bothStakesDeposited));
    co_return true;
}

QCoro::Task<bool> GameStakesManager::SynchronizeAllMatches() {
    // Set before the test for a running pass, so that a call turned away there still leaves its
    // request behind.
    isSyncWanted_ = true;
    if (isSyncing_) co_return false;
    const QScopedValueRollback syncing(isSyncing_, true);
    try {
        // The request is cleared before the round starts, so one that arrives during the round
        // brings another. Several in the same round bring just one more.
        while (std::exchange(isSyncWanted_, false))
            for (const auto& match : service_.AllMatches())
                if (match->IsStakesMatch()) co_await Synchronize(match->uniqueId);
    } catch (const std::exception& error) {
        // An exception ends the pass, and the matches not yet reached wait for the next call.
        log.Error("Caught exception synchronizing state ", error.what());
    }
    co_return true;
}

QCoro::Task<> GameStakesManager::Synchronize(std::string matchId) {
    // Looked up by id just before use, since the matches handled earlier in the pass were awaited
    // and the service may hold a newer state by now.
    std::shared_ptr<Match> match = service_.GetMatch(matchId);
    if (!match || depositsUnderWay_.contains(matchId)) co_return;
    co_await InitializeHighStakesMatch(match);
    // The books are still missing if no table has this stake. They are looked up anew after each
    // wait instead of being held across it.
    if (!BooksOf(*match) || BooksOf(*match)->did_conclude()) co_return;

    if (match->HasCurrentPlayerDepositedStakes()) {
        // A failed charge doesn't stop the settling, because the payout is then reduced by the
        // unpaid stake.
        co_await Charge(match);  // once more if the game was killed before its next save
    } else if (BooksOf(*match)->has_deposited()) {
        // The service has not heard of the gems. Only if it won't have them do they go back.
        const DepositStakesResult deposit = co_await DepositWithService(match);
        // The older state still lacks the deposit, and settling by it would merely return the
        // stake even after a win. An answer that is neither success nor refusal leaves the match
        // for a later pass.
        if (deposit.successful) match = deposit.newMatchState;
        else if (!deposit.isRefused) co_return;
    }
    // After a refusal the gems come back only here, once the match is complete.
    if (match->IsComplete()) co_await ConcludeHighStakesMatch(match);
}

}
