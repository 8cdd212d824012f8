#include "ui/dialogs/confirm_spend_dialog.h"

#include "common/numbers/number_text.h"
#include "presentation/qml/qml_type.h"

namespace Zedoza::Game {

static const QmlType<ConfirmSpendDialog> registered;

QCoro::Task<ConfirmSpendResult> ConfirmSpendDialog::Display(std::string header, std::string body,
                                                            std::int32_t cost, bool canAfford,
                                                            std::string cancelText) {
    return ShowDialog<ConfirmSpendDialog>(
        {.AssetName = "UI/Dialogs/ConfirmSpendDialog"},
        [=](ConfirmSpendDialog& dialog) { dialog.Show(header, body, cost, canAfford, cancelText); });
}

void ConfirmSpendDialog::Show(const std::string& header, const std::string& body, std::int32_t cost,
                              bool canAfford, const std::string& cancelText) {
    header_ = QString::fromStdString(header);
    body_ = QString::fromStdString(body);
    costText_ = QString::fromStdString(GroupedText(cost));
    cancelText_ = QString::fromStdString(cancelText);
    SetAnswer({.Cost = cost, .CanAfford = canAfford});
    emit changed();
}

void ConfirmSpendDialog::OnConfirmClicked() {
    ConfirmSpendResult result = Answer();
    result.UserConfirmed = true;
    CloseWith(result);
}

}

#include "moc_confirm_spend_dialog.cpp"
