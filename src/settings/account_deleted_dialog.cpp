#include "settings/account_deleted_dialog.h"

#include "presentation/qml/qml_type.h"

namespace Zedoza::Game {

static const QmlType<AccountDeletedDialog> registered;

void AccountDeletedDialog::Display() {
    TaskExtensions::WrapErrors(ShowDialog<AccountDeletedDialog>(
        {.AssetName = "UI/Dialogs/AccountDeletedDialog", .IsSystemDialog = true}));
}

void AccountDeletedDialog::OnStartOverClicked() { StartOver(); }

}

#include "moc_account_deleted_dialog.cpp"
