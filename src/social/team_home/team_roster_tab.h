/*
 * Declares the roster tab and the data of one of its rows. The tab owns the model that QML reads;
 * ShowMembers fills it in sorted order, and UpdateMembers refreshes the rows where they stand.
 */
#pragma once

#include "services/social/teams/team.h"
#include "social/team_home/team_dialog.h"

namespace Zedoza::Game {

struct TeamMemberCellData {
    Q_GADGET
    Q_PROPERTY(QString roleText READ RoleText)
    Q_PROPERTY(bool isLeader READ IsLeader)

public:
    // Tells whose row this is when it is rebuilt or clicked, as its index changes with the order.
    std::int64_t playerId = 0;
    Services::Social::TeamRole playerRole = {};
    FIELD(ShownProfile, profile);
    FIELD(bool, isMe);
    FIELD(int, progressionScore);
    FIELD(QString, level);
    FIELD(bool, isOnline);

    QString RoleText() const;
    // Admin alone: a SecretAdmin may edit the team in TeamInfoDialog but isn't shown as its
    // leader.
    bool IsLeader() const { return playerRole == Services::Social::TeamRole::Admin; }
};

// The members of the player's team: the higher role first, then the higher score.
class TeamRosterTab : public TeamHomeTab {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(QAbstractItemModel* members MEMBER members_ CONSTANT)
    SHOWN(bool, canEditAnybody);

public:
    void Init(TabButton& button) override;
    void Display() override;
    void OnTeamChanged() override { BeginRenderMyTeam(); }
    Q_INVOKABLE void OnTeamMemberClicked(int index);

private:
    ScreenTask BeginRenderMyTeam();
    void ShowMembers(const Services::Social::Team& team);
    void UpdateMembers();

    ListModel<TeamMemberCellData> members_;
};

}
