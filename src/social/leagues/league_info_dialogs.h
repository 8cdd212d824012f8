#pragma once

#include <QColor>
#include <QtQml/qqmlregistration.h>

#include "social/profile/shown_profile.h"
#include "ui/dialogs/base_dialog.h"
#include "ui/lists/list_model.h"

// What the league's configuration says, for the player to read.
namespace Zedoza::Game {

struct LeagueDivisionRow {
    Q_GADGET

public:
    FIELD(QString, tierId);
    FIELD(QString, name);
    FIELD(QColor, tint);    // clear where the tier has none
    FIELD(QString, bonus);  // "+25%", or none
    FIELD(bool, isMine);
};

// The ladder of tiers, the highest on top.
class LeagueDivisionsDialog : public BaseDialog {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(QAbstractItemModel* rows MEMBER rows_ CONSTANT)
    SHOWN(ShownProfile, me);
    SHOWN(bool, hasFrames);

public:
    static QCoro::Task<> Display();

    void Show();

private:
    ListModel<LeagueDivisionRow> rows_;
};

struct LeagueActionRow {
    Q_GADGET

public:
    FIELD(QString, title);
    FIELD(QString, description);
    FIELD(QString, icon);  // an asset
    FIELD(int, points);    // as configured: before any modifier
};

// How points are earned.
class LeagueActionsDialog : public BaseDialog {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(QAbstractItemModel* rows MEMBER rows_ CONSTANT)

public:
    static QCoro::Task<> Display();

    void Show();

private:
    ListModel<LeagueActionRow> rows_;
};

}
