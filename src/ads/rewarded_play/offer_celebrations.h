#pragma once

#include "ads/rewarded_play/rewarded_widgets.h"
#include "ui/dialogs/base_dialog.h"

namespace schema {
class RewardedProgressiveLtvIncrementedModelEvent;
}

namespace Zedoza::Game {

// Celebrates an offer that was credited, and shows the next two of its app.
class RewardedAppOfferCelebrateDialog : public BaseDialog {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(QAbstractItemModel* offers MEMBER offers_ CONSTANT)  // the completed one first
    SHOWN(QString, offerTitle);
    SHOWN(QString, offerValueUsd);

public:
    static QCoro::Task<> Display(const Services::Rewarded::RewardedAppOffer& offer);

    void Show(const Services::Rewarded::RewardedAppOffer& offer);

private:
    ListModel<OfferCellData> offers_;
};

// Slides in, lets the progressive bar grow by a segment, and closes by itself.
class RewardedProgressiveLtvNotificationDialog : public BaseDialog {
    Q_OBJECT
    QML_ELEMENT
    SHOWN(QString, finalRewardText);
    SHOWN(float, fillBefore);
    SHOWN(float, fillNow);

public:
    static QCoro::Task<> Display(const schema::RewardedProgressiveLtvIncrementedModelEvent& progress);

    void Show(const schema::RewardedProgressiveLtvIncrementedModelEvent& progress);
};

// A full bar. The money is credited already: claiming it only lets the wallet count up.
class RewardedProgressiveLtvRewardDialog : public BaseDialog {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(RewardedAppWalletWidget* walletWidget MEMBER walletWidget_)
    SHOWN(QString, currentRewardText);
    SHOWN(QString, nextRewardText);  // empty after the last bar
    SHOWN(bool, isClaimed);

public:
    static QCoro::Task<> Display(std::int32_t pennies, std::int32_t nextPennies);

    void Show(std::int32_t pennies, std::int32_t nextPennies);
    Q_INVOKABLE void OnClaimClicked();

private:
    RewardedAppWalletWidget* walletWidget_ = nullptr;
};

}
