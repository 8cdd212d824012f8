#pragma once

#include <QCoroTask>
#include <cstdint>
#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "common/subscription.h"
#include "runtime/network/back_off.h"
#include "services/social/teams/team_commands.h"
#include "services/transport/shared_refresh.h"

namespace Zedoza::Services::Social {

class ChatManager;
struct ChatMessage;
class ProfileManager;
struct RequestClicker;
class SocialTransport;
struct TeamMemberState;

struct CreateRequestResponse : BaseResponse {
    std::shared_ptr<TeamMemberRequest> newRequest = nullptr;  // null unless successful
};

// The reward for one answer to a request. A player command checks the signature and pays.
struct SignedRewardResponse : BaseResponse {
    std::string payload = {};
    std::string signature = {};
};

using TeamSummaries = std::optional<std::vector<TeamSummary>>;  // nothing on failure

// The client of the team service. A reply has been applied, and its events raised, when its task ends. After
// a failure it has looked how the team stands: what was done although the reply got lost counts as done.
class TeamManager {
public:
    // Disabled until Init. All three outlive it.
    TeamManager(const SocialTransport& transport, ProfileManager& profiles, ChatManager& chat);
    void Init(const Json& initReply);

    bool Enabled() const { return isEnabled_; }
    const std::optional<TeamConfiguration>& Configuration() const { return configuration_; }
    const TeamRequestConfiguration* GetRequestConfiguration(const std::string& requestType) const;  // or null
    const std::vector<std::string>& EmblemOptions() const { return emblemOptions_; }

    bool HasRegistered() const { return MyState() != nullptr; }
    TeamMemberState* MyState() const;  // in the player's profile: ask again after a wait
    Subscribers<const TeamMemberState&> OnTeamMemberStateUpdated;

    const std::shared_ptr<Team>& MyTeam() const { return myTeam_; }  // or null
    Subscribers<const std::shared_ptr<Team>&> OnCurrentTeamUpdated;

    QCoro::Task<bool> DoRegistration(std::int32_t progressionScore);
    QCoro::Task<bool> RefreshMyTeam();
    const Game::BackOff& Pace() const { return pace_; }  // for refreshes that are repeated
    // Both answer one of SocialErrorCodes.
    QCoro::Task<std::int32_t> CreateTeam(TeamSettings team, std::int32_t progressionScore,
                                         std::int32_t level);
    QCoro::Task<std::int32_t> EditTeam(TeamSettings team, std::int32_t level);
    // True also where the player must wait for approval, which the service shows in the team's summary.
    QCoro::Task<bool> JoinTeam(std::int64_t teamId, std::int32_t level, std::int32_t progressionScore);
    QCoro::Task<bool> LeaveTeam(std::int32_t progressionScore);

    QCoro::Task<bool> KickPlayer(std::int64_t playerId);
    QCoro::Task<bool> AbdicateLeadershipTo(std::int64_t playerId);
    QCoro::Task<bool> ApproveJoinRequest(TeamJoinRequest request);
    QCoro::Task<bool> IgnoreJoinRequests(std::vector<TeamJoinRequest> requests);

    QCoro::Task<TeamSummaries> GetTeamSummaries(std::vector<std::int64_t> teamIds);
    QCoro::Task<TeamSummaries> DoSearch(std::string searchTerm, std::int32_t count, std::int32_t offset);
    QCoro::Task<TeamSummaries> DoRecommend(std::int32_t level, std::int32_t count, std::int32_t offset);

    // --- Requests for help (help_requests.cpp)
    QCoro::Task<CreateRequestResponse> CreateRequest(std::string requestType, GameSpecificData data = {});
    QCoro::Task<SignedRewardResponse> ClickRequest(std::shared_ptr<TeamMemberRequest> request,
                                                   GameSpecificData data = {});
    // The service answers a repeated claim, or click, with the same reward. The player's save decides whether
    // it is still due.
    QCoro::Task<SignedRewardResponse> ClaimRequest(std::shared_ptr<TeamMemberRequest> request,
                                                   std::int64_t clickingPlayerId, GameSpecificData data = {});
    // Each is raised once, whether a reply or a push told it first. The member is the poster.
    Subscribers<const TeamMember&, const std::shared_ptr<TeamMemberRequest>&> OnNewRequestPosted;
    Subscribers<const TeamMember&, const std::shared_ptr<TeamMemberRequest>&,
                const std::vector<RequestClicker>&>
        OnNewRequestClickers;

private:
    using IsMade = std::function<bool(const Team* myTeam)>;  // null: the player has no team

    QCoro::Task<ServiceReply> Post(ServiceCommand command);
    QCoro::Task<BaseResponse> PostChange(ServiceCommand command, std::string successText, IsMade isMade);
    QCoro::Task<> CatchUp();
    bool ApplyRefresh(ServiceReply reply);
    bool ApplyNewTeam(ServiceReply& reply, const std::string& source);
    void UpdateMyTeam(std::shared_ptr<Team> team, const std::string& source);
    void JoinTeamChat(const Json& reply);

    void ProcessTeamRequestUpdate(const ChatMessage& message);
    void AddOrUpdateRequest(const std::shared_ptr<TeamMemberRequest>& request);

    const SocialTransport& transport_;
    ProfileManager& profiles_;
    ChatManager& chat_;
    Subscription dataUpdates_;
    Subscription renewedConnections_;
    bool isEnabled_ = false;
    std::optional<TeamConfiguration> configuration_;
    std::vector<std::string> emblemOptions_;
    std::shared_ptr<Team> myTeam_;
    SharedRefresh refresh_;
    Game::BackOff pace_;
    Game::BackOff catchUps_;  // with what was missed on a broken line
};

}
