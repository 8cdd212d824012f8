/*
 * Holds the fields of the team form for QML to show and takes its clicks. The typed name isn't
 * kept: it comes with the create or save click. The other choices live here, and the methods that
 * change them emit changed so that the properties are read again.
 */
#pragma once

#include "ui/dialogs/base_dialog.h"
#include "ui/widgets/price.h"

namespace Zedoza::Services::Social {
struct Team;
struct TeamSettings;
}

namespace Zedoza::Game {

class TeamDialog;

// One form to found a team, which has its price, and to change one. It always answers false.
class CreateEditTeamDialog : public AnsweringDialog<bool> {
    Q_OBJECT
    QML_ELEMENT
    SHOWN(bool, isEditMode);
    SHOWN(QString, originalName);
    // Empty while there is nothing wrong with the name; CheckName depends on that.
    SHOWN(QString, teamNameError);
    SHOWN(QString, currentEmblem);
    SHOWN(bool, needsApproval);
    // Filled only when founding; editing has no price.
    SHOWN(Price, cost);
    Q_PROPERTY(QString requiredLevel READ RequiredLevel NOTIFY changed)
    Q_PROPERTY(bool hasLevelChoice READ HasLevelChoice NOTIFY changed)

public:
    using Team = Services::Social::Team;

    // Either may be null; without a team it founds one.
    static QCoro::Task<bool> Display(TeamDialog* home, std::shared_ptr<Team> existingTeam);

    void Show(QPointer<TeamDialog> home, const std::shared_ptr<Team>& existingTeam);
    QString RequiredLevel() const;
    // With a single level the arrows would only lead back to it.
    bool HasLevelChoice() const { return validThresholds_.size() > 1; }

    Q_INVOKABLE void OnRequiredLevelLeftClicked() { TurnLevels(-1); }
    Q_INVOKABLE void OnRequiredLevelRightClicked() { TurnLevels(1); }
    Q_INVOKABLE void OnAutoJoinToggled(bool isOn);
    Q_INVOKABLE void OnTeamBadgeClicked() { BeginBadgeSelection(); }
    Q_INVOKABLE void OnCreateClicked(const QString& text);
    Q_INVOKABLE void OnSaveClicked(const QString& text);

private:
    using TeamSettings = Services::Social::TeamSettings;

    void ShowTeam(const Team& team);
    void TurnLevels(int steps);
    ScreenTask BeginBadgeSelection();

    bool CheckName(const QString& name);
    TeamSettings SettingsFor(const QString& name) const;
    ScreenTask BeginCreateGuild(TeamSettings team);
    ScreenTask BeginEditTeam(TeamSettings team);
    ScreenTask PromptForOOR();
    void ShowRefusal(std::int32_t errorCode);

    QPointer<TeamDialog> home_;
    std::vector<std::int32_t> validThresholds_{0};  // levels; 0 lets anybody in
    // Indexes validThresholds_ and must stay below its size; RequiredLevel and SettingsFor read
    // without a check.
    int currentRequiredLevelIndex_ = 0;
};

}
