/*
 * Declares the page that a dialog or a tab can hold, with the values and list models its QML binds
 * to. Display subscribes and draws through the base class and Render, clicks come in through the
 * invokable methods, and slow work runs in the two private screen tasks.
 */
#pragma once

#include "ads/offer_wall/cash_out.h"
#include "ads/rewarded_play/rewarded_widgets.h"
#include "ui/widgets/tabs.h"

namespace Zedoza::Game {

// The page of rewarded play: the balance above the offers, the progressive bar or the ways to cash out.
// Whatever the service hasn't said leaves it empty.
class RewardedTabContent : public BaseHomeTabContent {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(RewardedAppWalletWidget* walletWidget MEMBER walletWidget_)
    Q_PROPERTY(QAbstractItemModel* offers MEMBER offers_ CONSTANT)
    Q_PROPERTY(QAbstractItemModel* products MEMBER products_ CONSTANT)
    SHOWN(QString, minCashoutText);
    SHOWN(bool, canCashOut);
    // True only while the player earns by bars and an unpaid one is left.
    SHOWN(bool, isProgressive);
    // Share of the bar's turns already played, where 1 is full.
    SHOWN(float, progressiveFill);
    SHOWN(QString, progressiveReward);
    SHOWN(bool, isCashingOut);

public:
    void Display() override;
    void Render();
    bool IsCashingOut() const { return isCashingOut_; }
    void CloseCashout();

    Q_INVOKABLE void RefreshNow() { RefreshAsync(); }
    Q_INVOKABLE void OnCashoutClicked();
    // The index counts within products_, which has entries only while the cash-out panel is open.
    Q_INVOKABLE void OnProductClicked(int index) const { products_[index].OnProductClicked(); }
    Q_INVOKABLE void OnPartnerClicked(qint64 rewardedAppId) const;
    // Waits for a developers' button.
    Q_INVOKABLE void OnDebugCompleteClicked(qint64 offerId) { DebugCompleteAsync(offerId); }

private:
    void Subscribe() override;
    // Both callbacks capture this, so their subscriptions must not outlast the page.
    void Unsubscribe() override { cashouts_ = {}, news_ = {}; }
    void ShowEarnings();
    void TrackNewOffers();
    void RenderProgressiveBar();
    void RefreshScroller();
    ScreenTask RefreshAsync();
    ScreenTask DebugCompleteAsync(std::int64_t offerId);

    RewardedAppWalletWidget* walletWidget_ = nullptr;
    ListModel<OfferCellData> offers_;
    ListModel<RewardedAppCashOutProductView> products_;
    Subscription cashouts_, news_;
};

}
