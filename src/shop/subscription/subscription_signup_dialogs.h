#pragma once

#include <QtQml/qqmlregistration.h>
#include <array>

#include "ui/dialogs/base_dialog.h"
#include "ui/screen_guards.h"

// Each of these offers plans of the subscription, and answers whether one was bought.
namespace Zedoza::Game {

class SubscriptionSignupDialog : public AnsweringDialog<bool> {
    Q_OBJECT
    QML_ELEMENT
    SHOWN(QString, boostersText);
    SHOWN(QVariantList, bundleItems);  // what a subscriber gets each day
    // Of the plan that the button would buy.
    SHOWN(QString, priceText);
    SHOWN(int, trialDays);
    SHOWN(QString, disclaimer);

public:
    Q_INVOKABLE void OnCreateAccountSkipClicked();
    void OnEscapePressed() override;

protected:
    struct Wording {
        std::string location;  // for the statistics
        std::string loadingTitle;
        std::string dismissal;  // for the trace
    };

    void Offer(std::int32_t planEtid, Wording wording);
    void Select(std::int32_t planEtid);
    virtual void OnPurchaseEnded(bool isBought) { CloseWith(isBought); }

private:
    ScreenTask ActivateFreeTrial();

    std::int32_t planEtid_ = 0;
    Wording wording_;
    SuppressedBanner noBanner_;
};

class SubscriptionSignupSlimDialog : public SubscriptionSignupDialog {
    Q_OBJECT
    QML_ELEMENT

public:
    static QCoro::Task<bool> Display(std::int32_t planEtid);
    void Show(std::int32_t planEtid);
};

// For a former subscriber: it stays open for another try when the payment fails.
class RenewSubscriptionDialog : public SubscriptionSignupDialog {
    Q_OBJECT
    QML_ELEMENT

public:
    static QCoro::Task<bool> Begin(std::int32_t planEtid);
    void Show(std::int32_t planEtid);

private:
    void OnPurchaseEnded(bool isBought) override;
};

class SubscriptionSignupMultiDialog : public SubscriptionSignupDialog {
    Q_OBJECT
    QML_ELEMENT
    SHOWN(QVariantList, plans);  // each with its price and trialDays
    SHOWN(int, selectedPlan);

public:
    using Plans = std::array<std::int32_t, 3>;  // weekly, monthly, annual

    static QCoro::Task<bool> Display(Plans planEtids);
    void Show(Plans planEtids);
    Q_INVOKABLE void OnPlanTapped(int index);

private:
    Plans planEtids_{};
};

}
