/*
 * Declares a dialog that yields the offer of the accepted code, or an empty optional if the player
 * leaves without one. Its error text belongs to the latest refused try and is cleared when the
 * next begins.
 */
#pragma once

#include <QtQml/qqmlregistration.h>
#include <optional>

#include "schema/content/grant.pb.h"
#include "shop/store/shop_manager.h"
#include "ui/dialogs/base_dialog.h"

namespace Zedoza::Game {

// Takes codes until one is good, and answers what that one gave.
class PromotionCodeEntryDialog : public AnsweringDialog<std::optional<PromotionOffer>> {
    Q_OBJECT
    QML_ELEMENT
    SHOWN(QString, error);

public:
    static QCoro::Task<std::optional<PromotionOffer>> Display();

    Q_INVOKABLE void OnSubmitClicked(const QString& code) { SubmitPromoCode(code.toStdString()); }
    void OnEscapePressed() override;

private:
    ScreenTask SubmitPromoCode(std::string code);
    void SetError(QString error);
};

}
