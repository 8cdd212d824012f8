#pragma once

#include <QtQml/qqmlregistration.h>

#include "common/date_time.h"
#include "ui/dialogs/base_dialog.h"
#include "ui/lists/list_model.h"
#include "ui/widgets/hud_button_layout.h"

namespace schema {
class AdLadderComponent;
}

namespace Zedoza::Game {

struct AdLadderRow {
    Q_GADGET

public:
    FIELD(int, tierNum);  // from 0
    FIELD(bool, hasGranted);
    FIELD(bool, isUnlocked);  // granted ones too
    FIELD(bool, isFree);
    FIELD(QVariantList, rewards);  // RewardLineItems
};

// One ladder: the tiers that are claimed, the one that is open, and when it starts over.
class AdLadderDialog : public BaseDialog {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(QAbstractItemModel* tiers MEMBER tiers_ CONSTANT)
    SHOWN(QString, timer);  // the rest of the period, or its length before it begins
    SHOWN(bool, isRunning);

public:
    static QCoro::Task<> Display(std::int32_t ladderEtid);

    void Show(std::int32_t ladderEtid);
    Q_INVOKABLE void OnWatchAdClicked(int tierNum) { BeginAdWatch(tierNum); }

private:
    void Redraw();
    void RenderTierContents();
    ScreenTask BeginAdWatch(int tierNum);
    ScreenTask RewardAdLadderTier(int tierNum, DateTime offeredOn);
    const schema::AdLadderComponent& Config() const;

    std::int32_t ladderEtid_ = 0;
    int drawnTier_ = -1;
    ListModel<AdLadderRow> tiers_;
};

// Opens the ladder that is its feature.
class AdLadderHUDButton : public BaseHUDButton {
    Q_OBJECT
    QML_ELEMENT
    SHOWN(bool, hasFreeReward);

public:
    void Render() override;
    Q_INVOKABLE void OnClicked();

private:
    std::int32_t Ladder() const { return property("featureEtid").toInt(); }
};

}
