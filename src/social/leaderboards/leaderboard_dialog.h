#pragma once

#include <QtQml/qqmlregistration.h>

#include "social/profile/shown_profile.h"
#include "ui/dialogs/base_dialog.h"
#include "ui/lists/list_model.h"
#include "ui/widgets/hud_button_layout.h"
#include "ui/widgets/tabs.h"

namespace Zedoza::Game {

// Without a profile it is the row that invites more friends.
struct LeaderboardRow {
    Q_GADGET

public:
    FIELD(ShownProfile, profile);
    FIELD(qint64, score);
    FIELD(int, place);  // from 1
};

// The best of all players on one named board, and the player among their friends.
class LeaderboardDialog : public BaseDialog {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(TabContainer* tabButtons MEMBER tabButtons_)  // "Global" and "Friends"
    Q_PROPERTY(QAbstractItemModel* globalRows MEMBER globalRows_ CONSTANT)
    Q_PROPERTY(QAbstractItemModel* friendRows MEMBER friendRows_ CONSTANT)
    SHOWN(bool, isGlobalLoaded);
    SHOWN(QString, friendsState);  // "friends", "no_friends", "not_connected"; none offline

public:
    static QCoro::Task<> Display(std::string leaderboardName);

    void Show(const std::string& leaderboardName);
    Q_INVOKABLE void OnProfileClicked(const Zedoza::Game::ShownProfile& profile) const;
    Q_INVOKABLE void OnFacebookConnectClicked() { BeginFacebookConnect(); }
    Q_INVOKABLE void OnInviteClicked() const;

private:
    void OnActiveTabChanged();
    ScreenTask BeginRenderGlobalLeaderboard();
    ScreenTask RenderFriendsTab();
    void ShowFriends();
    ScreenTask BeginFacebookConnect();

    TabContainer* tabButtons_ = nullptr;
    std::string leaderboardName_;
    ListModel<LeaderboardRow> globalRows_;
    ListModel<LeaderboardRow> friendRows_;
    bool hasFetchedGlobal_ = false;
};

// The village's way to the board of scores.
class LeaderboardHudButton : public BaseHUDButton {
    Q_OBJECT
    QML_ELEMENT

public:
    Q_INVOKABLE void OnClicked() const;
};

}
