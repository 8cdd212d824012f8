/*
 * Asks for a typed word and then has the account deleted, with a restart as the sign of success.
 * QML enables the button through CanDeleteAccount, and DeleteAccount tests the same condition
 * again before the request leaves. While that request runs the dialog is busy, which keeps escape
 * and cancel from closing it.
 */
#include "settings/delete_account_dialog.h"

#include "presentation/qml/qml_type.h"
#include "runtime/application.h"
#include "runtime/service_locator.h"
#include "runtime/tasks/patience.h"
#include "schema/content/localization.pb.h"
#include "services/identity/user_account_manager.h"
#include "ui/dialogs/alert_dialog.h"
#include "ui/screen_guards.h"
#include "ui/texts/format.h"

namespace Zedoza::Game {

static const QmlType<DeleteAccountDialog> registered;

static std::string Embedded(std::string_view key) { return Loc::alize(schema::Embedded, key); }

static QCoro::Task<bool> RequestDeletion() {
    const auto reply = co_await ServiceLocator::UserAccountManager->DeleteUserAccount();
    // It is gone as well when an earlier request did it and only the answer got lost.
    co_return reply.successful ||
        reply.errorCode == Services::Identity::UserAccountErrorCodes::AccountDeleted;
}

void DeleteAccountDialog::Display() {
    TaskExtensions::WrapErrors(ShowDialog<DeleteAccountDialog>(
        {.AssetName = "UI/Dialogs/DeleteAccountDialog", .IsSystemDialog = true}));
}

void DeleteAccountDialog::Show() { deleteWord_ = ToQt(Embedded("deleteaccountdialog_deletebuttontext")); }

// Case is ignored, so "DELETE" passes, but the whole text must match: "delete " with a space
// fails. "loschen" serves keyboards without ö. The test for empty input matters if deleteWord_ is
// empty too, as before Show has run.
bool DeleteAccountDialog::CanDeleteAccount() const {
    const QStringList words = {deleteWord_, "delete", "supprimer", "löschen", "loschen"};
    return !inputText_.isEmpty() && words.contains(inputText_, Qt::CaseInsensitive);
}

// A request that has left can't be taken back.
void DeleteAccountDialog::OnEscapePressed() {
    if (!IsBusy()) Close();
}

ScreenTask DeleteAccountDialog::DeleteAccount() {
    const Action action = BeginAction();
    if (!action || !CanDeleteAccount()) co_return;
    bool isGone;
    {
        // The inner block ends the loading screen before the failure alert appears.
        const ShownLoadingScreen loading(Embedded("deleteaccountdialog_loading"));
        // When patience runs out, false is taken as the answer and the alert is shown, though the
        // deletion may still succeed. The handler then restarts on a late yes; it captures
        // nothing, so it doesn't depend on the dialog still being there.
        isGone = co_await AnswerWithin(ServicePatience, RequestDeletion(), false, [](bool isGoneNow) {
            if (isGoneNow) Application::Restart();
        });
    }
    if (isGone) {
        Application::Restart();
        Close();
    } else {
        co_await AlertDialog::Display(Embedded("deleteaccountdialog_failed_header"),
                                      Embedded("deleteaccountdialog_failed_body"), {}, true);
    }
}

}

#include "moc_delete_account_dialog.cpp"
