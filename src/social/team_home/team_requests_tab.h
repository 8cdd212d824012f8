#pragma once

#include <map>

#include "social/team_home/team_dialog.h"

namespace Zedoza::Game {

struct JoinRequestData {
    Q_GADGET

public:
    FIELD(ShownProfile, profile);
    FIELD(bool, isAccepted);
    FIELD(bool, isDeclined);
};

// Those who ask to join, for an officer to answer once. The answer shows at once, and goes again if the
// service refuses it. While the tab is open newcomers join the list, and the answered ones keep their place.
class TeamRequestsTab : public TeamHomeTab {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(QAbstractItemModel* applicants MEMBER applicants_ CONSTANT)
    SHOWN(QString, emptyText);

public:
    void Display() override;
    void OnTeamChanged() override { AddNewcomers(); }
    Q_INVOKABLE void OnAcceptClicked(int index);
    Q_INVOKABLE void OnCancelClicked(int index);
    Q_INVOKABLE void OnPendingInviteClicked(int index);

private:
    struct Answer {
        bool isYes;
        bool isUnderWay = true;
    };

    ScreenTask BeginPopulatePendingRequests();
    ScreenTask AddNewcomers();
    ScreenTask Mark(std::int64_t playerId, bool isYes, QCoro::Task<bool> sent);
    bool Lists(std::int64_t playerId) const;
    void ShowApplicants(std::vector<JoinRequestData> rows);

    ListModel<JoinRequestData> applicants_;
    std::map<std::int64_t, Answer> answers_;  // by player id
};

}
