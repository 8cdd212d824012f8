#pragma once

#include <QtQml/qqmlregistration.h>

#include "ui/dialogs/base_dialog.h"
#include "ui/widgets/reward.h"

namespace Zedoza::Game {

struct DailyBonusRvLadderItem {
    Q_GADGET

public:
    FIELD(Reward, reward);
    FIELD(QString, standing);  // "claimed", "current", "next"

    bool operator==(const DailyBonusRvLadderItem&) const = default;
};

// A free reward on a cool-down, and a ladder that is climbed by rewarded videos. Answers true as it closes.
class DailyBonusRvLadderDialog : public AnsweringDialog<bool> {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(QAbstractItemModel* rvLadderItems MEMBER rvLadderItems_ CONSTANT)
    SHOWN(Reward, freeItem);
    SHOWN(bool, isFreeItemOnCooldown);
    SHOWN(qint64, freeItemAvailableAt);  // Unix seconds
    SHOWN(bool, isRvLadderOnCooldown);
    SHOWN(qint64, rvLadderResetsAt);  // Unix seconds

public:
    static QCoro::Task<bool> Display(std::int32_t entityTemplateId);

    void Show(std::int32_t entityTemplateId);
    Q_INVOKABLE void OnItemSelected(int rewardIndex) { Select(rewardIndex); }  // -1: the free one

private:
    void Refresh();
    ScreenTask Select(std::int32_t rewardIndex);

    std::int32_t etid_ = 0;
    ListModel<DailyBonusRvLadderItem> rvLadderItems_;
};

}
