/*
 * Backs the developers' buttons outside the panel: opens the panel itself, and offers two ways to
 * start over, of which only forgetting the player asks first.
 */
#include "devtools/panel/developer_tools.h"

#include "devtools/panel/developer_settings_dialog.h"
#include "devtools/panel/session_actions.h"
#include "presentation/qml/qml_type.h"
#include "runtime/service_locator.h"

namespace Zedoza::Game {

static const QmlType<DeveloperTools> registered;

void DeveloperTools::OpenPanel(QQuickItem* button) {
    // Walks the whole parent chain instead of stopping at the first match, so nested dialogs are
    // closed too before the panel opens.
    for (QQuickItem* item = button; item; item = item->parentItem())
        if (auto* dialog = qobject_cast<BaseDialog*>(item)) dialog->Close();
    DeveloperSettingsDialog::Display();
}

bool DeveloperTools::CanReset() const { return static_cast<bool>(ServiceLocator::UserAccountManager); }

void DeveloperTools::OnDeleteUserBlobClicked() { TaskExtensions::WrapErrors(ResetPlayer()); }

ScreenTask DeveloperTools::ForgetIfConfirmed() {
    if (co_await ConfirmDeletion(true)) ForgetPlayer();
}

}

#include "moc_developer_tools.cpp"
