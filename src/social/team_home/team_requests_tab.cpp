/*
 * Lists the players who ask to join and sends an officer's answers to the service. The rows say
 * who asks, while a map by player id holds the answers; ShowApplicants marks the rows from that
 * map whenever either changes. Opening the tab starts the list afresh, and news of the team adds
 * rows to it. A click goes through Mark, which shows the answer before the service confirms it and
 * takes it back on failure.
 */
#include "social/team_home/team_requests_tab.h"

#include <algorithm>

#include "presentation/qml/qml_type.h"
#include "runtime/service_locator.h"
#include "services/social/profiles/profile_manager.h"
#include "social/team_home/player_details_dialog.h"
#include "social/teams/game_team_manager.h"
#include "social/teams/team_texts.h"

namespace Zedoza::Game {

static const QmlType<TeamRequestsTab> registered;

static bool IsAsking(std::int64_t playerId) {
    const auto team = ServiceLocator::Teams->MyTeam();
    return team && std::ranges::count(team->pendingRequests, playerId,
                                      &GameTeamManager::TeamJoinRequest::playerId) > 0;
}

// False also where another officer has let them in meanwhile.
static QCoro::Task<bool> Decline(std::int64_t playerId) {
    GameTeamManager& teams = *ServiceLocator::Teams;
    // A refusal may only mean that the request is gone already, so the team is fetched again. The
    // decline has failed if that fails too or the player is still asking.
    if (!co_await teams.IgnoreJoinRequests({{playerId}}))
        if (!co_await teams.Service().RefreshMyTeam() || IsAsking(playerId)) co_return false;
    co_return teams.MyTeam() && !teams.MyTeam()->GetMember(playerId);
}

void TeamRequestsTab::Display() {
    TeamHomeTab::Display();
    BeginPopulatePendingRequests();
}

ScreenTask TeamRequestsTab::BeginPopulatePendingRequests() {
    // AddNewcomers keeps the rows it finds, so those answered earlier have to be dropped here.
    applicants_.Populate({});
    SetLoading(true);
    co_await AddNewcomers();
    SetLoading(false);
}

ScreenTask TeamRequestsTab::AddNewcomers() {
    // Copied out, as the team may change while the profiles load.
    std::vector<std::int64_t> playerIds;
    if (const auto team = ServiceLocator::Teams->MyTeam())
        for (const auto& request : team->pendingRequests) playerIds.push_back(request.playerId);
    // An answer still under way is kept, or news of the team that comes before the service's reply
    // would open the row to a second click.
    for (const std::int64_t playerId : playerIds)  // who asks anew wants another answer
        if (const auto answer = answers_.find(playerId);
            answer != answers_.end() && !answer->second.isUnderWay)
            answers_.erase(answer);
    const auto profiles = co_await SocialProfiles().LoadPlayerProfiles(playerIds);

    // Whose profile can't be had is tried again with the team's next news.
    emptyText_ = QLoc::alize(playerIds.empty() ? "guild_no_requests" : "guild_requests_failed");
    emit changed();
    // Read after the wait, so that rows which were added or removed meanwhile are neither doubled
    // nor brought back.
    std::vector<JoinRequestData> rows = applicants_.Rows();
    for (const std::int64_t playerId : playerIds)
        if (profiles.contains(playerId) && !Lists(playerId))
            rows.push_back({ShownProfile(profiles.at(playerId))});
    ShowApplicants(std::move(rows));
}

bool TeamRequestsTab::Lists(std::int64_t playerId) const {
    return std::ranges::any_of(
        applicants_.Rows(), [&](const JoinRequestData& row) { return row.profile.PlayerId() == playerId; });
}

void TeamRequestsTab::ShowApplicants(std::vector<JoinRequestData> rows) {
    for (JoinRequestData& row : rows) {
        const auto answer = answers_.find(row.profile.PlayerId());
        row.isAccepted = answer != answers_.end() && answer->second.isYes;
        row.isDeclined = answer != answers_.end() && !answer->second.isYes;
    }
    applicants_.Refresh(std::move(rows));
}

void TeamRequestsTab::OnAcceptClicked(int index) {
    const std::int64_t playerId = applicants_[index].profile.PlayerId();
    // One answer for each request: a second click, on either button, does nothing while an answer
    // is held.
    if (!answers_.contains(playerId))
        Mark(playerId, true, ServiceLocator::Teams->ApproveJoinRequest({playerId}));
}

void TeamRequestsTab::OnCancelClicked(int index) {
    const std::int64_t playerId = applicants_[index].profile.PlayerId();
    if (!answers_.contains(playerId)) Mark(playerId, false, Decline(playerId));
}

ScreenTask TeamRequestsTab::Mark(std::int64_t playerId, bool isYes, QCoro::Task<bool> sent) {
    // Held from the start as under way, which marks the row at once and blocks further clicks
    // during the wait.
    answers_[playerId] = {isYes};
    ShowApplicants(applicants_.Rows());
    if (co_await sent) {
        // The entry stays and keeps the row marked, until AddNewcomers finds the player asking
        // again.
        answers_[playerId].isUnderWay = false;
        co_return;
    }
    answers_.erase(playerId);
    const auto team = ServiceLocator::Teams->MyTeam();
    // Without a team at hand there is no telling whether the request is gone, so the row stays and
    // the generic message follows.
    const bool isGone = team && !IsAsking(playerId);
    std::vector<JoinRequestData> rows = applicants_.Rows();
    if (isGone) std::erase_if(rows, [&](const auto& row) { return row.profile.PlayerId() == playerId; });
    ShowApplicants(std::move(rows));
    if (isGone)
        co_return TeamTexts::TellOfFailure(
            "guild_request_gone", {{"playerName", ShownProfile::Cached(playerId).Name().toStdString()}});
    // Only a yes can fail for want of room: at 30 members of 30 the message says that the team is
    // full, while a failed no gets the generic one.
    const bool isFull = isYes && team && std::ssize(team->roster) >= team->maxCapacity;
    TeamTexts::TellOfFailure(isFull ? "guild_approve_error_full" : "guild_edit_error_generic");
}

void TeamRequestsTab::OnPendingInviteClicked(int index) {
    TaskExtensions::WrapErrors(PlayerDetailsDialog::Display(applicants_[index].profile.Source()));
}

}

#include "moc_team_requests_tab.cpp"
