#pragma once

#include <QtQml/qqmlregistration.h>

#include "services/rewarded/rewarded_play_config.h"
#include "ui/dialogs/base_dialog.h"
#include "ui/lists/list_model.h"

namespace Zedoza::Game {

// What the balance is paid out as: one gift card, or else a campaign.
struct CashOutChoice {
    std::optional<Services::Rewarded::GiftCardProduct> SingleProduct;
    std::string MultiProductCampaignId;

    std::string StatsType() const { return SingleProduct ? SingleProduct->Name : "multi-product"; }
};

// A choice in the cash-out panel.
struct RewardedAppCashOutProductView {
    Q_GADGET

public:
    // The gift cards, the card of the player's choice, the donation.
    static std::vector<RewardedAppCashOutProductView> ListOf(
        const Services::Rewarded::RewardedPlayGiftCardConfig& config);

    void OnProductClicked() const;

    FIELD(QString, productName);
    FIELD(QString, minUsdLabel);
    FIELD(bool, isWithinReach);
    FIELD(QString, art);      // until there is a logo
    FIELD(QString, logoUrl);  // empty: none is wanted
    std::int32_t minUsdPennies = 0;
    CashOutChoice choice;
};

// Asks where the gift card goes, and withdraws the whole balance. Closes after the one attempt.
class RewardedAppCashoutDialog : public BaseDialog {
    Q_OBJECT
    QML_ELEMENT
    SHOWN(QString, usdBalance);
    SHOWN(QString, storedName);
    SHOWN(QString, storedEmail);
    SHOWN(QString, errorText);

public:
    static QCoro::Task<> Display(CashOutChoice choice);

    static inline Subscribers<> OnWithdrawSuccess;
    static inline Subscribers<> OnCashoutCompleted;  // after a failure too: its reply may only have been lost

    void Show(const CashOutChoice& choice);
    void OnEscapePressed() override;
    Q_INVOKABLE void OnCashoutClicked(const QString& name, const QString& email, const QString& emailAgain);

private:
    ScreenTask WithdrawAsync(std::string email, std::string fullName);

    CashOutChoice choice_;
};

class RewardedAppCashoutSuccessDialog : public BaseDialog {
    Q_OBJECT
    QML_ELEMENT
    SHOWN(QString, usdText);
    SHOWN(bool, requiresApproval);

public:
    static QCoro::Task<> Display(std::int32_t pennies, bool requiresApproval);

    void Show(std::int32_t pennies, bool requiresApproval);
};

}
