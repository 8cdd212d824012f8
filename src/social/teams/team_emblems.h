#pragma once

#include <QStringList>

#include "social/profile/shown_profile.h"
#include "ui/dialogs/base_dialog.h"

namespace Zedoza::Game {

// The emblem of a player's team, beside their profile.
class TeamEmblem : public ScreenItem {
    Q_OBJECT
    QML_ELEMENT
    SHOWN(ShownProfile, profile);
    Q_PROPERTY(QString emblem READ Emblem NOTIFY changed)  // empty: there is none to show

public:
    QString Emblem() const;
};

// Lets the player choose an emblem. Unconfirmed, it answers the one that it was opened with.
class TeamEmblemSelectionDialog : public AnsweringDialog<std::string> {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(QStringList options READ Options CONSTANT)
    SHOWN(QString, currentSelection);

public:
    static QCoro::Task<std::string> Display(std::string currentSelection);

    void Show(const std::string& currentSelection);
    QStringList Options() const;
    Q_INVOKABLE void OnOptionSelected(const QString& option);
    Q_INVOKABLE void OnOkClicked() { CloseWith(currentSelection_.toStdString()); }
};

}
