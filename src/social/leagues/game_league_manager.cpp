/*
 * Ties the player's league points and the upkeep of the league board to the running game, once
 * Init has registered for updates and won waves. An update starts a pass, one at a time, that
 * registers the player or reloads a board in sight, then sends tutorial points; other due points
 * go out beside it. An action is worth its configured amount times the live events' modifier, and
 * the booster comes on top. Points without a token are stored in duePoints_ before they are sent,
 * while those with a token go straight to the service. A finished send marks the board dirty, so
 * that a later pass can reload it.
 */
#include "social/leagues/game_league_manager.h"

#include <QScopedValueRollback>
#include <cmath>

#include "commands/rules/feature.h"
#include "commands/session/flag_commands.h"
#include "commands/social/league_commands.h"
#include "common/numbers/integer.h"
#include "content/requirements/requirement_manager.h"
#include "content/templates/known_ets.h"
#include "player/player.h"
#include "player/record_values.h"
#include "player/saved_names.h"
#include "runtime/clock/game_time.h"
#include "runtime/game_state.h"
#include "runtime/logging/logger.h"
#include "runtime/logging/stats.h"
#include "runtime/tasks/tasks.h"
#include "schema/player/player.pb.h"
#include "services/social/events/live_ops_manager.h"

namespace Zedoza::Game {

using namespace Services::Social;
using TaskExtensions::WrapErrors;

static const Logger log("Zedoza.Game.GameLeagueManager");

// In single precision, halves to even.
static std::int32_t Scaled(std::int32_t points, float factor) {
    // nearbyint rounds in the current mode, by default halves to even: 5 points at 1.5 are 7.5 and
    // make 8, but at 0.5 they are 2.5 and make 2.
    return ToInteger<std::int32_t>(std::nearbyint(factor * static_cast<float>(points)));
}

// The percentage comes on top of the full amount: 50 gives (50 + 100) / 100 = 1.5, so 10 points
// become 15. A booster that expires at this very moment is already over.
static std::int32_t Boosted(std::int32_t points) {
    const schema::LeagueBoosterState& booster = GameState::Player->Record().league_booster();
    if (ToDateTime(booster.expiration()) <= GameTime::Now() || booster.multiplier_percent() <= 0)
        return points;
    return Scaled(points, (static_cast<float>(booster.multiplier_percent()) + 100) / 100);
}

void GameLeagueManager::Init() {
    UpdateManager::Register(*this);
    waveWon_ = WonWave::Subscribe(*GameState::Player, [this](const WonWave& wave) { LogWonWave(wave); });
}

// Neither task is awaited. KeepUp may still wait for an answer from an earlier update, hence the
// flag; due points don't wait for it.
void GameLeagueManager::Update() {
    if (!IsEnabled()) return;
    if (!isKeepingUp_) WrapErrors(KeepUp());
    if (IsRegistered()) WrapErrors(SendDuePoints());
}

// One request after the other: a service that doesn't answer has enough of the first.
QCoro::Task<> GameLeagueManager::KeepUp() {
    // Put back however the coroutine ends, also by an exception, so a failed pass doesn't block
    // the later ones.
    const QScopedValueRollback keepingUp(isKeepingUp_, true);
    const auto& board = service_.LeagueLeaderboard;
    // boardSeenAt_ starts at the lowest double, so the board is out of sight until
    // NoteBoardInSight is first called.
    const bool isInSight = RealTime() - boardSeenAt_ < 2;
    // A pass that registers the player asks for no board; that is left to a later one.
    if (!IsRegistered()) co_await RegisterIfRequired();
    else if (isInSight && (!board || board->WantsReload())) co_await RefreshLeaderboard();
    co_await SendTutorialPoints();
}

QCoro::Task<bool> GameLeagueManager::RegisterIfRequired() {
    // False also for a player who is registered already, so the answer doesn't tell whether they
    // take part.
    if (!IsEnabled() || IsRegistered() || !Feature::IsUnlocked(KnownETs::FeatureLeagues)) co_return false;
    co_return co_await service_.RegisterForLeagues();
}

// Season n ends at the base time plus n lengths: with base 1000 and length 100, season 3 ends at
// 1300, and at 1250 there are 50 seconds left. The result is negative once the end has passed.
TimeSpan GameLeagueManager::TimeTillNextLeague() const {
    const auto& configuration = service_.Configuration();
    if (!configuration) return {};
    // Whoever comes back on a season's last day begins with the next one.
    const std::int32_t season = std::max(service_.CurrentSeason(), service_.PlayerSeason());
    // In doubles, as the service's numbers may be of any size.
    const double end = static_cast<double>(configuration->recurBaseTime) +
                       static_cast<double>(configuration->recurSeconds) * season;
    // About 101 years in seconds. The clamp bounds what FromSeconds has to convert, whatever the
    // service sent.
    constexpr double ACentury = 3.2e9;
    return FromSeconds(
        std::clamp(end - static_cast<double>(GameTime::Now().UnixSeconds()), -ACentury, ACentury));
}

std::int32_t GameLeagueManager::Position() const {
    const auto& board = service_.LeagueLeaderboard;
    return IsTakingPart() && board ? board->GetMyPosition() + 1 : -1;
}

void GameLeagueManager::DirtyLeaderboard() {
    if (IsTakingPart() && service_.LeagueLeaderboard) service_.LeagueLeaderboard->MarkDirty();
}

std::int32_t GameLeagueManager::GetLeaguePointsForAction(const std::string& action) const {
    // Has to stay ahead of the loop, which dereferences the configuration.
    if (!IsEnabled()) return -1;
    std::int32_t points = -1;
    for (const LeagueScoringAction& scoring : service_.Configuration()->scoringActions)
        if (scoring.scoringName == action) points = scoring.scoringAmount;  // the last one counts
    const auto modifier = static_cast<float>(GetModifierForAction(action));
    // The -1 for an unknown action must leave unscaled, as callers take a negative amount for "not
    // configured".
    if (points < 0 || modifier == 1) return points;

    const std::int32_t scaled = Scaled(points, modifier);
    log.Info("Scaled league points from ", points, " to ", scaled, " for action ", action, "(", modifier,
             ")");
    return scaled;
}

// Modifiers add up: 1.5 and 2 make 2.5.
double GameLeagueManager::GetModifierForAction(const std::string& action) const {
    // Each effect adds only its distance from 1, so one below 1 takes away: 0.5 and 1.5 together
    // make 1.
    double sum = 1;
    for (const auto& operation : liveOps_.GetCurrentActiveEvents())
        for (const LeaguePointsModifierLiveOpsEffect& effect : operation->leaguePointsModifiers)
            if (effect.Modifies(action) && RequirementManager::CheckVisibleAndUnlocked(
                                               &effect.requirements, *GameState::Player, GameTime::Now()))
                sum += effect.multiplier - 1;
    return sum;
}

QCoro::Task<bool> GameLeagueManager::LogLeagueAction(std::string action, std::string token) {
    if (!IsTakingPart()) co_return false;
    const std::int32_t amount = GetLeaguePointsForAction(action);
    // Zero passes and is sent like any other amount; only a negative one is an error.
    if (amount < 0) {
        log.Error("Failed to log league action, no points were configured ", action);
        co_return false;
    }
    Stats::Count(StatsAction::leagues_add_points, StatsProp::quantity, amount, StatsProp::source, action);
    if (token.empty()) co_return co_await UpdateScore(amount);
    // Bypasses duePoints_, so nothing here repeats the request. The caller has to come again with
    // the same token until the answer is Counted.
    const ScoreAnswer answer = co_await service_.UpdateScore(Boosted(amount), std::move(token));
    DirtyLeaderboard();
    co_return answer == ScoreAnswer::Counted;
}

QCoro::Task<bool> GameLeagueManager::UpdateScore(std::int32_t amount) {
    // The booster applies at the moment of earning, so points that are sent after it has run out
    // keep it. They are stored before the request goes out, so that they stay due if it gets no
    // answer.
    co_await duePoints_.Add(Boosted(amount));
    co_return co_await SendDuePoints();
}

QCoro::Task<bool> GameLeagueManager::SendDuePoints() {
    // Having nothing to send counts as success.
    if (!duePoints_.HasAny()) co_return true;
    const bool areCounted = co_await duePoints_.Send([this](std::int32_t points, std::string token) {
        return service_.UpdateScore(points, std::move(token));
    });
    // Also after a failure, as a request without an answer may still have reached the service.
    DirtyLeaderboard();
    co_return areCounted;
}

void GameLeagueManager::LogWonWave(const WonWave& wave) {
    const char* action = wave.isNew ? LeagueScoringAction::FinishLevel : LeagueScoringAction::RepeatLevel;
    // Asked beforehand so that a wave without configured points passes quietly; LogLeagueAction
    // would log an error for it.
    if (GetLeaguePointsForAction(action) > 0) WrapErrors(LogLeagueAction(action));
}

void GameLeagueManager::EarnTutorialPoints() {
    // The flag goes first: SendTutorialPoints does nothing without it, and KeepUp finds it again
    // if this attempt fails.
    SetFlagCommand::Send(SavedFlags::LeaguesTutorialPointsDue, 1);
    WrapErrors(SendTutorialPoints());
}

QCoro::Task<> GameLeagueManager::SendTutorialPoints() {
    const std::string action = LeagueScoringAction::CompleteLeagueTutorial;
    // Begin stands last, so an attempt is begun only when there is something to send and a league
    // to send it to.
    if (GameState::Player->GetFlag(SavedFlags::LeaguesTutorialPointsDue) < 1 || !IsTakingPart() ||
        GetLeaguePointsForAction(action) < 0 || !tutorialPoints_.Begin(10))
        co_return;
    const bool isCounted = co_await LogLeagueAction(action, "LeagueTutorial");
    tutorialPoints_.Note(isCounted);
    // Cleared only once the points are counted. Until then later passes try again with the same
    // token.
    if (isCounted) SetFlagCommand::Send(SavedFlags::LeaguesTutorialPointsDue, 0);
}

// Of a chest the save decides: the service may have been told of one that the player then lost.
std::optional<LeagueReward> GameLeagueManager::GetFirstUnclaimedReward() const {
    // A reward without a chest drops out once the service calls it claimed; with a chest, only
    // CanClaim can rule it out.
    for (const LeagueReward& reward : service_.Rewards())
        if ((!reward.claimed || reward.reward) &&
            ClaimLeagueRewardsCommand::CanClaim(*GameState::Player, reward.season))
            return reward;
    return {};
}

QCoro::Task<bool> GameLeagueManager::MarkLeagueRewardSeen(const LeagueReward& reward) {
    const auto& board = reward.finalLeaderboard;
    const std::string result = reward.didPromote ? "promoted" : reward.didDemote ? "relegated" : "maintained";
    // Counted on each call, whether or not the claim then succeeds. Without a final board or an
    // own row in it, the points are 0.
    Stats::Count(StatsAction::leagues_view_end_week_sequence,
                 {{StatsProp::season_id, reward.season},
                  {StatsProp::position, reward.position},
                  {StatsProp::points, board && board->me ? board->me->score : 0},
                  {StatsProp::result, result},
                  {StatsProp::next_league, reward.newLeague}});
    return service_.ClaimLeagueReward(reward.season);
}

QCoro::Task<bool> GameLeagueManager::AdminAction(std::string actionType) {
    const bool isDone = co_await service_.AdminAction(actionType);
    DirtyLeaderboard();
    co_return isDone;
}

}
