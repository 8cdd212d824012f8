#pragma once

#include <QtQml/qqmlregistration.h>

#include "ui/dialogs/base_dialog.h"
#include "ui/lists/list_model.h"
#include "ui/widgets/hud_button_layout.h"

namespace Zedoza::Game {

// An achievement's row.
struct AchievementUI {
    Q_GADGET

public:
    static AchievementUI Setup(std::int32_t etid);

    FIELD(int, etid);
    FIELD(QString, icon);  // an asset, or none
    FIELD(QString, name);
    FIELD(QString, description);
    FIELD(QString, progressText);
    FIELD(double, progress);  // 0 to 1
    FIELD(QVariantList, rewards);
    FIELD(bool, isClaimable);
    FIELD(bool, isComplete);
    FIELD(qint64, endsAt);  // Unix seconds; 0 for one that stays
};

// Lists the achievements and pays their tiers. The daily goals and the season stand apart, above the list.
class AchievementsDialog : public BaseDialog {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(QAbstractItemModel* achievements MEMBER achievements_ CONSTANT)
    Q_PROPERTY(QAbstractItemModel* timedGoals MEMBER timedGoals_ CONSTANT)

public:
    static QCoro::Task<> Display();

    void Show();
    Q_INVOKABLE void OnHelpClicked();
    Q_INVOKABLE void OnAchievementClaim(int etid) { Claim(etid); }

private:
    void UpdateUI();
    ScreenTask Claim(std::int32_t etid);

    ListModel<AchievementUI> achievements_;
    ListModel<AchievementUI> timedGoals_;
};

class AchievementsHUDButton : public BaseHUDButton {
    Q_OBJECT
    QML_ELEMENT
    SHOWN(int, badge);

public:
    bool CanShow() const override;
    void Render() override;

    Q_INVOKABLE void OnButtonClicked();
};

}
