/*
 * Turns rewarded play into what the screen shows. An offer becomes a cell of texts and flags that
 * doesn't follow later changes, so a timer moves on only with a new cell. In the wallet both a set
 * value and a tween end in SetAmount, which keeps the label, the cash-out flag and the start of
 * the next tween in step.
 */
#include "ads/rewarded_play/rewarded_widgets.h"

#include "ads/rewarded_play/rewarded_play_manager.h"
#include "common/texts/number_text.h"
#include "presentation/qml/qml_type.h"
#include "runtime/clock/game_time.h"
#include "runtime/service_locator.h"
#include "ui/texts/format.h"

namespace Zedoza::Game {

using std::chrono::seconds;

static const QmlType<RewardedAppWalletWidget> registered;

OfferCellData OfferCellData::Of(const RewardedAppOffer& offer) {
    const RewardedPlayManager& manager = *ServiceLocator::RewardedPlay;
    const RewardedApp* app = manager.GetApp(offer.RewardedAppId);
    OfferCellData cell{.offerId = offer.OfferId,
                       .partnerAppId = app && !app->IsThisGame() ? offer.RewardedAppId : 0,
                       .title = QLoc::OfOperator(offer.Description),
                       .valueUsd = ToQt(DollarText(manager.PenniesFor(offer.GrantAmount)))};
    const auto* progression = manager.Me() ? manager.Me()->FindProgression(offer.RewardedAppId) : nullptr;
    // Without a user or a progression for the app, the cell stays neither complete nor expired and
    // has no timer.
    if (!progression) return cell;
    cell.isComplete = progression->CompletedOffers.contains(offer.OfferId);
    if (cell.isComplete) return cell;

    // An offer that isn't in ExtendedOffers has its whole duration left. Elapsed time is cut to
    // whole seconds: of 3600, 1 is left after 3599.5 and the timer still shows; after 3600 the
    // offer is expired.
    seconds remaining(offer.DurationSeconds);
    if (const auto shown = progression->ExtendedOffers.find(offer.OfferId);
        shown != progression->ExtendedOffers.end())
        remaining -= std::chrono::duration_cast<seconds>(GameTime::Now() - shown->second.OfferedOn);
    cell.isExpired = remaining < seconds(1);
    if (!cell.isExpired)
        cell.timerText =
            QLoc::alize("rewarded_offer_timer", {{"time", Format::Duration(remaining, 1).toStdString()}});
    return cell;
}

RewardedAppWalletWidget::RewardedAppWalletWidget() {
    tween_.setEasingCurve(QEasingCurve::OutSine);
    connect(&tween_, &QVariantAnimation::valueChanged, this, [this](const QVariant& pennies) {
        // A stopped animation can emit valueChanged too, when its start or end value is set; that
        // must not move the amount.
        if (tween_.state() == QAbstractAnimation::Running) SetAmount(pennies.toInt());
    });
}

void RewardedAppWalletWidget::componentComplete() {
    ScreenItem::componentComplete();
    SetToCurrentValue();
}

void RewardedAppWalletWidget::SetToCurrentValue() {
    const RewardedUser* me = ServiceLocator::RewardedPlay->Me();
    setVisible(me);
    if (me) SetValueManual(me->USDPenniesBalance());
}

void RewardedAppWalletWidget::SetValueManual(std::int32_t pennies) {
    tween_.stop();
    SetAmount(pennies);
}

void RewardedAppWalletWidget::TweenToCurrentValue(std::chrono::milliseconds duration) {
    tween_.stop();
    // Starting from what is shown lets an interrupted tween go on without a jump.
    tween_.setStartValue(currentRenderedAmount_);
    tween_.setEndValue(ServiceLocator::RewardedPlay->Balance());
    tween_.setDuration(static_cast<int>(duration.count()));
    tween_.start();
}

void RewardedAppWalletWidget::SetAmount(std::int32_t pennies) {
    currentRenderedAmount_ = std::max(pennies, 0);
    walletLabel_ = ToQt(DollarText(currentRenderedAmount_));
    // Judged by the amount shown, so during a tween the flag turns as the count passes the
    // minimum.
    canCashOut_ = ServiceLocator::RewardedPlay->CanCashOut(currentRenderedAmount_);
    emit changed();
}

}

#include "moc_rewarded_widgets.cpp"
