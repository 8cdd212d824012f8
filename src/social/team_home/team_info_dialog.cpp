/*
 * Shows the details of one team and lets the player join, leave or edit it. Both ways to display
 * it end in Show, which copies the summary into the shown fields and works out the buttons. While
 * open, the dialog listens for new offers of its team and closes when the home it came from is
 * replaced. Joining and leaving are coroutines that close it once they succeed.
 */
#include "social/team_home/team_info_dialog.h"

#include "presentation/qml/qml_type.h"
#include "runtime/logging/logger.h"
#include "runtime/service_locator.h"
#include "runtime/tasks/patience.h"
#include "services/social/profiles/profile_manager.h"
#include "social/team_home/create_edit_team_dialog.h"
#include "social/team_home/team_dialog.h"
#include "social/teams/game_team_manager.h"
#include "social/teams/team_texts.h"
#include "ui/dialogs/alert_dialog.h"
#include "ui/dialogs/confirm_dialog.h"
#include "ui/screen_guards.h"

namespace Zedoza::Game {

using namespace Services::Social;

static const Logger log("Zedoza.Game.TeamInfoDialog");

static const QmlType<TeamInfoDialog> registered;

// A team known only by its summary comes as null and gives no role, so it can't be edited.
static TeamRole MyRole(const std::shared_ptr<Team>& team) {
    return team ? team->GetRole(SocialProfiles().Me()->playerId) : TeamRole::NotAMember;
}

static bool IsLeading(TeamRole role) { return role == TeamRole::Admin || role == TeamRole::SecretAdmin; }

QCoro::Task<bool> TeamInfoDialog::Display(std::shared_ptr<Team> fullTeam, TeamDialog* home) {
    // Officers and leaders share a layout, though only leaders get to edit the team. The full team
    // must not be null here, as its summary is taken below.
    const TeamRole role = MyRole(fullTeam);
    const bool isOfficer = role == TeamRole::Officer || IsLeading(role);
    return ShowDialog<TeamInfoDialog>(
        isOfficer ? "UI/Dialogs/TeamInfoDialogOfficer" : "UI/Dialogs/TeamInfoDialog", fullTeam->ToSummary(),
        fullTeam, QPointer(home));
}

QCoro::Task<bool> TeamInfoDialog::Display(TeamSummary team, TeamDialog* home) {
    return ShowDialog<TeamInfoDialog>("UI/Dialogs/TeamInfoDialog", std::move(team), nullptr, QPointer(home));
}

void TeamInfoDialog::Show(const TeamSummary& team, std::shared_ptr<Team> fullTeam,
                          QPointer<TeamDialog> home) {
    SetAnswer(true);
    currTeam_ = team;
    fullTeam_ = std::move(fullTeam);
    home_ = home;

    teamName_ = ToQt(team.TeamNameWithoutSuffix());
    emblem_ = ToQt(team.teamEmblem);
    memberCount_ = TeamTexts::Capacity("guild_capacity_label", team.teamMemberCount, team.teamMemberCapacity);
    rosterLabel_ = TeamTexts::Capacity("guild_roster_label", team.teamMemberCount, team.teamMemberCapacity);
    totalScore_ = team.totalProgressionScore;
    weeklyHelps_ = team.weeklyHelps;
    const bool isOpen = team.joinPolicy == TeamJoinPolicy::TeamPolicyOpen;
    joinPolicy_ = QLoc::alize(isOpen ? "guild_join_policy_open" : "guild_join_policy_closed");
    minLevel_ = TeamTexts::MinLevel(team.minLevel);

    canJoin_ = ServiceLocator::Teams->CanJoinTeam(team);
    canLeave_ = team.teamId == SocialProfiles().Me()->guildId;
    canEdit_ = IsLeading(MyRole(fullTeam_));

    if (home_) connect(home_, &TeamDialog::replaced, this, &BaseDialog::Close);
    Keep(TeamDialog::OnOfferChanged.Subscribe([this](const TeamSummary& offer) {
        if (offer.teamId != currTeam_.teamId) return;
        // A team without a name is gone, so it is ruled out before CanJoinTeam is asked. Only the
        // button changes; the other details stay as they were on opening.
        canJoin_ = !offer.teamName.empty() && ServiceLocator::Teams->CanJoinTeam(offer);
        emit changed();
    }));
}

ScreenTask TeamInfoDialog::BeginJoinTeam() {
    // Lives until the join has ended. If it tests false no request is sent, and if the join
    // doesn't bring the player in the dialog stays open.
    const Action action = BeginAction();
    if (action && co_await TeamDialog::JoinTeam(currTeam_, "team_info")) Close();
}

void TeamInfoDialog::OnLeaveClicked() {
    const auto team = ServiceLocator::Teams->MyTeam();
    // LeaveTeam names no team, so this makes sure that the one shown is still the one the player
    // would leave.
    if (!team || team->teamId != currTeam_.teamId) return;
    // An Admin must hand over the team before leaving others behind: with 2 in the roster the
    // alert comes, while the last member may go.
    if (MyRole(team) == TeamRole::Admin && team->roster.size() > 1)
        return TaskExtensions::WrapErrors(AlertDialog::Display(
            Loc::alize("abdication_required_title"),
            Loc::alize("abdication_required_body", {{"teamName", currTeam_.TeamNameWithoutSuffix()}}), {},
            true));
    BeginLeave();
}

ScreenTask TeamInfoDialog::BeginLeave() {
    const Substitutions names{{"guildName", currTeam_.TeamNameWithoutSuffix()}};
    if (!co_await ConfirmDialog::Display(ConfirmDisposition::Neutral, Loc::alize("guild_leave_confirm_title"),
                                         Loc::alize("guild_leave_confirm_body", names), {}, {}, true))
        co_return;

    // Made only once the player has confirmed, so it doesn't cover the question, and gone when the
    // coroutine ends, whichever way that is.
    const ShownLoadingScreen loading(Loc::alize("guild_leaving_loading_screen", names));
    // No answer in time counts as a refusal, and the dialog stays open for another try.
    if (!co_await AnswerWithin(ServicePatience, ServiceLocator::Teams->LeaveTeam(), false))
        co_return TeamTexts::TellOfFailure("guild_leave_error", names);
    log.Info("Successfully left guild!");
    Close();
    // The home may have been deleted during the waits, in which case the QPointer is null.
    if (home_) home_->OnTeamLeft();
}

void TeamInfoDialog::OnEditTeamClicked() {
    Close();
    TaskExtensions::WrapErrors(CreateEditTeamDialog::Display(home_, fullTeam_));
}

}

#include "moc_team_info_dialog.cpp"
