/*
 * Declares the tab where the player looks for a team to join. Recommendations and searches share
 * one way onto the screen: ShowAnswer takes a task with an optional list, so that no answer and an
 * empty one stay apart. Each row in results_ holds the team's summary beside the texts for QML,
 * which names a row by its index alone. When the player's own team changes, the waiting offers are
 * loaded again.
 */
#pragma once

#include "services/social/teams/team.h"
#include "social/team_home/team_dialog.h"

namespace Zedoza::Game {

struct TeamCellData {
    Q_GADGET

public:
    Services::Social::TeamSummary summary;
    FIELD(QString, teamName);
    FIELD(QString, emblem);
    FIELD(QString, members);
    FIELD(QString, offer);  // "join", "ask", "waiting", "full", or none
};

// Teams to join: at first those that the service recommends, then those that a search finds.
class TeamSearchTab : public TeamHomeTab {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(QAbstractItemModel* results MEMBER results_ CONSTANT)
    SHOWN(bool, showsRecommendations);
    SHOWN(QString, errorText);

public:
    void Init(TabButton& button) override;
    void Display() override;
    void OnTeamChanged() override { ReloadWaitingOffers(); }
    Q_INVOKABLE void OnSearchClicked(const QString& text);
    Q_INVOKABLE void OnTeamClicked(int index);
    Q_INVOKABLE void OnJoinClicked(int index) { BeginJoinTeam(index); }

private:
    using TeamSummaries = std::optional<std::vector<Services::Social::TeamSummary>>;

    void Clear(const QString& errorText = {});
    void Recommend();
    void Search(const std::string& term);
    ScreenTask ShowAnswer(QCoro::Task<TeamSummaries> answer);
    ScreenTask BeginJoinTeam(int index);
    ScreenTask ReloadWaitingOffers();
    void ShowOffer(const Services::Social::TeamSummary& team);

    ListModel<TeamCellData> results_;
    bool hasFetchedRecommendations_ = false;
    int questions_ = 0;
};

}
