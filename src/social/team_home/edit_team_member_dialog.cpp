/*
 * Offers the player's rights over one team member: handing over the leadership and kicking. Both
 * lead to ConfirmAndMake, which asks for confirmation, sends the change and has the team dialog
 * reload. What is allowed is worked out when the dialog opens and again on each team update, so
 * the offer follows a change of the player's own role.
 */
#include "social/team_home/edit_team_member_dialog.h"

#include "player/player.h"
#include "presentation/qml/qml_type.h"
#include "runtime/game_state.h"
#include "runtime/service_locator.h"
#include "runtime/tasks/patience.h"
#include "runtime/texts/loc.h"
#include "social/team_home/team_dialog.h"
#include "social/teams/game_team_manager.h"
#include "social/teams/team_texts.h"
#include "ui/dialogs/confirm_dialog.h"
#include "ui/screen_guards.h"

namespace Zedoza::Game {

static const QmlType<EditTeamMemberDialog> registered;

// The player's role must be strictly higher, so equals can't kick each other and nobody can kick
// themselves.
static bool CanKick(const Services::Social::TeamMember& member) {
    const auto team = ServiceLocator::Teams->MyTeam();
    return team && ServiceLocator::Teams->CurrentPlayerIsAtLeastOfficer() &&
           team->GetRole(GameState::Player->Id()) > member.role;
}

bool EditTeamMemberDialog::CanEdit(const TeamMember& member) {
    return CanKick(member) || ServiceLocator::Teams->CurrentPlayerIsLeader();
}

QCoro::Task<bool> EditTeamMemberDialog::Display(TeamMember member, TeamDialog* home, ShownProfile profile) {
    return ShowDialog<EditTeamMemberDialog>("UI/Dialogs/EditTeamMemberDialog", std::move(member),
                                            QPointer(home), std::move(profile));
}

void EditTeamMemberDialog::Show(const TeamMember& member, QPointer<TeamDialog> home,
                                const ShownProfile& profile) {
    member_ = member;
    home_ = home;
    profile_ = profile;
    const auto update = [this] {
        canMakeLeader_ = ServiceLocator::Teams->CurrentPlayerIsLeader();
        // member_ is the copy made at opening; the player's own role is read anew.
        canKick_ = CanKick(member_);
        emit changed();
    };
    update();
    Keep(ServiceLocator::Teams->OnCurrentTeamUpdated.Subscribe([update](const auto&) { update(); }));
    if (home_) connect(home_, &TeamDialog::replaced, this, &BaseDialog::Close);
}

void EditTeamMemberDialog::OnMakeLeaderClicked() {
    ConfirmAndMake(&GameTeamManager::AbdicateLeadershipTo, "abdicate");
}

void EditTeamMemberDialog::OnKickPlayerClicked() {
    ConfirmAndMake(&GameTeamManager::KickPlayer, "kick_player");
}

ScreenTask EditTeamMemberDialog::ConfirmAndMake(Change change, std::string keyPrefix) {
    GameTeamManager& teams = *ServiceLocator::Teams;
    if (!teams.MyTeam()) co_return Close();  // the player was put out meanwhile
    // Put together before the question, as there may be no team to name after it.
    const Substitutions names{{"playerName", profile_.Name().toStdString()},
                              {"teamName", teams.MyTeam()->TeamNameWithoutSuffix()}};
    if (!co_await ConfirmDialog::Display(ConfirmDisposition::Warning,
                                         Loc::alize(keyPrefix + "_header", names),
                                         Loc::alize(keyPrefix + "_body", names), {}, {}, true))
        co_return;

    const ShownLoadingScreen loading(Loc::alize(keyPrefix + "_loading_screen"));
    // No answer in time counts as failure, though the change may still go through. The reload
    // below therefore happens in either case.
    if (!co_await AnswerWithin(ServicePatience, (teams.*change)(member_), false))
        TeamTexts::TellOfFailure("guild_edit_error_generic");
    if (home_) home_->ReloadTeam();
    Close();
}

}

#include "moc_edit_team_member_dialog.cpp"
