/*
 * Draws two HUD buttons and opens what lies behind them. The team button takes its emblem and
 * badge from the shared team manager at each render. On a click it checks the loaded team against
 * the player's profile: if they agree the home opens, else the mismatch is logged and an alert
 * shown. The profile button shows the player's own profile and opens its editor.
 */
#include "social/team_home/social_hud_buttons.h"

#include "presentation/qml/qml_type.h"
#include "runtime/logging/logger.h"
#include "runtime/service_locator.h"
#include "services/social/profiles/profile_manager.h"
#include "social/profile/edit_profile_dialogs.h"
#include "social/team_home/team_dialog.h"
#include "social/teams/game_team_manager.h"
#include "ui/dialogs/alert_dialog.h"
#include "ui/texts/format.h"

namespace Zedoza::Game {

using TaskExtensions::WrapErrors;

static const Logger log("Zedoza.Game.TeamHUDButton");

static const QmlType<TeamHUDButton> teamRegistered;
static const QmlType<ProfileHUDButton> profileRegistered;

// Empty when the team at hand is the one that the profile names.
static std::string_view FindTeamFault() {
    const auto& me = SocialProfiles().Me();
    const auto team = ServiceLocator::Teams->MyTeam();
    if (!me) return "Player had no active profile";
    // An id below 1 means that the player has no team, which is no fault.
    if (me->guildId < 1) return {};
    if (!team) return "Player had a guild, but we failed to load it";
    return team->teamId == me->guildId ? "" : "Player had a guild, but the guild we loaded didn't match!";
}

bool TeamHUDButton::CanShow() const {
    const auto& teams = ServiceLocator::Teams;
    // The pointer is tested first, so a manager that isn't there hides the button.
    return teams && teams->Enabled() && teams->IsUnlocked();
}

void TeamHUDButton::Render() {
    GameTeamManager& teams = *ServiceLocator::Teams;
    // Started without waiting for it, so the lines below show the team as it is known now.
    WrapErrors(teams.RegisterIfRequired());
    const auto team = teams.MyTeam();
    emblem_ = team ? ToQt(team->emblem) : "";
    badge_ = team ? teams.NumOutstandingClicks() : 0;
    // Only an officer or higher sees the applicants counted: with 2 outstanding clicks and 3
    // requests their badge says 5, another member's 2.
    if (team && teams.CurrentPlayerIsAtLeastOfficer()) badge_ += team->pendingRequests.size();
    BaseHUDButton::Render();
}

void TeamHUDButton::OnClick() {
    const std::string_view fault = FindTeamFault();
    if (fault.empty()) return WrapErrors(TeamDialog::Display());
    log.Error(fault);
    WrapErrors(
        AlertDialog::Display(Loc::alize("guild_load_failed_title"), Loc::alize("guild_load_failed_body")));
}

void ProfileHUDButton::Render() {
    profile_ = ShownProfile::Mine();
    BaseHUDButton::Render();
}

void ProfileHUDButton::OnClick() { WrapErrors(EditPlayerProfileDialog::Display()); }

}

#include "moc_social_hud_buttons.cpp"
