#pragma once

#include <QtQml/qqmlregistration.h>

#include "ui/dialogs/base_dialog.h"
#include "ui/lists/list_model.h"
#include "ui/screen_guards.h"

namespace schema {
class ChestOpenedModelEvent;
class Grant;
}

namespace Zedoza::Game {

// One thing out of a chest: a resource, or cards for a tower, a power-up or a utility.
struct ChestRewardListItem {
    Q_GADGET

public:
    FIELD(QString, displayNameText);
    FIELD(QString, amountText);
    FIELD(QString, icon);
    FIELD(int, rarity);
    FIELD(QString, rarityText);
    FIELD(QString, rarityIcon);
    FIELD(int, cards);       // held by now, these among them
    FIELD(int, towerCards);  // what the next level needs; none for a resource
    FIELD(bool, isMaxLevel);
};

// Opens a chest before the player's eyes. What is in it is theirs already.
class ChestOpenedDialog : public BaseDialog {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(QAbstractItemModel* rewards MEMBER rewards_ CONSTANT)

public:
    enum Phase { Shut, Rattling, Open, RewardsShown };
    Q_ENUM(Phase)

    static QCoro::Task<> Display(const schema::ChestOpenedModelEvent& opening);

    void Show(const schema::ChestOpenedModelEvent& opening);
    Q_INVOKABLE void OnScreenTapped();

private:
    SHOWN(Phase, phase);
    SHOWN(QString, chestNameText);
    SHOWN(QString, closedChest);
    SHOWN(QString, openChest);
    SHOWN(bool, hasSubscriberBonus);
    SHOWN(bool, hasNewTower);

    void SetupReward(const schema::Grant& grant);
    ScreenTask TransitionToRewards();
    void Enter(Phase phase);

    ListModel<ChestRewardListItem> rewards_;
    // Nothing moves meanwhile, or the banner would come back under the finger that puts the chest away.
    SuppressedBanner banner_{SuppressedBanner::Room::StaysFree};
};

}
