/*
 * Keeps the player's own team in step with the team service and offers the calls that change it.
 * Init switches the client on; until then Post sends nothing. Create, join, leave and the
 * officers' calls go through PostChange, refreshes through refresh_, and both hand a team to
 * ApplyNewTeam, which stores it by UpdateMyTeam and then sees to the chat room. Since several
 * calls can be under way at once, the order kept in refresh_ decides whether a reply is applied or
 * the team is fetched anew. Chat pushes and renewed connections start refreshes too.
 */
#include "services/social/teams/team_manager.h"

#include "runtime/tasks/tasks.h"
#include "services/social/chat/chat_manager.h"
#include "services/social/profiles/profile_manager.h"
#include "services/social/transport/social_transport.h"
#include "services/transport/record_reading.h"

namespace Zedoza::Services::Social {

using namespace DictionaryExtensions;
using Game::Stats;
using Game::StatsAction;

namespace {

const Logger log("Zedoza.Services.Social.TeamManager");

// Success is asked first because PostChange may turn a failed reply into a successful one and
// leave its error code as it was.
std::int32_t CodeOf(const BaseResponse& reply) {
    return reply.successful ? SocialErrorCodes::OK : reply.errorCode;
}

// Nothing on failure, which callers can tell from a search that found no team.
TeamSummaries ReadSummaries(const ServiceReply& reply, std::string_view key) {
    if (!reply.successful) return {};
    return ParseEach<TeamSummary>(reply.content, key);
}

}

// The callbacks all hold this, so the manager must stay at one address while they can run. The
// refreshes they start are awaited by nobody, hence WrapErrors.
TeamManager::TeamManager(const SocialTransport& transport, ProfileManager& profiles, ChatManager& chat)
    : transport_(transport),
      profiles_(profiles),
      chat_(chat),
      refresh_([this] { return Post(RefreshTeamCommand()); },
               [this](ServiceReply reply) { return ApplyRefresh(std::move(reply)); }) {
    dataUpdates_ = chat.OnDataUpdate.Subscribe([this](DataUpdateSubject subject, const ChatMessage& message) {
        if (subject == DataUpdateSubject::Team) TaskExtensions::WrapErrors(RefreshMyTeam());
        if (subject == DataUpdateSubject::TeamRequest) ProcessTeamRequestUpdate(message);
    });
    renewedConnections_ =
        chat.OnConnectionRenewed.Subscribe([this] { TaskExtensions::WrapErrors(CatchUp()); });
}

// Teams are enabled only with both a readable configuration and at least one emblem. Each early
// return leaves isEnabled_ false, and then Post sends nothing.
void TeamManager::Init(const Json& initReply) {
    if (!initReply.contains("TeamConfiguration")) return;
    if (const Json* configuration = SafeGetDict(initReply, "TeamConfiguration"))
        configuration_ = TeamConfiguration::Parse(*configuration);
    else log.Info("No configuration provided, teams will not be enabled");

    // Bad entries are dropped one by one: of "a", "" and 3 only "a" stays, with two errors logged.
    for (const Json& emblem : ListAt(initReply, "TeamEmblemOptions")) {
        if (emblem.is_string() && emblem != "") emblemOptions_.push_back(emblem);
        else log.Error("Emblem wasn't a string?");
    }
    if (emblemOptions_.empty()) return log.Error("No valid emblem options available, disabling teams");

    isEnabled_ = configuration_.has_value();
    const Json* record = SafeGetDict(initReply, "MyTeam");
    if (!isEnabled_ || !record) return;
    // Stored directly, not through UpdateMyTeam: a team the player already had at the start is no
    // new join, so nothing is counted and no event is raised. Whoever needs it reads MyTeam after
    // Init.
    if (auto team = Team::Parse(*record)) myTeam_ = std::make_shared<Team>(std::move(*team));
    else log.Error("Failed to parse team correctly");
}

// The pointer leads into configuration_ and is good until that is replaced.
const TeamRequestConfiguration* TeamManager::GetRequestConfiguration(const std::string& requestType) const {
    if (!configuration_) return nullptr;
    const auto found = configuration_->requestConfigurations.find(requestType);
    return found == configuration_->requestConfigurations.end() ? nullptr : &found->second;
}

TeamMemberState* TeamManager::MyState() const {
    auto& state = profiles_.Me()->teamState;
    return state ? &*state : nullptr;
}

// --- The player's own team

QCoro::Task<bool> TeamManager::DoRegistration(std::int32_t progressionScore) {
    if (!isEnabled_) co_return false;
    log.Info("Beginning team registration");
    // Taken before the wait, so that the order can tell what else happened while the reply was on
    // its way.
    const auto asked = ReplyOrder::Ask();
    ServiceReply reply = co_await Post(RegisterForTeamsCommand(progressionScore));
    if (reply.content.is_null()) co_return false;
    // A reply that isn't admitted doesn't touch the team; a refresh fetches it instead. The member
    // state below is still read from this reply, whichever way the team came.
    if (!refresh_.order.Admit(asked)) co_await refresh_.Run();
    else if (!ApplyNewTeam(reply, "Register")) co_return false;

    const Json* record = SafeGetDict(reply.content, "TeamMemberState");
    if (!record) {
        log.Error("Failed to parse json correctly - no new state was present");
        co_return false;
    }
    const TeamMemberState state = TeamMemberState::Parse(*record);
    // Stored before the event, so listeners that ask MyState see the new one. This happens for a
    // failed reply too, if it carries a state; the result is then still false.
    profiles_.Me()->teamState = state;
    OnTeamMemberStateUpdated.Raise(state);
    if (reply.successful) log.Info("Registered for teams successfully!");
    co_return reply.successful;
}

QCoro::Task<bool> TeamManager::RefreshMyTeam() {
    if (!isEnabled_) co_return false;
    log.Info("Beginning team refresh");
    co_return co_await refresh_.Run();
}

// At a pace of its own: other refreshes may have failed only because the line was broken.
QCoro::Task<> TeamManager::CatchUp() {
    constexpr double PauseAfterFailure = 10;
    // An unregistered player is ruled out first, before catchUps_ is touched. The outcome goes to
    // catchUps_, so that this pace is kept apart from pace_.
    if (HasRegistered() && catchUps_.BeginAfterFailure(PauseAfterFailure))
        catchUps_.Note(co_await RefreshMyTeam());
}

bool TeamManager::ApplyRefresh(ServiceReply reply) {
    // Notes whether the service answered, before the team is read. A reply with an unreadable team
    // thus counts as an answer for the pace, though the refresh itself returns false.
    pace_.Note(reply.successful);
    if (!reply.successful || !ApplyNewTeam(reply, "Refresh")) return false;
    // ApplyNewTeam also returns true when the reply has no team. In a refresh that means the
    // player is in none, so the old one must go; after other commands it means nothing.
    if (!SafeGetDict(reply.content, "NewTeam")) UpdateMyTeam(nullptr, "Refresh");
    log.Info("Refreshed teams successfully!");
    return true;
}

QCoro::Task<std::int32_t> TeamManager::CreateTeam(TeamSettings team, std::int32_t progressionScore,
                                                  std::int32_t level) {
    log.Info("Player requesting to create team ", team.teamName);
    // Being in a team of that name isn't enough: the player must also lead it, or joining a
    // namesake would pass for founding one.
    const auto isFounded = [this, team](const Team* mine) {
        return mine && mine->GetRole(profiles_.Me()->playerId) == TeamRole::Admin &&
               mine->TeamNameWithoutSuffix() == team.teamName;
    };
    co_return CodeOf(co_await PostChange(CreateTeamCommand(team, progressionScore, level),
                                         "Created team successfully!", isFounded));
}

QCoro::Task<std::int32_t> TeamManager::EditTeam(TeamSettings team, std::int32_t level) {
    log.Info("Player requesting to edit team ", team.teamName);
    // All four settings must match, since an older team with only the same name would otherwise
    // pass for the edited one.
    const auto isEdited = [team](const Team* mine) {
        return mine && mine->TeamNameWithoutSuffix() == team.teamName && mine->emblem == team.emblem &&
               mine->joinPolicy == team.joinPolicy && mine->minLevel == team.minLevel;
    };
    co_return CodeOf(
        co_await PostChange(EditTeamCommand(team, level), "Edited team successfully!", isEdited));
}

QCoro::Task<bool> TeamManager::JoinTeam(std::int64_t teamId, std::int32_t level,
                                        std::int32_t progressionScore) {
    log.Info("Player requesting to join team ", teamId);
    const auto isIn = [teamId](const Team* mine) { return mine && mine->teamId == teamId; };
    const BaseResponse joined = co_await PostChange(JoinTeamCommand(teamId, level, progressionScore),
                                                    "Joined team successfully!", isIn);
    // A player who is in some team isn't waiting for this one, so the failure stands. Only a
    // player without a team goes on to have the summary looked up.
    if (joined.successful || myTeam_) co_return joined.successful;
    const TeamSummaries summaries = co_await GetTeamSummaries({teamId});
    co_return summaries && !summaries->empty() && summaries->front().isAwaiting;
}

QCoro::Task<bool> TeamManager::LeaveTeam(std::int32_t progressionScore) {
    log.Info("Leaving team");
    const auto isOut = [](const Team* mine) { return !mine; };
    const BaseResponse left =
        co_await PostChange(LeaveTeamCommand(progressionScore), "Left team successfully", isOut);
    // A successful reply may carry no team, which leaves the old one in place. If a refresh has
    // already cleared it, the check keeps the event from being raised twice.
    if (left.successful && myTeam_) UpdateMyTeam(nullptr, "Leave");
    co_return left.successful;
}

// --- An officer's work

QCoro::Task<bool> TeamManager::KickPlayer(std::int64_t playerId) {
    const std::string done = Text("Kicked ", playerId, " from team");
    // Needs a team to look at: if the player has lost their own, the kick can't be confirmed and
    // counts as failed.
    const auto isOut = [playerId](const Team* mine) { return mine && !mine->GetMember(playerId); };
    co_return (co_await PostChange(KickPlayerCommand(playerId), done, isOut)).successful;
}

QCoro::Task<bool> TeamManager::AbdicateLeadershipTo(std::int64_t playerId) {
    const std::string done = Text("Promoted ", playerId, " to the new leader of this team");
    const auto isLeader = [playerId](const Team* mine) {
        return mine && mine->GetRole(playerId) == TeamRole::Admin;
    };
    co_return (co_await PostChange(AbdicateLeadershipCommand(playerId), done, isLeader)).successful;
}

QCoro::Task<bool> TeamManager::ApproveJoinRequest(TeamJoinRequest request) {
    const std::string done = Text("Approved ", request.playerId, "'s pending invites");
    const auto isIn = [request](const Team* mine) { return mine && mine->GetMember(request.playerId); };
    co_return (co_await PostChange(ApprovePendingInviteCommand(request.playerId), done, isIn)).successful;
}

// The game also sends this by itself after each refresh, so a failure starts no further one.
QCoro::Task<bool> TeamManager::IgnoreJoinRequests(std::vector<TeamJoinRequest> requests) {
    std::vector<std::int64_t> playerIds;
    for (const TeamJoinRequest& request : requests) playerIds.push_back(request.playerId);
    const std::string done = Text("Removed ", playerIds.size(), " pending invites");
    // The empty check makes PostChange skip its refresh after a failure.
    co_return (co_await PostChange(IgnorePendingInvitesCommand(playerIds), done, {})).successful;
}

// --- Other teams

QCoro::Task<TeamSummaries> TeamManager::GetTeamSummaries(std::vector<std::int64_t> teamIds) {
    log.Info("Beginning get team summaries");
    const ServiceReply reply = co_await Post(GetTeamSummariesCommand(teamIds));
    if (!reply.successful) log.Error("Failed getting team summaries - ", reply.errorCode);
    co_return ReadSummaries(reply, "TeamSummaries");
}

QCoro::Task<TeamSummaries> TeamManager::DoSearch(std::string searchTerm, std::int32_t count,
                                                 std::int32_t offset) {
    log.Info("Beginning team search");
    const ServiceReply reply = co_await Post(SearchForTeamsCommand(searchTerm, count, offset));
    if (!reply.successful) log.Error("Failed searching - ", reply.errorCode);
    co_return ReadSummaries(reply, "Results");
}

QCoro::Task<TeamSummaries> TeamManager::DoRecommend(std::int32_t level, std::int32_t count,
                                                    std::int32_t offset) {
    log.Info("Beginning team search");
    co_return ReadSummaries(co_await Post(RecommendTeamsCommand(level, count, offset)), "Results");
}

// --- Replies

QCoro::Task<ServiceReply> TeamManager::Post(ServiceCommand command) {
    // While teams are disabled the caller gets a default reply at once. DoRegistration tells it by
    // its null content.
    if (!isEnabled_) co_return ServiceReply{};
    ServiceReply reply = co_await transport_.PostCommand(std::move(command));
    // Log replies only through Redacted, here and in new code.
    if (!reply.content.is_null()) log.Info("Got response ", Redacted(ToWireText(reply.content)));
    co_return reply;
}

// A command whose successful reply carries the changed team. Where the reply leaves open how things stand,
// the team itself tells.
QCoro::Task<BaseResponse> TeamManager::PostChange(ServiceCommand command, std::string successText,
                                                  IsMade isMade) {
    // Copied now, because the command is moved away below. The command must have at least one
    // query entry.
    const std::string teamAction = command.furtherQuery.front().second;
    const auto asked = ReplyOrder::Ask();
    ServiceReply reply = co_await Post(std::move(command));
    if (reply.successful) {
        // Asked before Change() alters the same order. If something newer came in during the wait,
        // this reply's team may be out of date, so a refresh replaces it; the command still counts
        // as successful.
        const bool isOvertaken = refresh_.order.IsOvertaken(asked);
        refresh_.order.Change();
        if (isOvertaken) co_await refresh_.Run();
        else ApplyNewTeam(reply, teamAction);
    }
    // Tests success again instead of using an else, since ApplyNewTeam may have rejected the reply
    // just above. Example: the reply to joining team 42 is lost, the refresh brings team 42,
    // isMade finds 42 == 42 and the join counts as done. If the refresh fails too, so does the
    // command.
    if (!reply.successful && isMade && co_await refresh_.Run()) reply.successful = isMade(myTeam_.get());
    if (reply.successful) log.Info(successText);
    co_return reply;
}

// False, and the reply rejected, where it carries a team that can't be read.
bool TeamManager::ApplyNewTeam(ServiceReply& reply, const std::string& source) {
    const Json* record = SafeGetDict(reply.content, "NewTeam");
    // True here says only that nothing was wrong; myTeam_ is unchanged.
    if (!record) return true;
    auto team = Team::Parse(*record);
    if (!team) {
        log.Error("Failed to parse json correctly - new team couldn't be parsed properly");
        Reject(reply);
        return false;
    }
    UpdateMyTeam(std::make_shared<Team>(std::move(*team)), source);
    JoinTeamChat(reply.content);
    return true;
}

// Joins and leaves are counted only when the player goes from no team to one or back; a new object
// for the same team, or a direct switch, counts as neither. The counting must come before myTeam_
// is replaced, as the leave is described by the old team.
void TeamManager::UpdateMyTeam(std::shared_ptr<Team> team, const std::string& source) {
    if (team && !myTeam_) Stats::Count(StatsAction::teams_join, GetTeamStatsProps(team.get(), source));
    if (!team && myTeam_) {
        log.Info(
            "Team was updated to null mid session - this usually indicates a player was kicked mid session");
        Stats::Count(StatsAction::teams_leave, GetTeamStatsProps(myTeam_.get(), source));
    }
    myTeam_ = team;
    // -1 stands for no team.
    profiles_.Me()->guildId = team ? team->teamId : -1;
    if (team) {
        std::set<std::int64_t> roster;
        for (const TeamMember& member : team->roster) roster.insert(member.playerId);
        profiles_.UpdatePlayerProfilesFromTeam(team->teamId, team->emblem, roster);
    }
    // Raised last, so listeners find the team, the guild id and the profiles already updated. It
    // is raised on each call, even if nothing differs.
    OnCurrentTeamUpdated.Raise(team);
}

// A reply without a readable room leaves the chat as it is.
void TeamManager::JoinTeamChat(const Json& reply) {
    const Json* record = SafeGetDict(reply, "ChatRoom");
    const auto membership = record ? ChatRoomMembership::Parse(*record) : std::nullopt;
    if (!membership) return;
    // A player who was put out while their connection was down still holds the old team's room.
    const auto held = chat_.GetFirstRoomByType(ChatRoomType::Team);
    // The old room is left before the new one is joined; a room with the same id is kept.
    if (held && held->RoomId() != membership->roomId) held->LeaveChatRoom();
    chat_.JoinRoomIfRequired(*membership);
}

}
