#pragma once

#include <QtQml/qqmlregistration.h>

#include "ui/dialogs/base_dialog.h"

namespace Zedoza::Game {

struct ConfirmSpendResult {
    std::int32_t Cost = 0;
    bool CanAfford = false;
    bool UserConfirmed = false;
};

// Asks the player to confirm a price. One that the player can't afford may be confirmed as well: what that
// means is up to the caller.
class ConfirmSpendDialog : public AnsweringDialog<ConfirmSpendResult> {
    Q_OBJECT
    QML_ELEMENT
    SHOWN(QString, header);
    SHOWN(QString, body);
    SHOWN(QString, costText);
    SHOWN(QString, cancelText);
    Q_PROPERTY(bool canAfford READ CanAfford NOTIFY changed)

public:
    static QCoro::Task<ConfirmSpendResult> Display(std::string header, std::string body, std::int32_t cost,
                                                   bool canAfford, std::string cancelText);

    void Show(const std::string& header, const std::string& body, std::int32_t cost, bool canAfford,
              const std::string& cancelText);
    [[nodiscard]] bool CanAfford() const { return Answer().CanAfford; }
    Q_INVOKABLE void OnConfirmClicked();
    Q_INVOKABLE void OnCancelClicked() { Close(); }
};

}
