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
    if (player.Record().last_level_attempted() < 1) return {};
    return QLoc::alize("level_label", {{"levelNum", Format::Number(player.CurWaveNumber()).toStdString()}});
}

static TeamMemberCellData RowOf(const TeamMember& member) {
    const auto profile = ShownProfile::Cached(member.playerId);
    const bool isMe = member.playerId == GameState::Player->Id();
    return {.playerId = member.playerId,
            .playerRole = member.role,
            .profile = profile,
            .isMe = isMe,
            .progressionScore = isMe ? ShownProfile::MyScore() : profile.Score(),
            .level = isMe ? MyLevel() : profile.Level()};
}

static bool ComparePlayersByRankAndScore(const TeamMemberCellData& a, const TeamMemberCellData& b) {
    return std::tie(a.playerRole, a.progressionScore) > std::tie(b.playerRole, b.progressionScore);
}

QString TeamMemberCellData::RoleText() const {
    if (IsLeader()) return QLoc::alize("guild_role_leader");
    return playerRole == TeamRole::Officer ? QLoc::alize("guild_role_officer") : "";
}

void TeamRosterTab::Init(TabButton& button) {
    TeamHomeTab::Init(button);
    KeepFresh([this] { UpdateNamesAndBadges(); }, 1s);
}

void TeamRosterTab::Display() {
    TeamHomeTab::Display();
    BeginRenderMyTeam();
}

ScreenTask TeamRosterTab::BeginRenderMyTeam() {
    const auto team = ServiceLocator::Teams->MyTeam();
    if (!team) co_return;
    const std::vector<std::int64_t> playerIds = team->MemberIds();
    if (std::ranges::all_of(playerIds,
                            [](std::int64_t id) { return SocialProfiles().HasPlayerProfileCached(id); }))
        ShowMembers(*team);
    else SetLoading(true);
    co_await SocialProfiles().ReloadPlayerProfiles(playerIds);
    SetLoading(false);

    // The team may have changed meanwhile.
    const auto current = ServiceLocator::Teams->MyTeam();
    ShowMembers(current ? *current : *team);
}

void TeamRosterTab::ShowMembers(const Team& team) {
    std::vector<TeamMemberCellData> rows;
    for (const TeamMember& member : team.roster) rows.push_back(RowOf(member));
    canEditAnybody_ = std::ranges::any_of(team.roster, [](const TeamMember& member) {
        return member.playerId != GameState::Player->Id() && EditTeamMemberDialog::CanEdit(member);
    });
    StableSort(rows, ComparePlayersByRankAndScore);
    members_.Refresh(std::move(rows));
    UpdateNamesAndBadges();
    emit changed();
}

void TeamRosterTab::UpdateNamesAndBadges() {
    const auto room = ServiceLocator::Chat->TeamChat();
    std::vector rows = members_.Rows();
    for (TeamMemberCellData& row : rows) {
        row.profile = ShownProfile::Cached(row.playerId);
        row.isOnline = room && room->IsPlayerOnline(row.playerId);
    }
    members_.Refresh(std::move(rows));
}

void TeamRosterTab::OnTeamMemberClicked(int index) {
    const TeamMemberCellData& row = members_[index];
    if (!row.profile.IsKnown()) return;
    const auto team = ServiceLocator::Teams->MyTeam();
    const TeamMember* member = team ? team->GetMember(row.playerId) : nullptr;
    if (!row.isMe && member && EditTeamMemberDialog::CanEdit(*member))
        TaskExtensions::WrapErrors(EditTeamMemberDialog::Display(*member, Home(), row.profile));
    else TaskExtensions::WrapErrors(PlayerDetailsDialog::Display(row.profile.Source()));
}

}

#include "moc_team_roster_tab.cpp"
