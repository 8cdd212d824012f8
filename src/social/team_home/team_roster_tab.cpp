/*
 * Fills the roster with a row for each member of the player's team and opens a dialog for the one
 * clicked. Opening the tab and news of the team both reload the profiles and sort the rows anew.
 * In between, a timer rebuilds the rows from cached profiles and the chat room without moving
 * them.
 */
#include "social/team_home/team_roster_tab.h"

#include "common/stable_sort.h"
#include "player/player.h"
#include "presentation/qml/qml_type.h"
#include "runtime/game_state.h"
#include "runtime/service_locator.h"
#include "schema/player/player.pb.h"
#include "services/social/profiles/profile_manager.h"
#include "social/team_home/edit_team_member_dialog.h"
#include "social/team_home/player_details_dialog.h"
#include "social/teams/game_chat_manager.h"
#include "social/teams/game_team_manager.h"
#include "ui/texts/format.h"

namespace Zedoza::Game {

using namespace Services::Social;
using namespace std::chrono_literals;

static const QmlType<TeamRosterTab> registered;

static QString MyLevel() {
    const Player& player = *GameState::Player;
    // Before the first attempt at a level there is none to show.
    if (player.Record().last_level_attempted() < 1) return {};
    return QLoc::alize("level_label", {{"levelNum", Format::Number(player.CurWaveNumber()).toStdString()}});
}

static TeamMemberCellData RowOf(std::int64_t playerId, TeamRole role) {
    const auto profile = ShownProfile::Cached(playerId);
    // The player's own level comes from the local game state, the others' from their cached
    // profiles.
    const bool isMe = playerId == GameState::Player->Id();
    // Null when there is no chat room, and then nobody shows as online.
    const auto room = ServiceLocator::Chat->TeamChat();
    return {.playerId = playerId,
            .playerRole = role,
            .profile = profile,
            .isMe = isMe,
            .progressionScore = profile.Score(),
            .level = isMe ? MyLevel() : profile.Level(),
            .isOnline = room && room->IsPlayerOnline(playerId)};
}

static bool ComparePlayersByRankAndScore(const TeamMemberCellData& a, const TeamMemberCellData& b) {
    // Greater-than puts the higher value first. The score counts only between equal roles, where
    // 500 comes before 300.
    return std::tie(a.playerRole, a.progressionScore) > std::tie(b.playerRole, b.progressionScore);
}

QString TeamMemberCellData::RoleText() const {
    // A SecretAdmin is neither of the two roles named here, so their row shows no role.
    if (IsLeader()) return QLoc::alize("guild_role_leader");
    return playerRole == TeamRole::Officer ? QLoc::alize("guild_role_officer") : "";
}

void TeamRosterTab::Init(TabButton& button) {
    TeamHomeTab::Init(button);
    KeepFresh([this] { UpdateMembers(); }, 1s);
}

void TeamRosterTab::Display() {
    TeamHomeTab::Display();
    BeginRenderMyTeam();
}

ScreenTask TeamRosterTab::BeginRenderMyTeam() {
    const auto team = ServiceLocator::Teams->MyTeam();
    if (!team) co_return;
    const std::vector<std::int64_t> playerIds = team->MemberIds();
    // With all profiles cached the rows show at once and the reload goes on behind them. A single
    // missing one brings up the loading state instead.
    if (std::ranges::all_of(playerIds,
                            [](std::int64_t id) { return SocialProfiles().HasPlayerProfileCached(id); }))
        ShowMembers(*team);
    else SetLoading(true);
    co_await SocialProfiles().ReloadPlayerProfiles(playerIds);
    SetLoading(false);

    // The team may have changed meanwhile.
    const auto current = ServiceLocator::Teams->MyTeam();
    // The team from the start still serves if the player has none by now.
    ShowMembers(current ? *current : *team);
}

void TeamRosterTab::ShowMembers(const Team& team) {
    std::vector<TeamMemberCellData> rows;
    for (const TeamMember& member : team.roster) rows.push_back(RowOf(member.playerId, member.role));
    canEditAnybody_ = std::ranges::any_of(team.roster, [](const TeamMember& member) {
        return member.playerId != GameState::Player->Id() && EditTeamMemberDialog::CanEdit(member);
    });
    // Stable, so that members equal in role and score keep their roster order and don't swap
    // places between renders.
    StableSort(rows, ComparePlayersByRankAndScore);
    members_.Refresh(std::move(rows));
    emit changed();
}

// Each in its place, as a finger may be on its way.
void TeamRosterTab::UpdateMembers() {
    std::vector rows = members_.Rows();
    // The role is carried over from the old row; a new one comes with news of the team, which also
    // sorts the rows again.
    for (TeamMemberCellData& row : rows) row = RowOf(row.playerId, row.playerRole);
    members_.Refresh(std::move(rows));
}

void TeamRosterTab::OnTeamMemberClicked(int index) {
    const TeamMemberCellData& row = members_[index];
    // Without a known profile neither dialog has anything to show, so the click does nothing.
    if (!row.profile.IsKnown()) return;
    const auto team = ServiceLocator::Teams->MyTeam();
    // Looked up anew, as the row may be older than the team. Someone who has left since gets the
    // plain profile dialog.
    const TeamMember* member = team ? team->GetMember(row.playerId) : nullptr;
    if (!row.isMe && member && EditTeamMemberDialog::CanEdit(*member))
        TaskExtensions::WrapErrors(EditTeamMemberDialog::Display(*member, Home(), row.profile));
    else TaskExtensions::WrapErrors(PlayerDetailsDialog::Display(row.profile.Source()));
}

}

#include "moc_team_roster_tab.cpp"
