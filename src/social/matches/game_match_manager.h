#pragma once

#include <QCoroTask>
#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "common/subscription.h"
#include "platform/notifications/reminder.h"
#include "runtime/clock/update_manager.h"
#include "runtime/network/back_off.h"
#include "services/social/matches/match_manager.h"
#include "social/matches/bot_behaviour.h"
#include "social/matches/match_states.h"

namespace Zedoza::Game {

class GameStakesManager;

struct CreateMatchResult {
    std::shared_ptr<Match> matchState;  // null on failure
    std::string errorMessage;
    std::int32_t errorCode = 0;
};

struct PassTurnResult {
    bool wasSuccessful = false;
    bool didTimeOut = false;  // the move may still arrive
    std::int32_t errorCode = 0;
};

// The game's side of matches: whom to play, the moves, and what bots and invitations need once a second.
// What needs no decision of the game's, such as the chat or the block list, is asked of the Service directly.
// Only the developers' panel plays matches: rematches, invitations, parked bots and their reminders wait for
// a screen that lists matches.
class GameMatchManager final : public IUpdateable {
public:
    using MatchTerms = Services::Social::MatchTerms;
    using MatchResponse = Services::Social::MatchResponse;
    using MatchTask = QCoro::Task<std::shared_ptr<Match>>;  // null on failure

    static constexpr std::string_view MainMatchmakingQueue = "MainQueue";

    GameMatchManager(Services::Social::MatchManager& service, GameStakesManager& stakes);
    void Init();
    void Update() override;
    float UpdateFrequencySeconds() const override { return 1; }

    Services::Social::MatchManager& Service() const { return service_; }
    std::vector<std::shared_ptr<Match>> AllMatches() const { return service_.AllMatches(); }
    bool Enabled() const { return service_.Enabled(); }
    GameStateCache gameStates;
    BotFrequencyTuning botTuning;
    std::int32_t botMatchesActivatedThisSession = 0;

    Subscribers<const Match&> OnMatchUpdated;
    Subscribers<const Match&> OnMatchCreated;  // by somebody else
    Subscribers<const Match&> OnBotMatchTurnStarted;
    Subscribers<const Match&> OnBotMoveMade;
    Subscribers<const Match&> OnBotChatPosted;
    void MarkPracticeMatchUpdated(const Match& match) const { OnMatchUpdated.Raise(match); }

    // --- New matches. Terms that ask for a bot force one; an empty difficulty or locale is the player's own.
    QCoro::Task<bool> RegisterForMatches();
    QCoro::Task<MatchResponse> FindMatch(MatchTerms terms, bool botMoveFirst = false);
    MatchTask BeginNewMatch(MatchTerms terms);  // and tells the player of a failure
    QCoro::Task<CreateMatchResult> BeginRematch(const Match& match, std::string difficulty,
                                                std::string locale);
    QCoro::Task<CreateMatchResult> CreateCustomMatch(MatchTerms terms,
                                                     Services::Social::MatchChallenge challenge);
    // With a score, the bot has made the first move.
    MatchTask StartMatch(std::shared_ptr<Match> match, MatchTerms terms,
                         std::optional<std::int32_t> botFirstMoveScore = {});

    // --- Moves (match_turns.cpp)
    QCoro::Task<PassTurnResult> PassTurn(std::shared_ptr<Match> match, schema::MatchGameState state,
                                         Services::Social::MatchTurn turn = {});
    QCoro::Task<bool> UpdateMatchState(std::shared_ptr<Match> match, schema::MatchGameState state);
    QCoro::Task<PassTurnResult> CompleteMatch(std::shared_ptr<Match> match, schema::MatchGameState state,
                                              Services::Social::MatchEnding ending);
    QCoro::Task<> ConcedeMatch(std::shared_ptr<Match> match, bool isEarlyConcede,
                               bool concededByCurrentPlayer);
    QCoro::Task<MatchResponse> ExtendMatch(const Match& match, std::int32_t extendBy,
                                           const std::string& reason);
    // Ends the matches that never got going, and answers how many. At a start it ends all duels as well,
    // since those who played them have left.
    QCoro::Task<std::int32_t> TimeOutGames(bool isStart = false);
    bool IsMatchPlayerOnline(const Match& match, std::int64_t playerId) const;

    // --- Bots (bot_matches.cpp)
    QCoro::Task<> ScheduleAndActivateBotGames();
    QCoro::Task<> ScheduleBotGames();  // over three days, whatever the player's limit
    QCoro::Task<> CreateInstantBotMatch();
    // The first two can be parked until the game calls for them.
    QCoro::Task<bool> ScheduleFirstBotMatchIfRequired() { return ParkBotMatch(0); }
    QCoro::Task<bool> ScheduleSecondBotMatchIfRequired() { return ParkBotMatch(1); }
    MatchTask ActivateFirstBotMatch() { return ActivateParkedBotMatch(0); }
    MatchTask ActivateSecondBotMatch() { return ActivateParkedBotMatch(1); }
    MatchTask ActivateBotMatch(Services::Social::ScheduledBotMatch scheduled);
    QCoro::Task<std::int32_t> AdvanceBotGames();  // answers the turns played
    bool IsBotOnline(std::int64_t playerId) const;
    void ScheduleBotMatchNotifications(DateTime utcNow, const ScheduleReminder& remind) const;

    // --- Invitations (match_invitations.cpp). Keen players send them, the others queue for them.
    QCoro::Task<bool> SendQuietInvitesIfNecessary();
    QCoro::Task<bool> EnqueueForQuietInvitesIfNecessary();
    QCoro::Task<bool> RegisterForInvitations(std::optional<std::int32_t> delaySeconds = {},
                                             bool force = false);
    QCoro::Task<MatchResponse> SendInvites(std::int32_t batchSize = 0);  // 0: as many as the tuning says
    QCoro::Task<std::int32_t> ActivatePendingInvitations();
    QCoro::Task<bool> ActivateInvite(Services::Social::PendingInvitation invitation);

private:
    QCoro::Task<> BeginRefreshMatches(std::string matchIdInQuestion);
    void Announce(const Subscribers<const Match&>& event, const std::string& matchId) const;
    bool CompleteTerms(MatchTerms& terms) const;
    bool WantsBot(const MatchTerms& terms) const;
    MatchTask BuyIn(std::shared_ptr<Match> match);

    std::vector<std::int32_t> PlanBotMatches() const;
    QCoro::Task<bool> ParkBotMatch(std::size_t place);
    MatchTask ActivateParkedBotMatch(std::size_t place);
    QCoro::Task<> PostBotChat(std::shared_ptr<Match> match);
    QCoro::Task<> AdvanceBotGame(std::shared_ptr<Match> match);

    bool MayUseQuietInvites(std::int32_t featureEtid) const;

    Services::Social::MatchManager& service_;
    GameStakesManager& stakes_;
    Subscription matchUpdates_;
    bool isPanicked_ = false;  // a bot match could not be activated: no more of them in this run
    double timeOutDueAt_ = 0;  // seconds since start
    bool isTickingBotGames_ = false;
    bool isSchedulingBotGames_ = false;
    bool isActivatingPendingInvitations_ = false;
    BackOff botScheduling_;
    BackOff invitationActivating_;
};

}
