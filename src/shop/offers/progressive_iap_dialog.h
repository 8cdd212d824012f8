#pragma once

#include <QtQml/qqmlregistration.h>

#include "ui/dialogs/base_dialog.h"
#include "ui/widgets/hud_button_layout.h"
#include "ui/widgets/price.h"

namespace schema {
class ProgressiveIapItem;
}

namespace Zedoza::Game {

struct ProgressiveIAPRewardItem {
    Q_GADGET

public:
    FIELD(QString, icon);  // an asset
    FIELD(QString, amount);
    FIELD(QString, timeLabel);  // of a resource that expires

    bool operator==(const ProgressiveIAPRewardItem&) const = default;
};

// One tier.
struct ProgressiveIAPListItem {
    Q_GADGET

public:
    FIELD(QVariantList, rewards);
    FIELD(QString, box);  // an asset that stands for the rewards, or none
    FIELD(Price, price);
};

// The progressive offer's next tiers, of which the first can be claimed.
class ProgressiveIAPDialog : public AnsweringDialog<bool> {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(
        QAbstractItemModel* tiers MEMBER tiers_ CONSTANT)  // three show; a fourth moves up after a claim
    SHOWN(qint64, endsAt);                                 // Unix seconds
    SHOWN(bool, isCelebrating);                            // the first tier is claimed and leaves
    SHOWN(bool, isDeveloperBuild);

public:
    static bool ShouldAutoShow();
    static QCoro::Task<bool> Display(bool isAutomatic);

    void Show();
    Q_INVOKABLE void OnButtonClicked() { BeginClaimNextRewards(); }
    Q_INVOKABLE void OnTestClicked() { TestClaimAnimation(); }
    void OnEscapePressed() override;

private:
    void Setup();
    ScreenTask BeginClaimNextRewards();
    ScreenTask TestClaimAnimation();
    ScreenTask PlayClaimAnimation();

    ListModel<ProgressiveIAPListItem> tiers_;
};

class ProgressiveHUDButton : public BaseHUDButton {
    Q_OBJECT
    QML_ELEMENT
    SHOWN(QString, label);
    SHOWN(bool, isFree);

public:
    bool CanShow() const override;
    void Render() override;
    Q_INVOKABLE void OnClicked();
};

}
