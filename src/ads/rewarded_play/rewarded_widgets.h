/*
 * Declares what QML shows of rewarded play: an offer's cell, which is a value filled in one go,
 * and the wallet, which holds an amount of its own and moves it to the balance when told to.
 */
#pragma once

#include <QVariantAnimation>
#include <QtQml/qqmlregistration.h>

#include "ui/items/screen_item.h"
#include "ui/lists/list_model.h"

namespace Zedoza::Services::Rewarded {
struct RewardedAppOffer;
}

namespace Zedoza::Game {

// An offer, as an OfferCell shows it.
struct OfferCellData {
    Q_GADGET

public:
    static OfferCellData Of(const Services::Rewarded::RewardedAppOffer& offer);

    FIELD(qint64, offerId);
    FIELD(qint64, partnerAppId);  // 0: it is done in this game
    FIELD(QString, title);
    FIELD(QString, valueUsd);
    FIELD(QString, timerText);
    FIELD(bool, isComplete);
    FIELD(bool, isExpired);
    // Of leaves this at its default, as a single offer doesn't tell its place in a list.
    FIELD(bool, isLastInList);
};

// Shows the balance; hides itself without a user.
class RewardedAppWalletWidget : public ScreenItem {
    Q_OBJECT
    QML_ELEMENT
    SHOWN(QString, walletLabel);
    SHOWN(bool, canCashOut);

public:
    RewardedAppWalletWidget();

    void SetToCurrentValue();
    void SetValueManual(std::int32_t pennies);
    void TweenToCurrentValue(std::chrono::milliseconds duration);

protected:
    void componentComplete() override;

private:
    void SetAmount(std::int32_t pennies);

    QVariantAnimation tween_;
    // In pennies and not below 0; it differs from the balance while a tween runs.
    std::int32_t currentRenderedAmount_ = 0;
};

}
