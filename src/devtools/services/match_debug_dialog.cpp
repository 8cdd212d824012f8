/*
 * Turns the player's matches into list rows that say which moves are open, and carries out those
 * moves with random scores. The coroutines that act on a match look it up by its id, stop if it is
 * gone or the action is refused, await the match manager and rebuild the list. Passing and
 * finishing first work out the state after a turn of the local player.
 */
#include "devtools/services/match_debug_dialog.h"

#include <QRandomGenerator>

#include "common/texts/text.h"
#include "player/features/match_game_state.h"
#include "presentation/qml/qml_type.h"
#include "runtime/logging/logger.h"
#include "runtime/service_locator.h"
#include "social/matches/game_match_manager.h"
#include "ui/texts/format.h"

namespace Zedoza::Game {

using namespace std::chrono_literals;

static const QmlType<MatchDebugDialog> registered;

static GameMatchManager& Matches() { return *ServiceLocator::Matches; }

// The upper bound is exclusive, so scores run from 1 to 4.
static std::int32_t RandomScore() { return QRandomGenerator::global()->bounded(1, 5); }

static schema::MatchGameState StateOf(const Match& match) {
    // value_or evaluates its argument in either case, so CreateMatchGameState runs even for a
    // match that has a state.
    return match.deserializedGameState.value_or(CreateMatchGameState(match));
}

static schema::MatchGameState AfterMyTurn(const Match& match) {
    // A copy, so the match keeps its old state until the manager is given the new one.
    schema::MatchGameState state = StateOf(match);
    SubmitTurn(state, match.localPlayerId, RandomScore(), false);
    return state;
}

static MatchDebugMatchItem Describe(const Match& match) {
    const schema::MatchGameState state = StateOf(match);
    const int turns = state.turns_size();
    const auto seat = [&](int index) {
        if (index >= state.players_size()) return Text("Player missing");
        return Text("Player ", state.players(index).player_id(), " score: ", state.players(index).score());
    };
    // A conceded match with no turn or one turn reads as cancelled; from two turns on it names who
    // conceded.
    const std::string status = !match.conceded ? match.status
                               : turns > 1     ? Text("conceded by ", match.concededBy)
                                               : "cancelled";
    const bool hasOpponent = state.players_size() > 1;
    const bool isOpen = hasOpponent && !match.IsComplete();
    // Passing is open before the first turn, or when the last turn was not the local player's.
    // With two turns, turns(1) decides.
    return {.matchId = ToQt(match.uniqueId),
            .facts = ToQt(Text("Match ID: ", match.uniqueId, "\nStatus: ", status, "\nIs Bot: ",
                               match.isBotMatch, "\nTurn Count: ", turns, "\n", seat(0), "\n", seat(1))),
            .canPass = isOpen && (turns == 0 || state.turns(turns - 1).player_id() != match.localPlayerId),
            .canEnd = isOpen,
            .canCancel = !hasOpponent && !match.WasCancelled()};
}

QCoro::Task<> MatchDebugDialog::Display() {
    return ShowDialog<MatchDebugDialog>("UI/Dialogs/MatchDebugDialog");
}

void MatchDebugDialog::Show() {
    KeepFresh([this] { UpdateList(); }, 250ms);
}

void MatchDebugDialog::UpdateList() {
    std::vector<MatchDebugMatchItem> items;
    for (const auto& match : Matches().AllMatches()) items.push_back(Describe(*match));
    matchItems_.Refresh(std::move(items));
}

ScreenTask MatchDebugDialog::BeginNewMatch(bool isBotMatch) {
    const Action action = BeginAction();
    if (!action) co_return;
    WriteToConsole(LogLevel::Info, "Creating new match");
    co_await Matches().BeginNewMatch({.isBotMatch = isBotMatch});
    UpdateList();
}

ScreenTask MatchDebugDialog::PassTurn(std::string matchId) {
    const Action action = BeginAction();
    const auto match = Matches().Service().GetMatch(matchId);
    if (!action || !match) co_return;
    const schema::MatchGameState state = AfterMyTurn(*match);
    Services::Social::MatchTurn turn;
    // The bot answers the state that already holds the local player's turn, and its answer travels
    // with that turn. Against a person botAnswer stays unset.
    if (match->isBotMatch) turn.botAnswer = BotTurnGenerator::GenerateTurn(*match, state, RandomScore());
    co_await Matches().PassTurn(match, state, turn);
    UpdateList();
}

ScreenTask MatchDebugDialog::Finish(std::string matchId) {
    const Action action = BeginAction();
    const auto match = Matches().Service().GetMatch(matchId);
    if (!action || !match) co_return;
    const schema::MatchGameState state = AfterMyTurn(*match);
    // The winner is read from the same state that is sent, so the random last turn counts.
    co_await Matches().CompleteMatch(match, state, {.winningPlayer = GetWinningPlayer(state)});
    UpdateList();
}

ScreenTask MatchDebugDialog::Concede(std::string matchId) {
    const Action action = BeginAction();
    const auto match = Matches().Service().GetMatch(matchId);
    if (!action || !match) co_return;
    // Serves conceding and cancelling alike. The limit matches the one in Describe: a turn count
    // of 1 gives true, 2 gives false.
    co_await Matches().ConcedeMatch(match, match->turnCount < 2, true);
    UpdateList();
}

}

#include "moc_match_debug_dialog.cpp"
