/*
 * Shows the notice as a system dialog and, on its button, drops the local identity and restarts.
 * The flush has to come first: the restarted game would otherwise still hold the identity of the
 * deleted account.
 */
#include "settings/account_deleted_dialog.h"

#include "presentation/qml/qml_type.h"
#include "runtime/application.h"
#include "runtime/service_locator.h"
#include "services/identity/user_account_manager.h"

namespace Zedoza::Game {

static const QmlType<AccountDeletedDialog> registered;

void AccountDeletedDialog::Display() {
    TaskExtensions::WrapErrors(ShowDialog<AccountDeletedDialog>(
        {.AssetName = "UI/Dialogs/AccountDeletedDialog", .IsSystemDialog = true}));
}

void AccountDeletedDialog::OnStartOverClicked() {
    ServiceLocator::UserAccountManager->DangerFlushLocalIdentity();
    Application::Restart();
}

}

#include "moc_account_deleted_dialog.cpp"
