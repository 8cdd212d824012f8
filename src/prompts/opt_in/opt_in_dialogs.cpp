/*
 * Opens the two opt-in dialogs; the Facebook one also runs the connection and answers with its
 * outcome.
 */
#include "prompts/opt_in/opt_in_dialogs.h"

#include "presentation/qml/qml_type.h"
#include "social/profile/connect_facebook.h"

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
    // Held until the connection has answered. A click that gets no action changes nothing, and the
    // dialog stays open meanwhile.
    const Action action = BeginAction();
    if (action) CloseWith((co_await ConnectFacebook()).successful);
}

}

#include "moc_opt_in_dialogs.cpp"
