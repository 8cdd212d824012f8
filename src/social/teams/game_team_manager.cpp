/*
 * Joins the team service to the player's game: it adds level and score to requests, registers the
 * player once teams unlock, charges for a founded team and turns away applicants who are taken.
 * Init starts the periodic refresh and the reactions to team updates and commands, while the
 * subscription that takes payment already starts in the constructor. Founding spans several steps:
 * founding_ carries the debt from CreateTeam to the first team update that shows the player as
 * leader.
 */
#include "social/teams/game_team_manager.h"

#include <QScopedValueRollback>

#include "commands/rules/feature.h"
#include "commands/social/team_commands.h"
#include "content/templates/known_ets.h"
#include "player/model_events.h"
#include "player/player.h"
#include "runtime/clock/game_time.h"
#include "runtime/game_state.h"
#include "runtime/logging/logger.h"
#include "runtime/tasks/tasks.h"
#include "schema/content/global_tuning.pb.h"
#include "schema/player/player.pb.h"
#include "services/social/profiles/profile_manager.h"
#include "services/social/transport/social_error_codes.h"
#include "social/profile/shown_profile.h"

namespace Zedoza::Game {

using namespace Services::Social;
using TaskExtensions::WrapErrors;

namespace {

const Logger log("Zedoza.Game.GameTeamManager");

constexpr std::int32_t TeamsInAList = 100;

std::int32_t Level() { return GameState::Player->Record().highest_level_completed(); }

// A guildId of zero or less means no team, the same rule as in CanJoinTeam.
std::vector<std::int64_t> InATeam(const PlayerProfiles& profiles) {
    std::vector<std::int64_t> playerIds;
    for (const auto& [playerId, profile] : profiles)
        if (profile->guildId > 0) playerIds.push_back(playerId);
    return playerIds;
}

}

GameTeamManager::GameTeamManager(TeamManager& service, ProfileManager& profiles)
    : OnCurrentTeamUpdated(service.OnCurrentTeamUpdated),
      OnNewRequestPosted(service.OnNewRequestPosted),
      OnNewRequestClickers(service.OnNewRequestClickers),
      service_(service),
      profiles_(profiles) {
    // While founding is UnderWay, an update without the player as leader changes nothing. Once it
    // is Unclear, such an update settles that no team was founded, and the debt is dropped.
    founded_ = OnCurrentTeamUpdated.Subscribe([this](const auto&) {
        // A refresh that left before the request may still show no team.
        if (founding_ != Founding::None && CurrentPlayerIsLeader()) PayForTeam();
        else if (founding_ == Founding::Unclear) founding_ = Founding::None;
    });
}

void GameTeamManager::Init() {
    UpdateManager::Register(*this);
    // An update can bring new applicants, and also help that the player gave but was never paid
    // for, so both are looked at each time.
    teamUpdated_ = OnCurrentTeamUpdated.Subscribe([this](const auto&) {
        WrapErrors(FilterInvalidInvitesIfNeeded());
        WrapErrors(CollectRewardsForHelp());
    });
    // Any command may be the one that unlocks teams.
    commandProcessed_ = CommandProcessedModelEvent::Subscribe(
        *GameState::Player, [this](const auto&) { WrapErrors(RegisterIfRequired()); });
    // The same checks run once now, for whatever was already true before the subscriptions began.
    WrapErrors(RegisterIfRequired());
    WrapErrors(FilterInvalidInvitesIfNeeded());
    WrapErrors(CollectRewardsForHelp());
}

void GameTeamManager::Update() { WrapErrors(service_.RefreshMyTeam()); }

float GameTeamManager::UpdateFrequencySeconds() const {
    const auto& team = service_.MyTeam();
    // The base pace is 120 seconds in an ordinary team, and 600 without a team or in a newbie one.
    return service_.Pace().Stretch(team && !team->isNewbieGuild ? 120 : 600);
}

bool GameTeamManager::IsUnlocked() const { return Feature::IsUnlocked(KnownETs::FeatureTeams); }

const schema::TeamTuning& GameTeamManager::Tuning() const { return GameState::Player->Tuning().teams(); }

QCoro::Task<bool> GameTeamManager::RegisterIfRequired() {
    if (didRegister_ || !Enabled() || HasRegistered() || !IsUnlocked()) co_return false;
    // Set before the wait, because commands processed meanwhile come back here and would register
    // a second time. It stays set after a failure, so the next try waits for the next run.
    didRegister_ = true;
    co_await service_.DoRegistration(ShownProfile::MyScore());
    co_return true;
}

bool GameTeamManager::CurrentPlayerIsAtLeastOfficer() const {
    if (!MyTeam()) return false;
    const TeamRole role = MyTeam()->GetRole(GameState::Player->Id());
    // Compares a range, so it depends on the order of TeamRole: a new role placed between Officer
    // and SecretAdmin gains an officer's rights here.
    return role >= TeamRole::Officer && role <= TeamRole::SecretAdmin;
}

bool GameTeamManager::CurrentPlayerIsLeader() const {
    if (!MyTeam()) return false;
    const TeamRole role = MyTeam()->GetRole(GameState::Player->Id());
    return role == TeamRole::Admin || role == TeamRole::SecretAdmin;
}

QCoro::Task<std::int32_t> GameTeamManager::CreateTeam(TeamSettings team) {
    // Must be set before the call, since the team update may arrive during the wait. PayForTeam
    // then resets it to None, and the check after the wait leaves it alone. If it is still
    // UnderWay, a failing connection makes it Unclear, which keeps the debt open for a later
    // update.
    founding_ = Founding::UnderWay;
    const std::int32_t errorCode = co_await service_.CreateTeam(team, ShownProfile::MyScore(), Level());
    // Where nobody answers, the service may have founded the team all the same.
    if (founding_ == Founding::UnderWay)
        founding_ = service_.Pace().HasFailed() ? Founding::Unclear : Founding::None;
    co_return errorCode;
}

void GameTeamManager::PayForTeam() {
    // Cleared before paying, so that further team updates don't charge for the same team again.
    founding_ = Founding::None;
    // The price may have been spent while the service was asked, and a refused command would stop the game.
    if (RecordTeamCreatedCommand::CanPay(*GameState::Player))
        WrapErrors(PlayerCommand::Enqueue(RecordTeamCreatedCommand::Create()));
    else log.Error("Created a team that the player can't pay for");
}

QCoro::Task<std::int32_t> GameTeamManager::EditTeam(TeamSettings team) {
    return service_.EditTeam(std::move(team), Level());
}

bool GameTeamManager::CanJoinTeam(const TeamSummary& team) const {
    // The level may equal the minimum, but one place must be free: with a capacity of 50, a team
    // of 49 can be joined and a team of 50 can't.
    return profiles_.Me()->guildId <= 0 && team.minLevel <= Level() && !team.isAwaiting &&
           team.teamMemberCount < team.teamMemberCapacity;
}

QCoro::Task<bool> GameTeamManager::JoinTeam(TeamSummary team, std::string source) {
    const bool isAccepted = co_await service_.JoinTeam(team.teamId, Level(), ShownProfile::MyScore());
    if (team.joinPolicy == TeamJoinPolicy::TeamPolicyApproval)
        Stats::Count(StatsAction::teams_join_request, GetTeamStatsProps(team, source));
    co_return isAccepted;
}

QCoro::Task<bool> GameTeamManager::LeaveTeam() {
    // Stays true through the whole wait, so that whoever hears of the lost team meanwhile can tell
    // leaving from being put out. The co_await matters: handing back the service's task directly
    // would end this scope, and reset the flag, before the reply came.
    const QScopedValueRollback leaving(isLeaving_, true);
    co_return co_await service_.LeaveTeam(ShownProfile::MyScore());
}

QCoro::Task<bool> GameTeamManager::KickPlayer(const TeamMember& member) {
    return service_.KickPlayer(member.playerId);
}

QCoro::Task<bool> GameTeamManager::AbdicateLeadershipTo(const TeamMember& member) {
    return service_.AbdicateLeadershipTo(member.playerId);
}

QCoro::Task<bool> GameTeamManager::ApproveJoinRequest(TeamJoinRequest request) {
    return service_.ApproveJoinRequest(request);
}

QCoro::Task<bool> GameTeamManager::IgnoreJoinRequests(std::vector<TeamJoinRequest> requests) {
    return service_.IgnoreJoinRequests(std::move(requests));
}

// Turns away applicants who have found another team meanwhile.
QCoro::Task<> GameTeamManager::FilterInvalidInvitesIfNeeded() {
    if (!CurrentPlayerIsAtLeastOfficer()) co_return;
    std::vector<std::int64_t> applicants;
    // The ids are copied out before the first wait, as the team may be replaced during it.
    for (const TeamJoinRequest& request : MyTeam()->pendingRequests) applicants.push_back(request.playerId);

    // The first look narrows down whose profiles have to be loaded afresh. With applicants 1, 2
    // and 3, if the first look puts 2 and 3 in teams and the reload only 3, then only 3 is turned
    // away.
    const auto suspects = InATeam(co_await profiles_.LoadPlayerProfiles(applicants));
    // A cached profile may name a team that its player has left since.
    const auto taken = InATeam(co_await profiles_.ReloadPlayerProfiles(suspects));
    std::vector<TeamJoinRequest> stale;
    for (const std::int64_t playerId : taken) stale.push_back({playerId});
    if (!stale.empty()) co_await IgnoreJoinRequests(stale);
}

QCoro::Task<TeamSummaries> GameTeamManager::Search(std::string searchTerm) {
    return service_.DoSearch(std::move(searchTerm), TeamsInAList, 0);
}

QCoro::Task<TeamSummaries> GameTeamManager::Recommend() {
    return service_.DoRecommend(Level(), TeamsInAList, 0);
}

QCoro::Task<TeamSummaries> GameTeamManager::GetTeamSummaries(std::vector<std::int64_t> teamIds) {
    return service_.GetTeamSummaries(std::move(teamIds));
}

QCoro::Task<std::optional<TeamSummary>> GameTeamManager::GetTeamSummary(std::int64_t teamId) {
    const TeamSummaries summaries = co_await GetTeamSummaries({teamId});
    // A failed request and a team that wasn't found give the same empty answer.
    if (!summaries || summaries->empty()) co_return std::nullopt;
    co_return summaries->front();
}

}
