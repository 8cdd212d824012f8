#include "prompts/opt_in/opt_in_dialogs.h"

#include "presentation/qml/qml_type.h"
#include "runtime/configuration/environment.h"
#include "runtime/service_locator.h"
#include "runtime/texts/loc.h"
#include "services/social/social_manager.h"
#include "services/social/social_network_manager.h"
#include "ui/dialogs/alert_dialog.h"

namespace Zedoza::Game {

static const QmlType<ATTSoftPromptDialog> trackingRegistered;
static const QmlType<FacebookConnectPromptDialog> connectRegistered;

QCoro::Task<bool> ATTSoftPromptDialog::Display() {
    return ShowDialog<ATTSoftPromptDialog>(
        {.AssetName = "UI/Dialogs/ATTSoftPromptDialog", .IsSystemDialog = true});
}

QCoro::Task<bool> FacebookConnectPromptDialog::Display() {
    return ShowDialog<FacebookConnectPromptDialog>("UI/Dialogs/FacebookConnectPromptDialog");
}

ScreenTask FacebookConnectPromptDialog::Connect() {
    const Action action = BeginAction();
    auto* networks = ServiceLocator::Social->SocialNetworks();
    if (!action || !networks) co_return;
    const auto result = co_await networks->Facebook().Connect(Environment::FacebookTokenPermissions(),
                                                              Environment::AutoConfirmSocialNetworkConflict);
    if (!result.successful && result.playerApproved)
        co_await AlertDialog::Display(Loc::alize("fb_connect_error_title"),
                                      Loc::alize("fb_connect_error_body"), {}, true);
    CloseWith(result.successful);
}

}

#include "moc_opt_in_dialogs.cpp"
