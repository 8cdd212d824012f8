#pragma once

#include <QCoroTask>
#include <cstdint>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <utility>
#include <vector>

#include "commands/pipeline/player_command.h"
#include "runtime/clock/update_manager.h"
#include "services/social/chat/chat_records.h"
#include "services/social/teams/team_manager.h"

namespace schema {
class TeamTuning;
}

namespace Zedoza::Game {

// What the team screens ask and do: the team service, with the player's level, score and wallet added.
class GameTeamManager : public IUpdateable {
public:
    using TeamManager = Services::Social::TeamManager;
    using Team = Services::Social::Team;
    using TeamJoinRequest = Services::Social::TeamJoinRequest;
    using TeamMemberRequest = Services::Social::TeamMemberRequest;
    using TeamSettings = Services::Social::TeamSettings;
    using TeamSummaries = Services::Social::TeamSummaries;
    using TeamSummary = Services::Social::TeamSummary;

    // Both outlive it.
    GameTeamManager(TeamManager& service, Services::Social::ProfileManager& profiles);
    void Init();

    TeamManager& Service() const { return service_; }
    bool Enabled() const { return service_.Enabled(); }
    bool IsUnlocked() const;
    const schema::TeamTuning& Tuning() const;
    const std::vector<std::string>& EmblemOptions() const { return service_.EmblemOptions(); }

    bool HasRegistered() const { return service_.HasRegistered(); }
    QCoro::Task<bool> RegisterIfRequired();  // tries once a run, and answers whether this call did

    // --- The player's own team
    std::shared_ptr<Team> MyTeam() const { return service_.MyTeam(); }  // or null
    decltype(TeamManager::OnCurrentTeamUpdated)& OnCurrentTeamUpdated;
    bool CurrentPlayerIsAtLeastOfficer() const;
    bool CurrentPlayerIsLeader() const;

    // Both answer one of SocialErrorCodes. Founding costs: ask RecordTeamCreatedCommand::CanPay first.
    QCoro::Task<std::int32_t> CreateTeam(TeamSettings team);
    QCoro::Task<std::int32_t> EditTeam(TeamSettings team);
    [[nodiscard]] bool CanJoinTeam(const TeamSummary& team) const;
    QCoro::Task<bool> JoinTeam(TeamSummary team, std::string source);  // "search", "team_info"
    QCoro::Task<bool> LeaveTeam();
    bool IsLeaving() const { return isLeaving_; }  // else a team that goes has put the player out

    QCoro::Task<bool> KickPlayer(const Services::Social::TeamMember& member);
    QCoro::Task<bool> AbdicateLeadershipTo(const Services::Social::TeamMember& member);
    QCoro::Task<bool> ApproveJoinRequest(TeamJoinRequest request);
    QCoro::Task<bool> IgnoreJoinRequests(std::vector<TeamJoinRequest> requests);

    // --- Other teams
    QCoro::Task<TeamSummaries> Search(std::string searchTerm);
    QCoro::Task<TeamSummaries> Recommend();
    QCoro::Task<TeamSummaries> GetTeamSummaries(std::vector<std::int64_t> teamIds);
    QCoro::Task<std::optional<TeamSummary>> GetTeamSummary(std::int64_t teamId);

    // --- Requests for help (team_help.cpp). A click or a claim answers what it paid. After a failure it may
    // be tried again: the player's save knows what it has been paid.
    static constexpr std::int64_t MaxClickDisplaySeconds = 14 * 24 * 60 * 60;
    decltype(TeamManager::OnNewRequestPosted)& OnNewRequestPosted;
    decltype(TeamManager::OnNewRequestClickers)& OnNewRequestClickers;

    bool IsOnSendCoolDown(const std::string& requestType) const;
    [[nodiscard]] bool CanSendRequest(const std::string& requestType) const {
        return !IsOnSendCoolDown(requestType);
    }
    std::int32_t CountRequestsSinceTime(const std::string& requestType, std::int64_t unixSeconds) const;
    QCoro::Task<Services::Social::CreateRequestResponse> PostTeamRequest(std::string requestType);

    bool IsOnClickCoolDown(const std::string& requestType) const;
    std::int32_t CountClicksSinceTime(const std::string& requestType, std::int64_t unixSeconds) const;
    [[nodiscard]] bool CanClickRequest(const TeamMemberRequest& request) const;
    // How long the player has to rest before they can help again, if nothing else stands against it.
    std::optional<TimeSpan> ClickCoolDown(const TeamMemberRequest& request) const;
    QCoro::Task<PlayerCommandResult> ClickRequest(std::shared_ptr<TeamMemberRequest> request);
    bool IsBeingClicked(const TeamMemberRequest& request) const;
    bool ClickFailedThisSession(const TeamMemberRequest& request) const;  // waits for a sign on failed help

    // Recent answers that wait for the player's claim; none while all their coins don't buy a tower.
    std::int32_t NumOutstandingClicks() const;
    QCoro::Task<PlayerCommandResult> ClaimRequest(std::shared_ptr<TeamMemberRequest> request,
                                                  std::int64_t clickingPlayerId);
    bool IsBeingClaimed(const TeamMemberRequest& request, std::int64_t clickingPlayerId) const;
    // Waits for a sign on failed help.
    bool ClaimFailedThisSession(const TeamMemberRequest& request) const;  // of any of its answers

    // Waits for news of the team in its chat.
    void SendGenericTeamsChat(const schema::LocalizationBlob& text,
                              Services::Social::ChatMessageSubType subType) const;

    void Update() override;
    float UpdateFrequencySeconds() const override;

private:
    enum class Attempt { UnderWay, Succeeded, Failed };
    enum class Founding { None, UnderWay, Unclear };

    QCoro::Task<> FilterInvalidInvitesIfNeeded();
    bool IsOpenToMe(const TeamMemberRequest& request) const;  // once the player has rested
    QCoro::Task<> CollectRewardsForHelp();
    void PayForTeam();

    TeamManager& service_;
    Services::Social::ProfileManager& profiles_;
    bool didRegister_ = false;
    Subscription teamUpdated_;
    Subscription commandProcessed_;
    Subscription founded_;
    bool isLeaving_ = false;
    // The price is due once the team appears, however late the game hears of it.
    Founding founding_ = Founding::None;
    std::map<std::string, Attempt> clicks_;                           // by request id
    std::map<std::pair<std::string, std::int64_t>, Attempt> claims_;  // and by who clicked
};

}
