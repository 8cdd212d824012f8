#pragma once

#include <QtQml/qqmlregistration.h>

#include "progression/achievements/achievement_score.h"
#include "ui/dialogs/base_dialog.h"
#include "ui/lists/list_model.h"

namespace Zedoza::Game {

struct DebugAchievementsListItem {
    Q_GADGET

public:
    FIELD(int, etid);
    FIELD(QString, etidText);
    FIELD(QString, nameText);
    FIELD(QString, descText);
    FIELD(QString, infoText);
    FIELD(QString, endsInTime);  // empty unless it is its group's goal
    FIELD(bool, isClaimable);
};

// Values that meet all of the action's requirements and, by chance, one of its alternatives.
std::vector<AchievementScoreValue> MakeUpScoreValues(const schema::AchievementScoreAction& action);

// Shows where the player stands in every achievement; scores and claims them.
class DebugAchievementsDialog : public BaseDialog {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(QAbstractItemModel* achievements MEMBER achievements_ CONSTANT)
    SHOWN(QString, summary);

public:
    static QCoro::Task<> Display();

    void Show();
    Q_INVOKABLE void OnIncScore(int etid);
    Q_INVOKABLE void OnClaim(int etid);

private:
    void Refresh();

    ListModel<DebugAchievementsListItem> achievements_;
};

}
