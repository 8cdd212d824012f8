#pragma once

#include <QtQml/qqmlregistration.h>

#include "shop/store/checkout.h"
#include "ui/dialogs/base_dialog.h"

// Each of these puts one product of the store before the player, and answers whether it was bought.
namespace Zedoza::Game {

class OfferDialog : public AnsweringDialog<bool> {
    Q_OBJECT
    QML_ELEMENT
    SHOWN(QString, header);
    SHOWN(QString, banner);  // what makes it a bargain
    SHOWN(QString, details);
    SHOWN(QString, heroIcon);  // an asset
    SHOWN(QVariantList, items);
    SHOWN(Price, price);

public:
    Q_INVOKABLE void OnPurchaseClicked() { BeginPurchase(); }
    void OnEscapePressed() override;

protected:
    void Offer(std::int32_t productEtid, std::string location, Checkout::CancelAlert cancelAlert = {});
    void Describe(QString header, QString banner, QString details, QString heroIcon);
    virtual QCoro::Task<bool> Purchase();
    virtual GrantList GetGoods() const { return Checkout::GrantsOf(productEtid_); }

private:
    ScreenTask BeginPurchase();

    std::int32_t productEtid_ = 0;
    std::string location_;
    Checkout::CancelAlert cancelAlert_{};
};

class GenericPackageDialog : public OfferDialog {
    Q_OBJECT
    QML_ELEMENT

public:
    static QCoro::Task<bool> Display(std::int32_t packageEtid);
    void Show(std::int32_t packageEtid);
};

class StarterBundlePromptDialog : public OfferDialog {
    Q_OBJECT
    QML_ELEMENT

public:
    static QCoro::Task<bool> Display();
    void Show();
};

// A limited-time offer that has been started. Whoever has it open may still buy it when its time is up.
class LTOPromptDialog : public OfferDialog {
    Q_OBJECT
    QML_ELEMENT
    SHOWN(qint64, expiresOn);  // Unix seconds

public:
    static QCoro::Task<bool> Display(std::int32_t offerEtid);
    void Show(std::int32_t offerEtid);
};

class PiggyBankPurchaseDialog : public OfferDialog {
    Q_OBJECT
    QML_ELEMENT
    SHOWN(int, amount);
    SHOWN(int, purchaseAmount);
    SHOWN(int, fillAmount);
    SHOWN(bool, canPurchase);

public:
    static bool ShouldShow();  // it can be bought, and the player hasn't been told so for a while
    static QCoro::Task<bool> Display();
    void Show();

private:
    QCoro::Task<bool> Purchase() override;
    GrantList GetGoods() const override;
};

}
