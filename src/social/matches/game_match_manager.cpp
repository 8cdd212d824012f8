/*
 * Finds, creates and starts matches for the player, and keeps them current while the game runs.
 * Update is the heartbeat: it starts the time-outs, bot moves, bot scheduling and invitations,
 * each guarded by a flag or a due time. New matches go through CompleteTerms, then the service,
 * then BuyIn and, unless the opponent has already moved, StartMatch. Listeners hear of changes
 * through the OnMatch events.
 */
#include "social/matches/game_match_manager.h"

#include <QGuiApplication>
#include <algorithm>

#include "ads/mediation/conversion_events.h"
#include "common/texts/text.h"
#include "player/player.h"
#include "player/rules/matchmaking.h"
#include "player/saved_names.h"
#include "runtime/clock/game_time.h"
#include "runtime/device/device_preferences.h"
#include "runtime/device/player_preferences_manager.h"
#include "runtime/device/real_time.h"
#include "runtime/game_state.h"
#include "runtime/logging/logger.h"
#include "runtime/service_locator.h"
#include "runtime/tasks/tasks.h"
#include "runtime/texts/loc.h"
#include "schema/player/player.pb.h"
#include "services/social/chat/chat_manager.h"
#include "services/social/social_manager.h"
#include "services/social/transport/social_error_codes.h"
#include "social/matches/game_stakes_manager.h"
#include "social/matches/match_expiry.h"
#include "ui/dialogs/alert_dialog.h"
#include "ui/tutorial/ux_script_manager.h"

namespace Zedoza::Game {

using namespace Services::Social;

static const Logger log("Zedoza.Game.GameMatchManager");

// Fills only what the caller left empty. The difficulty is the last one used on this device and
// may still be empty afterwards.
static MatchTerms WithPlayersDefaults(MatchTerms terms) {
    if (terms.format.empty()) terms.format = GameFormatDefault;
    if (terms.difficulty.empty())
        terms.difficulty = DevicePreferences::Get("LastGameDifficulty", std::string());
    if (terms.locale.empty()) terms.locale = ServiceLocator::Preferences->Locale();
    return terms;
}

static void TellOfFailure(std::int32_t errorCode) {
    // The code for too many matches leads to create_match_error_max_matches_header and _body; all
    // others share the generic texts.
    const std::string key =
        Text("create_match_error_",
             errorCode == SocialErrorCodes::MatchMakingTooManyActiveMatches ? "max_matches" : "generic");
    TaskExtensions::WrapErrors(AlertDialog::Display(Loc::alize(key + "_header"), Loc::alize(key + "_body")));
}

GameMatchManager::GameMatchManager(MatchManager& service, GameStakesManager& stakes)
    : service_(service), stakes_(stakes) {}

void GameMatchManager::Init() {
    UpdateManager::Register(*this);
    matchUpdates_ = service_.OnMatchUpdated.Subscribe(
        [this](const std::string& matchId) { TaskExtensions::WrapErrors(BeginRefreshMatches(matchId)); });
    TaskExtensions::WrapErrors(TimeOutGames(true));
}

void GameMatchManager::Update() {
    // Everything below, bot moves included, waits while a tutorial script is active.
    if (!Enabled() || (ServiceLocator::UXScripts && ServiceLocator::UXScripts->ActiveScript())) return;
    if (RealTime() >= timeOutDueAt_) TaskExtensions::WrapErrors(TimeOutGames());
    // These tasks run on over several updates; without the flags each update would start another
    // on top.
    if (!isTickingBotGames_) TaskExtensions::WrapErrors(AdvanceBotGames());
    constexpr double Pause = 0.5;
    // The flag is tested first, so Begin isn't asked while a pass is still running.
    if (!isSchedulingBotGames_ && botScheduling_.Begin(Pause))
        TaskExtensions::WrapErrors(ScheduleAndActivateBotGames());
    if (!isActivatingPendingInvitations_ && invitationActivating_.Begin(Pause))
        TaskExtensions::WrapErrors(ActivatePendingInvitations());
}

// The id is taken by value, because the caller's string may be gone when the refresh returns.
QCoro::Task<> GameMatchManager::BeginRefreshMatches(std::string matchIdInQuestion) {
    // Must be read before the refresh, which may add the match; afterwards a new one couldn't be
    // told from an old one.
    const bool wasKnown = service_.GetMatch(matchIdInQuestion) != nullptr;
    co_await service_.RefreshMatches(false);
    Announce(OnMatchUpdated, matchIdInQuestion);
    if (!wasKnown) Announce(OnMatchCreated, matchIdInQuestion);
}

// With the match as the service has last shown it.
void GameMatchManager::Announce(const Subscribers<const Match&>& event, const std::string& matchId) const {
    // A match that the service no longer has raises nothing.
    if (const auto match = service_.GetMatch(matchId)) event.Raise(*match);
}

QCoro::Task<bool> GameMatchManager::RegisterForMatches() {
    return service_.RegisterForMatches(std::string(MainMatchmakingQueue),
                                       std::string(DefaultMatchMakingScore));
}

// False for a format that the service doesn't know.
bool GameMatchManager::CompleteTerms(MatchTerms& terms) const {
    terms = WithPlayersDefaults(std::move(terms));
    // A rematch brings its own messages, and so doesn't need its format to be looked up.
    if (terms.notifications) return true;
    const auto format = service_.Formats().find(terms.format);
    if (format == service_.Formats().end()) {
        if (Enabled()) log.Error("There is no match format ", terms.format);
        return false;
    }
    // Needs the format and stakes, so it comes after the defaults.
    terms.notifications = GenerateExpiryMessages(format->second, terms.stakes);
    return true;
}

// A player with nothing to do gets a bot, though not too often.
bool GameMatchManager::WantsBot(const MatchTerms& terms) const {
    const schema::Player& player = GameState::Player->Record();
    // Waiting for a human opponent still counts as idle; a running bot match or a turn of one's
    // own doesn't.
    const bool isIdle = std::ranges::none_of(AllMatches(), [](const auto& match) {
        return match->IsInProgress() && (match->isBotMatch || match->IsMyTurn());
    });
    const std::chrono::seconds sinceLastBot(GameTime::Now().UnixSeconds() - player.last_bot_match_time());
    // With 6 hours configured, 7 hours since the last bot will do, and exactly 6 won't. If a human
    // is required in between, one bot match in a row already blocks the next.
    const bool isDue = isIdle && sinceLastBot > std::chrono::hours(botTuning.quickplayBotHours) &&
                       (player.sequential_bot_matches() < 1 || !botTuning.requireHuman);
    // Holding Shift asks for a bot regardless of the waiting time.
    const bool isAskedFor = QGuiApplication::keyboardModifiers().testFlag(Qt::ShiftModifier);
    const bool wantsBot = terms.stakes < 1 && (isDue || isAskedFor);

    const auto format = service_.Formats().find(terms.format);
    if (format == service_.Formats().end()) return wantsBot;
    // The format has the last word: without botsEnabled there is no bot, and with botsDefaulted as
    // well there is one whatever the checks above say.
    return format->second.botsEnabled && (format->second.botsDefaulted || wantsBot);
}

QCoro::Task<MatchResponse> GameMatchManager::FindMatch(MatchTerms terms, bool botMoveFirst) {
    // The empty response has no match, which the caller treats like a failed search.
    if (!CompleteTerms(terms)) co_return MatchResponse();
    // Has to follow CompleteTerms, as WantsBot looks up the format by the name filled in there.
    terms.isBotMatch = terms.isBotMatch || WantsBot(terms);
    // The default locale uses the plain queue; another one adds its name, such as "_fr".
    const bool isEnglish = terms.locale == PlayerPreferencesManager::DefaultLocale;
    co_return co_await service_.FindMatch(
        terms, {.scoreName = std::string(DefaultMatchMakingScore),
                .queueName = Text(MainMatchmakingQueue, isEnglish ? "" : "_" + terms.locale),
                .botMoveFirst = botMoveFirst});
}

// The match goes on without a deposit, too: its settlement then pays nothing.
GameMatchManager::MatchTask GameMatchManager::BuyIn(std::shared_ptr<Match> match) {
    if (!match->IsStakesMatch()) co_return match;
    co_await stakes_.InitializeHighStakesMatch(match);
    const DepositStakesResult deposit = co_await stakes_.DoBuyIn(match);
    co_return deposit.successful ? deposit.newMatchState : match;
}

GameMatchManager::MatchTask GameMatchManager::BeginNewMatch(MatchTerms terms) {
    const MatchResponse found = co_await FindMatch(terms);
    if (found.newMatch) {
        const std::shared_ptr<Match> match = co_await BuyIn(found.newMatch);
        // Moves have already been made in the match that was found, so the player joins it instead
        // of starting it.
        if (match->turnCount > 0) {
            AddPlayerToMatch(*match, match->localPlayerId);
            co_return match;
        }
        if (auto started = co_await StartMatch(match, terms)) co_return started;
        log.Error("Failed to start new match");
    }
    // Reached both when nothing was found and when the start failed; the code is that of the
    // search in either case.
    TellOfFailure(found.errorCode);
    co_return std::shared_ptr<Match>();
}

QCoro::Task<CreateMatchResult> GameMatchManager::BeginRematch(const Match& match, std::string difficulty,
                                                              std::string locale) {
    // This isn't a coroutine itself: all that is needed is copied out of the match before it
    // returns, so the reference needn't outlive the call.
    return CreateCustomMatch(
        {.format = match.formatName,
         .stakes = match.stakesAmount,
         .difficulty = std::move(difficulty),
         .locale = std::move(locale),
         .isBotMatch = match.isBotMatch,
         .notifications = GenerateExpiryMessages(match)},
        {.opponentPlayerId = match.OpponentId(), .source = "rematch", .rematchId = match.uniqueId});
}

QCoro::Task<CreateMatchResult> GameMatchManager::CreateCustomMatch(MatchTerms terms,
                                                                   MatchChallenge challenge) {
    MatchResponse created;
    // When the terms can't be completed, the response stays empty and takes the same way out as a
    // refusal by the service.
    if (CompleteTerms(terms)) created = co_await service_.CreateCustomMatch(terms, challenge);
    if (!created.newMatch) {
        log.Error("Failed to create a new match");
        co_return CreateMatchResult{.errorMessage = "UnknownError", .errorCode = created.errorCode};
    }
    const std::shared_ptr<Match> match = co_await StartMatch(co_await BuyIn(created.newMatch), terms);
    // A failed start gives a null match with an error message. No alert is shown here, unlike in
    // BeginNewMatch.
    co_return CreateMatchResult{.matchState = match, .errorMessage = match ? "" : "UnknownError"};
}

GameMatchManager::MatchTask GameMatchManager::StartMatch(std::shared_ptr<Match> match, MatchTerms terms,
                                                         std::optional<std::int32_t> botFirstMoveScore) {
    schema::MatchGameState state = CreateMatchGameState(*match);
    // The bot's move goes into the state before it is stored, so the service receives the match
    // with that move made.
    if (botFirstMoveScore)
        state = BotTurnGenerator::GenerateTurn(*match, state, *botFirstMoveScore).newGameState;
    // Must come before the request, which sends the match with the data stored here.
    StoreMatchData(*match, state);
    const MatchResponse started =
        co_await service_.StartMatch(*match, state.level_id(), WithPlayersDefaults(std::move(terms)));
    if (!started.successful || !started.newMatch) {
        log.Error("StartMatch failed with error code ", started.errorCode);
        co_return std::shared_ptr<Match>();
    }

    // From here on the service's copy counts, not the one passed in.
    match = started.newMatch;
    if (ServiceLocator::Ads)
        ConversionEvents::TrackLevelStart(
            Text(GameState::Player->GetCounterValue(SavedCounters::MatchesStarted)));
    service_.Me().recentLevels.push_back(state.level_id());
    if (match->OpponentId() != NoPlayer)
        TaskExtensions::WrapErrors(
            ServiceLocator::Social->Chat()->DoPresenceSubscribe({match->OpponentId()}));
    // Set before the event, so that listeners see the match in progress.
    match->status = MatchStatus_InProgress;
    OnMatchUpdated.Raise(*match);
    co_return match;
}

}
