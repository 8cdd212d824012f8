#pragma once

#include <QPointer>

#include "common/numbers/big_double.h"
#include "services/social/teams/team.h"
#include "social/team_chat/team_chat_view.h"
#include "ui/dialogs/base_dialog.h"

namespace Zedoza::Game {

// The team's home, whose tabs hold all that there is to teams. It shows one team, or none: when the player's
// team becomes another, a new home takes its place. It always answers true.
class TeamDialog : public AnsweringDialog<bool> {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(TabContainer* tabButtons MEMBER tabButtons_)
    Q_PROPERTY(TeamChatView* teamChat MEMBER teamChat_)
    SHOWN(bool, hasTeam);
    SHOWN(bool, hasEvents);
    SHOWN(bool, hasChat);
    SHOWN(bool, isOfficer);
    SHOWN(bool, isLeader);
    SHOWN(int, pendingRequests);
    SHOWN(QString, teamName);
    SHOWN(QString, emblem);
    SHOWN(QString, memberCount);
    Q_PROPERTY(QString coinCount READ CoinCount NOTIFY changed)
    Q_PROPERTY(QQuickItem* coinDooberTarget MEMBER coinDooberTarget_)

public:
    static QCoro::Task<bool> Display();

    void Show();
    Q_INVOKABLE void OnInfoClicked();
    Q_INVOKABLE void CreateTeamClicked();

    // After another dialog has changed the team. A new team has brought its new home by then.
    static void OnNewTeamCreated(const std::string& teamName);
    // True: the player is in. Else they have asked to join, or the dialog has told them why not.
    static QCoro::Task<bool> JoinTeam(Services::Social::TeamSummary team, std::string source);
    // Another team as it offers itself since the player has tried to join it. One without a name is gone.
    static inline Subscribers<const Services::Social::TeamSummary&> OnOfferChanged;
    void ReloadTeam();
    void OnTeamUpdated() { Reopen(); }
    void OnTeamLeft() { Close(); }

    // The counter follows the coins that fly to it, not the wallet.
    QString CoinCount() const;
    Q_INVOKABLE void SyncCoinsNow();
    Q_INVOKABLE void OnCoinWon(QQuickItem* origin, int index) { SpawnCoinDoober(origin, index); }
    Q_INVOKABLE void OnCoinsClick();

signals:
    void coinReceived();
    void replaced();  // by a new home: what was opened from this one shows a team of the past

private:
    void OnCurrentTeamUpdated(const std::shared_ptr<Services::Social::Team>& team);
    void OnActiveTabChanged();
    void RenderTeam();
    void Reopen();
    ScreenTask SpawnCoinDoober(QPointer<QQuickItem> origin, int index);

    TabContainer* tabButtons_ = nullptr;
    TeamChatView* teamChat_ = nullptr;
    QQuickItem* coinDooberTarget_ = nullptr;
    std::int64_t teamId_ = 0;
    BigDouble coinSyncAmount_;
};

// A tab that opens further dialogs, which report back to the home.
class TeamHomeTab : public TabContent {
    Q_OBJECT
    QML_ANONYMOUS
    Q_PROPERTY(TeamDialog* home MEMBER home_ NOTIFY changed)
    SHOWN(bool, isLoading);

public:
    virtual void OnTeamChanged() {}  // while the tab is open

protected:
    TeamDialog* Home() const { return home_; }
    void SetLoading(bool isLoading);

private:
    TeamDialog* home_ = nullptr;
};

}
