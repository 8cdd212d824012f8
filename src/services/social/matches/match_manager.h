#pragma once

#include <QCoroTask>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "common/subscription.h"
#include "services/social/matches/match_commands.h"
#include "services/social/matches/match_participant.h"
#include "services/transport/shared_refresh.h"

namespace Zedoza::Services::Social {

class ChatManager;
class ProfileManager;
class SocialTransport;

// A reply may carry records whether or not it reports a success.
struct MatchResponse : BaseResponse {
    std::shared_ptr<Match> newMatch;
    std::optional<MatchParticipant> myParticipant;
    std::optional<MatchParticipant> opponent;
    std::vector<SentInvitation> sentInvites;
};

struct DepositStakesResult {
    bool successful = false;
    std::shared_ptr<Match> newMatchState;  // null unless the service has answered with the match
    bool isRefused = false;                // the service has answered, and holds no deposit
};

// What the game knows of the match service: the player's standing, and the matches in the order first seen.
class MatchManager {
public:
    // Until Init it asks nothing, and every operation fails. All three outlive it.
    MatchManager(const SocialTransport& transport, ProfileManager& profiles, ChatManager& chat);
    bool Init(const Json& initReply);
    bool Enabled() const { return isEnabled_; }

    const Social::Formats& Formats() const { return formats_; }
    bool ExpiryEnabled() const { return isExpiryEnabled_; }
    std::int32_t ExpirySeconds() const { return expirySeconds_; }
    const std::vector<std::int32_t>& ExpiryReminders() const { return expiryReminders_; }

    MatchParticipant& Me() { return me_; }
    std::vector<std::shared_ptr<Match>> AllMatches() const { return matches_; }  // a copy: replies change it
    std::shared_ptr<Match> GetMatch(const std::string& matchId) const;           // or null
    void CacheMatch(const std::shared_ptr<Match>& match);
    void RemoveMatchFromCatch(const std::string& matchId);  // waits for a list of matches

    Subscribers<const std::string&> OnMatchUpdated;  // also for one that is not cached yet
    Subscribers<> OnMatchDataRefreshed;              // whether or not the service has answered
    Subscribers<const MatchParticipant&> OnMyMatchDataUpdated;

    QCoro::Task<> RefreshMatches(bool cleanMissingMatches);
    void LoadRawMatchData(const Json& matchState, bool cleanMissingMatches);

    using Reply = QCoro::Task<MatchResponse>;
    QCoro::Task<bool> RegisterForMatches(std::string queueName, std::string scoreName);
    Reply FindMatch(const MatchTerms& terms, const MatchSearch& search);
    Reply CreateCustomMatch(const MatchTerms& terms, const MatchChallenge& challenge);
    Reply ScheduleBotMatch(std::int32_t secondDelay, bool requireNotCanned, std::int32_t requiredBotId = -1);
    Reply ActivateBotMatch(const std::string& scheduledBotMatchId, const std::string& queueName,
                           const std::string& botChatMessage);

    Reply StartMatch(const Match& match, const std::string& levelId, const MatchTerms& terms);
    Reply PassTurn(const Match& match, const MatchTurn& turn);
    Reply UpdateMatchState(const Match& match);
    Reply CompleteMatch(const Match& match, const MatchEnding& ending);
    Reply ConcedeMatch(const std::string& matchId, const MatchMove& move, bool isEarlyConcede);
    Reply ExtendMatch(const std::string& matchId, std::int32_t extendBy, const std::string& reason,
                      const ExpiryNotifications& notifications);
    Reply PostUserChatMessage(const std::string& matchId, const MatchChatLine& line);
    QCoro::Task<DepositStakesResult> DepositStakes(std::string matchId, std::int32_t stakesAmount);

    Reply RegisterForInvitations(std::int32_t secondDelay);
    Reply SendInvites(std::int32_t batchSize, PushTexts push);
    Reply SimulateInvite();  // waits for a developers' button
    Reply SetMatchLimit(std::int32_t newMatchLimit);
    Reply BlockPlayer(std::int64_t playerId);    // waits for a list of matches
    Reply UnblockPlayer(std::int64_t playerId);  // waits for a list of matches
    Reply ClearRecentMatches();
    Reply AdminSetELO(std::int32_t newEloAmount);

private:
    // What a reply does beyond caching its match.
    struct Effects {
        // Only a reply of which this is given brings the player's standing. It is logged where one doesn't.
        const char* errorWithoutMyState = nullptr;
        bool cachesMatchFirst = false;  // before the new standing is told
        bool announcesMatch = false;
    };

    Reply Post(ServiceCommand command, Effects effects);
    MatchResponse Read(const ServiceReply& reply) const;
    [[nodiscard]] std::shared_ptr<Match> ParseMatch(const Json& record) const;
    void SetMe(const MatchParticipant& me);
    void LoadProfiles(const Json& profiles);
    bool ApplyRefresh(const ServiceReply& reply);

    const SocialTransport& transport_;
    ProfileManager& profiles_;
    Subscription dataUpdates_;
    bool isOnline_ = false;
    bool isEnabled_ = false;

    Social::Formats formats_;
    bool isExpiryEnabled_ = false;
    std::int32_t expirySeconds_ = 0;
    std::vector<std::int32_t> expiryReminders_;
    MatchParticipant me_;
    std::vector<std::shared_ptr<Match>> matches_;
    SharedRefresh refresh_;
    bool cleansMissingMatches_ = false;  // with the next refresh
};

}
