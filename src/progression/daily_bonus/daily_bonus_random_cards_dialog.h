#pragma once

#include <QtQml/qqmlregistration.h>

#include "ui/dialogs/base_dialog.h"
#include "ui/widgets/reward.h"

namespace schema {
class DailyBonusRandomCardsPersistentState;
}

namespace Zedoza::Game {

struct DailyBonusRandomCard {
    Q_GADGET

public:
    FIELD(Reward, reward);
    FIELD(bool, isRevealed);
    FIELD(bool, isSelected);
};

// Two picks a day among cards that lie face down; the second costs an advert, except for subscribers. What
// they pay was dealt before. Answers whether a reward lay revealed when it closed.
class DailyBonusRandomCardsDialog : public AnsweringDialog<bool> {
    Q_OBJECT
    QML_ELEMENT

public:
    enum class Phase { Picking, Revealing, OfferingAgain, TurningBack, Shuffling, Over };
    Q_ENUM(Phase)

    static QCoro::Task<bool> Display(std::int32_t entityTemplateId);

    void Show(std::int32_t entityTemplateId);
    void OnEscapePressed() override;
    Q_INVOKABLE void OnCardTapped(int index) { Pick(index); }
    Q_INVOKABLE void OnPlayAgainClicked() { PlayAgain(); }

private:
    Q_PROPERTY(QAbstractItemModel* cards MEMBER cards_ CONSTANT)
    SHOWN(Phase, phase);
    SHOWN(bool, isSubscriber);
    SHOWN(qint64, nextDealAt);  // Unix seconds

    const schema::DailyBonusRandomCardsPersistentState& State() const;
    void Enter(Phase phase);
    void RestAfterPick();
    void RevealPicked(int index, const schema::Grant& grant);
    void RevealOthers();
    ScreenTask Pick(int index);
    ScreenTask PlayAgain();
    ScreenTask DealWhenDue();

    std::int32_t etid_ = 0;
    ListModel<DailyBonusRandomCard> cards_;
};

}
