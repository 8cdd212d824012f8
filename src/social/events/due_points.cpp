/*
 * Stores earned points in the player's record under tokens and posts them one token at a time. Add
 * and Send share waitingToken_: Add reuses it until Send takes it up.
 */
#include "social/events/due_points.h"

#include <algorithm>
#include <utility>

#include "commands/social/contest_points_commands.h"
#include "common/guid.h"
#include "common/numbers/integer.h"
#include "player/player.h"
#include "player/record_values.h"
#include "runtime/game_state.h"
#include "schema/player/player.pb.h"

namespace Zedoza::Game {

using Services::Social::ScoreAnswer;

static const auto& AllDue() { return GameState::Player->Record().due_points(); }

std::set<std::int64_t> DuePoints::Events() {
    std::set<std::int64_t> ids;
    for (const auto& [token, due] : AllDue()) ids.insert(due.event_id());
    return ids;
}

std::int32_t DuePoints::Sum() const {
    std::int64_t sum = 0;
    for (const auto& [token, due] : AllDue())
        if (due.event_id() == eventId_) sum += due.amount();
    // Summed in 64 bits, then held within 32.
    return Saturate(sum);
}

QCoro::Task<> DuePoints::Add(std::int32_t points) {
    if (points < 1) co_return;
    if (waitingToken_.empty()) waitingToken_ = NewGuid();
    co_await PlayerCommand::Enqueue(EarnContestPointsCommand::Create(waitingToken_, eventId_, points));
}

QCoro::Task<bool> DuePoints::Send(Post post) {
    constexpr double PauseAfterFailure = 5;
    // With nothing due, the pause is not consulted, the loop is skipped and the answer is true.
    if (isUnderWay_ || (HasAny() && !attempts_.BeginAfterFailure(PauseAfterFailure))) co_return false;
    isUnderWay_ = true;
    bool areCounted = true, isSettled = true;
    while (isSettled && HasAny()) {
        const std::vector<std::string> tokens = SortedKeys(AllDue());
        // HasAny has just held, so a token is found.
        const std::string token = *std::ranges::find_if(
            tokens, [this](const auto& token) { return AllDue().at(token).event_id() == eventId_; });
        // Must come before the post: points added during the wait then get a new token instead of
        // changing an amount already sent.
        if (token == waitingToken_) waitingToken_.clear();
        const ScoreAnswer answer = co_await post(AllDue().at(token).amount(), token);
        areCounted &= answer == ScoreAnswer::Counted;
        if (answer != ScoreAnswer::None)
            co_await PlayerCommand::Enqueue(SettleContestPointsCommand::Create(token));
        // Without an answer the token stays in the record, which ends the loop; a later Send posts
        // it again under the same token.
        isSettled = !AllDue().contains(token);
    }
    isUnderWay_ = false;
    attempts_.Note(isSettled);
    co_return areCounted;
}

}
