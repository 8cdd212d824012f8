#pragma once

#include "services/social/teams/team.h"
#include "social/profile/shown_profile.h"
#include "ui/dialogs/base_dialog.h"

namespace Zedoza::Game {

class GameTeamManager;
class TeamDialog;

// What an officer may do to another member. The service decides, and the roster shows what came of it. It
// always answers false.
class EditTeamMemberDialog : public AnsweringDialog<bool> {
    Q_OBJECT
    QML_ELEMENT
    SHOWN(ShownProfile, profile);
    SHOWN(bool, canMakeLeader);
    SHOWN(bool, canKick);

public:
    using TeamMember = Services::Social::TeamMember;

    [[nodiscard]] static bool CanEdit(const TeamMember& member);  // whether the player may do anything here
    static QCoro::Task<bool> Display(TeamMember member, TeamDialog* home, ShownProfile profile);

    void Show(const TeamMember& member, QPointer<TeamDialog> home, const ShownProfile& profile);
    Q_INVOKABLE void OnMakeLeaderClicked();
    Q_INVOKABLE void OnKickPlayerClicked();
    Q_INVOKABLE void OnOkClicked() { Close(); }

private:
    using Change = QCoro::Task<bool> (GameTeamManager::*)(const TeamMember&);

    ScreenTask ConfirmAndMake(Change change, std::string keyPrefix);

    TeamMember member_;
    QPointer<TeamDialog> home_;
};

}
