/*
 * Asks about a price and answers with the cost, whether it is affordable and whether the player
 * agreed. Show stores the first two before a button is pressed, and the confirm button adds the
 * third. The layout's canAfford reads the same stored answer.
 */
#include "ui/dialogs/confirm_spend_dialog.h"

#include "presentation/qml/qml_type.h"
#include "ui/texts/format.h"

namespace Zedoza::Game {

static const QmlType<ConfirmSpendDialog> registered;

QCoro::Task<ConfirmSpendResult> ConfirmSpendDialog::Display(std::string header, std::string body,
                                                            std::int32_t cost, bool canAfford,
                                                            std::string cancelText) {
    return ShowDialog<ConfirmSpendDialog>("UI/Dialogs/ConfirmSpendDialog", header, body, cost, canAfford,
                                          cancelText);
}

void ConfirmSpendDialog::Show(const std::string& header, const std::string& body, std::int32_t cost,
                              bool canAfford, const std::string& cancelText) {
    header_ = ToQt(header);
    body_ = ToQt(body);
    costText_ = Format::Number(cost);
    cancelText_ = ToQt(cancelText);
    // Set up front, so that cancelling still returns the cost and CanAfford, with UserConfirmed
    // false.
    SetAnswer({.Cost = cost, .CanAfford = canAfford});
}

void ConfirmSpendDialog::OnConfirmClicked() {
    // Starts from a copy because CloseWith replaces the whole answer: {50, true, false} becomes
    // {50, true, true}.
    ConfirmSpendResult result = Answer();
    result.UserConfirmed = true;
    CloseWith(result);
}

}

#include "moc_confirm_spend_dialog.cpp"
