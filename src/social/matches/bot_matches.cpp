// Matches that bots begin, and the bots' moves.

#include <QRandomGenerator>
#include <QScopedValueRollback>
#include <algorithm>

#include "commands/session/flag_commands.h"
#include "commands/social/match_commands.h"
#include "player/features/match_game_state.h"
#include "player/player.h"
#include "player/saved_names.h"
#include "runtime/clock/game_time.h"
#include "runtime/game_constants.h"
#include "runtime/game_state.h"
#include "runtime/logging/logger.h"
#include "runtime/service_locator.h"
#include "runtime/tasks/tasks.h"
#include "runtime/texts/loc.h"
#include "services/social/profiles/profile_manager.h"
#include "services/social/social_manager.h"
#include "social/matches/game_match_manager.h"
#include "social/matches/match_expiry.h"

namespace Zedoza::Game {

using namespace Services::Social;
using namespace std::chrono_literals;

namespace {

const Logger log("Zedoza.Game.GameMatchManager");

constexpr std::int32_t BotFirstMoveScore = 1;
// Ten years is 315,360,000 seconds, which still fits the 32-bit delay. The scheduling pass leaves
// such a match alone, as its time hasn't come, until ActivateParkedBotMatch picks it.
constexpr std::chrono::seconds ParkedDelay = std::chrono::days(3650);

// A stretch of the time ahead that should hold a bot match, and from where in it a new one is drawn.
struct Bucket {
    // The stretch includes from and excludes until. Drawing starts later than from, so that a new
    // match stays in its stretch for a while: one drawn at 25 hours takes an hour to slide out of
    // SecondDay.
    std::chrono::seconds from, until, drawnFrom;

    bool IsEmpty(const MatchParticipant& me) const {
        const std::int64_t now = GameTime::Now().UnixSeconds();
        return std::ranges::none_of(me.scheduledBotMatches, [&](const ScheduledBotMatch& match) {
            // An overdue match gives a negative number and so fills no bucket. One that is 5 hours
            // ahead fills FirstDay but leaves FourHours empty.
            const std::chrono::seconds ahead(match.firesOn - now);
            return ahead >= from && ahead < until;
        });
    }
    std::int32_t DrawDelay() const {
        // The upper bound is exclusive, as in IsEmpty, so a draw lands inside its own bucket:
        // FourHours gives 3600 to 14399 seconds.
        return QRandomGenerator::global()->bounded(int(drawnFrom.count()), int(until.count()));
    }
};

constexpr Bucket FirstMinutes{0s, 5min, 2min};
constexpr Bucket FourHours{0h, 4h, 1h};
constexpr Bucket FirstDay{0h, 24h, 13h};
constexpr Bucket SecondDay{24h, 48h, 25h};
constexpr std::array ThreeDays{FourHours, Bucket{4h, 12h, 5h}, Bucket{12h, 24h, 13h}, SecondDay,
                               Bucket{48h, 72h, 49h}};

bool IsRunningBotMatch(const Match& match) { return match.isBotMatch && match.IsInProgress(); }

// Logs and returns the null match in one go, so that ActivateBotMatch can leave with it in a
// single statement.
std::shared_ptr<Match> FailActivation(const auto&... reason) {
    log.Error("Failed to activate a bot match", reason...);
    return nullptr;
}

// Looks only in the cache and doesn't load. A bot whose profile isn't there yet has no name, and
// the notifications that need one are left out.
std::optional<Substitutions> NameOfBot(std::int64_t playerId) {
    const auto profile = ServiceLocator::Social->Profiles()->GetCachedProfile(playerId);
    if (!profile) return {};
    return Substitutions{{"screenName", profile->ScreenNameWithoutSuffix()}};
}

}

// The delays of the matches that are missing: one in the first hours of a player's life, then one a day.
std::vector<std::int32_t> GameMatchManager::PlanBotMatches() const {
    std::vector<std::int32_t> delays;
    // The flag allows this once per player; its default of -1 stands for not yet planned.
    if (FourHours.IsEmpty(service_.Me()) &&
        GameState::Player->GetFlag(SavedFlags::EarlyMatchPlanned, -1) < 1) {
        SetFlagCommand::Send(SavedFlags::EarlyMatchPlanned, 1);
        delays.push_back(FourHours.DrawDelay());
    }
    // Looks at what is already scheduled, not at the delays collected above. A new player may thus
    // get three at once, say at 2, 15 and 30 hours.
    for (const Bucket& day : {FirstDay, SecondDay})
        if (day.IsEmpty(service_.Me())) delays.push_back(day.DrawDelay());

    int running = 0, withBots = 0;
    for (const auto& match : AllMatches()) {
        running += match->IsInProgress();
        withBots += IsRunningBotMatch(*match);
    }
    // Drops the whole plan when the player is busy: with two running bot matches, or with three
    // running matches of whatever kind.
    if (withBots > 1 || running > 2) return {};
    return delays;
}

QCoro::Task<> GameMatchManager::ScheduleAndActivateBotGames() {
    const MatchParticipant& me = service_.Me();  // each reply changes it
    // isPanicked_ is set below when an activation fails, and from then on a pass ends here.
    if (isPanicked_ || std::ssize(me.scheduledBotMatches) >= botTuning.maxScheduledBots) co_return;
    // Update and CreateInstantBotMatch read this flag to keep a second pass from starting. The
    // rollback resets it on each way out, the early return below included.
    const QScopedValueRollback scheduling(isSchedulingBotGames_, true);

    for (const std::int32_t delay : PlanBotMatches()) {
        // Counted anew for each delay, because the reply to the last one may have changed the
        // list.
        const std::ptrdiff_t scheduled = std::ssize(me.scheduledBotMatches);
        if (std::ssize(me.activeMatches) + scheduled >= me.matchLimit) break;
        co_await service_.ScheduleBotMatch(delay, false);
        // The reply itself isn't looked at: scheduling counts as done when the list has grown.
        botScheduling_.Note(std::ssize(me.scheduledBotMatches) > scheduled);
        if (botScheduling_.HasFailed()) break;
    }

    const std::int64_t now = GameTime::Now().UnixSeconds();
    // Walks a copy, since activating a match changes the list while the loop waits.
    for (const ScheduledBotMatch& scheduled : std::vector(me.scheduledBotMatches)) {
        // Skips what is still ahead and starts what is overdue. The first failure ends the pass.
        if (scheduled.firesOn >= now || co_await ActivateBotMatch(scheduled)) continue;
        isPanicked_ = true;
        FailActivation(". Bailing");
        co_return;
    }

    std::vector<std::int64_t> bots;  // notifications will name them
    // Read after the activations, so only matches still to come are included. NameOfBot later
    // finds these profiles in the cache.
    for (const ScheduledBotMatch& scheduled : me.scheduledBotMatches) bots.push_back(scheduled.opponentId);
    if (!bots.empty())
        TaskExtensions::WrapErrors(ServiceLocator::Social->Profiles()->LoadPlayerProfiles(bots));
}

// Fills every empty stretch of the next three days, without the limits of the regular pass. With
// nothing scheduled that makes five matches, and a sixth within minutes when it isn't a release
// build.
QCoro::Task<> GameMatchManager::ScheduleBotGames() {
    const QScopedValueRollback scheduling(isSchedulingBotGames_, true);
    std::vector<std::int32_t> delays;
    if (!GameConstants::IsReleaseBuild && FirstMinutes.IsEmpty(service_.Me()))
        delays.push_back(FirstMinutes.DrawDelay());
    // All gaps are found before anything is scheduled, so a match drawn for the first minutes
    // doesn't fill FourHours as well.
    for (const Bucket& bucket : ThreeDays)
        if (bucket.IsEmpty(service_.Me())) delays.push_back(bucket.DrawDelay());
    for (const std::int32_t delay : delays) co_await service_.ScheduleBotMatch(delay, false);
}

QCoro::Task<> GameMatchManager::CreateInstantBotMatch() {
    // A negative delay makes the match overdue from the start, so the activation loop takes it in
    // the pass that follows.
    co_await service_.ScheduleBotMatch(-10, false);
    // A second pass at once would activate the same match twice; after the running one, the next finds it.
    if (!isSchedulingBotGames_) co_await ScheduleAndActivateBotGames();
}

QCoro::Task<bool> GameMatchManager::ParkBotMatch(std::size_t place) {
    // The place is an index into all scheduled matches, not just the parked ones: 0 needs an empty
    // list, 1 allows a single match in it.
    if (service_.Me().scheduledBotMatches.size() > place) {
        log.Error("Skipping scheduling of a ", place == 0 ? "first" : "second",
                  " bot match as we already have one");
        co_return false;
    }
    co_return (co_await service_.ScheduleBotMatch(ParkedDelay.count(), true)).successful;
}

GameMatchManager::MatchTask GameMatchManager::ActivateParkedBotMatch(std::size_t place) {
    const std::vector<ScheduledBotMatch>& scheduled = service_.Me().scheduledBotMatches;
    // The match is handed over as a copy, because the list it comes from changes while the
    // activation waits.
    if (place < scheduled.size()) co_return co_await ActivateBotMatch(scheduled[place]);
    log.Error("Skipping scheduling of a activating bot match as we have none");
    co_return std::shared_ptr<Match>();
}

GameMatchManager::MatchTask GameMatchManager::ActivateBotMatch(ScheduledBotMatch scheduled) {
    // The greeting is drawn at activation, not at scheduling, so it goes by how many bots the
    // player has met by now. It may be empty.
    const MatchResponse activated =
        co_await service_.ActivateBotMatch(scheduled.uniqueId, std::string(MainMatchmakingQueue),
                                           BotQuipManager::GetInitialBotChat(*GameState::Player, scheduled));
    if (!activated.successful) co_return FailActivation(" ", activated.errorCode);
    if (!activated.newMatch) co_return FailActivation(", match data was null");
    // The score makes StartMatch play the bot's opening move before the match is sent.
    const std::shared_ptr<Match> match = co_await StartMatch(activated.newMatch, {}, BotFirstMoveScore);
    if (!match) co_return FailActivation(", start match result was null");
    // Counted only once the match has really started. The command after it isn't waited for.
    ++botMatchesActivatedThisSession;
    TaskExtensions::WrapErrors(PlayerCommand::Enqueue(RecordBotMatchCreatedCommand::Create()));
    co_return match;
}

// Goes through the matches three times: for chats that are due, for moves that are due, and for
// bots that have just begun to think. Chats come first, because playing a move takes the pending
// turn away along with its chat.
QCoro::Task<std::int32_t> GameMatchManager::AdvanceBotGames() {
    const QScopedValueRollback ticking(isTickingBotGames_, true);
    const std::int64_t now = GameTime::Now().UnixSeconds();
    // Null unless a bot match is running and has a turn waiting, so the loops need no other check.
    const auto pendingTurnOf = [](const Match& match) {
        return IsRunningBotMatch(match) && match.pendingTurn ? &*match.pendingTurn : nullptr;
    };

    for (const auto& match : AllMatches())
        if (const auto* turn = pendingTurnOf(*match);
            turn && turn->HasChat() && turn->botMatchChatSendTime <= now)
            co_await PostBotChat(match);

    std::int32_t turnsPlayed = 0;
    for (const auto& match : AllMatches()) {
        // A turn due at this very second is played.
        if (const auto* turn = pendingTurnOf(*match); !turn || turn->happensOn > now) continue;
        co_await AdvanceBotGame(match);
        ++turnsPlayed;
    }

    // Uses the current time again, as the moves above may have taken a while. The exchange raises
    // the event once for as long as isBotTurnActive stays set.
    for (const auto& match : AllMatches())
        if (match->IsInProgress() && IsBotTurnMatchActive(*match, GameTime::Now()) &&
            !std::exchange(match->isBotTurnActive, true))
            OnBotMatchTurnStarted.Raise(*match);
    co_return turnsPlayed;
}

// The line, like the turn below, leaves the record first: what fails waits for the next refresh.
QCoro::Task<> GameMatchManager::PostBotChat(std::shared_ptr<Match> match) {
    const MatchChatLine line{
        .messageContents = std::exchange(match->pendingTurn->botChatMessagePendingText, {}),
        .postAsBot = true,
        .timeStamp = std::exchange(match->pendingTurn->botMatchChatSendTime, 0)};
    co_await service_.PostUserChatMessage(match->uniqueId, line);
    Announce(OnBotChatPosted, match->uniqueId);
}

QCoro::Task<> GameMatchManager::AdvanceBotGame(std::shared_ptr<Match> match) {
    // The caller must have checked that a turn is pending. Taking it out before the first wait
    // keeps a later tick from playing it twice.
    const MatchPendingBotTurn turn = *std::exchange(match->pendingTurn, std::nullopt);
    const MatchMove move{.turnDescription = turn.botNewMoveDescription};
    // A move that ends the game settles the match and names the winner; another one passes the
    // turn back with new expiry messages.
    if (turn.botNextMoveCompleted)
        co_await CompleteMatch(match, turn.newGameState,
                               {.winningPlayer = GetWinningPlayer(turn.newGameState),
                                .completeDescription = turn.botMatchCompletedText,
                                .move = move});
    else
        co_await PassTurn(
            match, turn.newGameState,
            {.move = move, .isBotTurn = true, .expiryNotifications = GenerateExpiryMessages(*match)});
    Announce(OnBotMoveMade, match->uniqueId);
}

bool GameMatchManager::IsBotOnline(std::int64_t playerId) const {
    // One match is enough: a bot that is away from one counts as online if it seems present in
    // another.
    return std::ranges::any_of(AllMatches(), [&](const auto& match) {
        return std::ranges::count(match->players, playerId) > 0 &&
               IsBotOnlineForMatch(*match, GameTime::Now());
    });
}

void GameMatchManager::ScheduleBotMatchNotifications(DateTime utcNow, const ScheduleReminder& remind) const {
    const auto schedule = [&](std::int64_t time, const std::string& body, const std::string& title) {
        remind(DateTime::FromUnixSeconds(time), body, title);
    };
    for (const auto& match : AllMatches()) {
        // Only matches in which the player waits for the bot have a move to tell of.
        if (!IsRunningBotMatch(*match) || match->IsMyTurn() || !match->pendingTurn) continue;
        const MatchPendingBotTurn& turn = *match->pendingTurn;
        // Comes before the name is looked up, because the move's text is already in the turn. The
        // chat's needs the name.
        schedule(turn.happensOn, turn.botNextMovePNBody, turn.botNextMovePNTitle);
        const auto bot = NameOfBot(match->OpponentId());
        if (!bot || !turn.HasChat()) continue;
        const std::string title = Loc::alize("pn_chat_message_title", *bot);
        log.Error("Scheduling faux bot notification ", title, " - ");
        schedule(turn.botMatchChatSendTime, Loc::alize("pn_chat_message_body"), title);
    }
    for (const ScheduledBotMatch& scheduled : service_.Me().scheduledBotMatches)
        if (const auto bot = NameOfBot(scheduled.opponentId); bot && scheduled.firesOn > utcNow.UnixSeconds())
            schedule(scheduled.firesOn, Loc::alize("bot_invite_body"), Loc::alize("bot_invite_title", *bot));
}

}
