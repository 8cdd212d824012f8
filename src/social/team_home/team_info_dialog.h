#pragma once

#include "services/social/teams/team.h"
#include "ui/dialogs/base_dialog.h"

namespace Zedoza::Game {

class TeamDialog;

// A team as it was when the dialog opened, with the buttons that fit who looks. It always answers true.
class TeamInfoDialog : public AnsweringDialog<bool> {
    Q_OBJECT
    QML_ELEMENT
    SHOWN(QString, teamName);
    SHOWN(QString, emblem);
    SHOWN(QString, memberCount);
    SHOWN(QString, rosterLabel);
    SHOWN(int, totalScore);
    SHOWN(int, weeklyHelps);
    SHOWN(QString, joinPolicy);
    SHOWN(QString, minLevel);
    SHOWN(bool, canJoin);
    SHOWN(bool, canLeave);
    SHOWN(bool, canEdit);

public:
    using Team = Services::Social::Team;
    using TeamSummary = Services::Social::TeamSummary;

    // The home may be null. Only the full team tells the player's role.
    static QCoro::Task<bool> Display(std::shared_ptr<Team> fullTeam, TeamDialog* home);
    static QCoro::Task<bool> Display(TeamSummary team, TeamDialog* home);

    void Show(const TeamSummary& team, std::shared_ptr<Team> fullTeam, QPointer<TeamDialog> home);
    Q_INVOKABLE void OnJoinClicked() { BeginJoinTeam(); }
    Q_INVOKABLE void OnLeaveClicked();
    Q_INVOKABLE void OnEditTeamClicked();
    Q_INVOKABLE void OnEditRosterClicked() { Close(); }  // it lies beneath

private:
    ScreenTask BeginJoinTeam();
    ScreenTask BeginLeave();

    TeamSummary currTeam_;
    std::shared_ptr<Team> fullTeam_;
    QPointer<TeamDialog> home_;
};

}
