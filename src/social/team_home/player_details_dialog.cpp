/*
 * Shows the given profile at once and replaces it when a fresh one arrives from the service. A
 * click on the team emblem leads on: the player's own opens the team home in place of this dialog,
 * another player's team is looked up first and shown without closing it.
 */
#include "social/team_home/player_details_dialog.h"

#include "presentation/qml/qml_type.h"
#include "runtime/logging/logger.h"
#include "runtime/service_locator.h"
#include "services/social/profiles/profile_manager.h"
#include "social/team_home/team_dialog.h"
#include "social/team_home/team_info_dialog.h"
#include "social/teams/game_team_manager.h"
#include "social/teams/team_texts.h"
#include "ui/screen_guards.h"

namespace Zedoza::Game {

static const Logger log("Zedoza.Game.PlayerDetailsDialog");

static const QmlType<PlayerDetailsDialog> registered;

QCoro::Task<bool> PlayerDetailsDialog::Display(std::shared_ptr<ShownProfile::PlayerProfile> profile) {
    return ShowDialog<PlayerDetailsDialog>("UI/Dialogs/PlayerDetailsDialog",
                                           ShownProfile(std::move(profile)));
}

void PlayerDetailsDialog::Show(const ShownProfile& profile) {
    profile_ = profile;
    if (profile.IsKnown() && !profile.IsMe()) ReloadProfile();
}

ScreenTask PlayerDetailsDialog::ReloadProfile() {
    const auto playerId = profile_.PlayerId();
    const auto found = co_await SocialProfiles().ReloadPlayerProfiles({playerId});
    // Without a fresh profile the one on show stays.
    if (!found.contains(playerId)) co_return;
    profile_ = ShownProfile(found.at(playerId));
    emit changed();
}

void PlayerDetailsDialog::OnTeamsClicked() {
    if (!ServiceLocator::Teams)
        return log.Error("Somehow clicked on teams emblem when teams wasn't initialized");
    if (!profile_.IsMe()) {
        ShowTheirTeam();
        return;
    }
    // Closed first; the team home is started without waiting, so it doesn't hang on this dialog.
    Close();
    TaskExtensions::WrapErrors(TeamDialog::Display());
}

ScreenTask PlayerDetailsDialog::ShowTheirTeam() {
    const Action action = BeginAction();
    if (!action) co_return;
    // Copied before the wait, since ReloadProfile may replace profile_ meanwhile; the request and
    // the log then name the same team. Needs a known profile, as Source() is dereferenced.
    const std::int64_t teamId = profile_.Source()->guildId;
    const ShownLoadingScreen loading(*this);
    const auto team = co_await ServiceLocator::Teams->GetTeamSummary(teamId);
    if (team) co_return TaskExtensions::WrapErrors(TeamInfoDialog::Display(*team, nullptr));
    log.Error("Looked up a null team for TeamId: ", teamId);
    TeamTexts::TellOfFailure("guild_info_error");
}

}

#include "moc_player_details_dialog.cpp"
