/*
 * Opens the notification prompt and closes it with the result of the permission request.
 */
#include "prompts/opt_in/push_notification_prompt_dialog.h"

#include "presentation/qml/qml_type.h"
#include "runtime/service_locator.h"
#include "services/social/push_notification_manager.h"
#include "services/social/social_manager.h"

namespace Zedoza::Game {

static const QmlType<PushNotificationPromptDialog> registered;

QCoro::Task<bool> PushNotificationPromptDialog::Display() {
    return ShowDialog<PushNotificationPromptDialog>("UI/Dialogs/PushNotificationPromptDialog");
}

ScreenTask PushNotificationPromptDialog::BeginPrompt() {
    // A tap that gets no action is dropped; the one that does holds it until the permission
    // request has answered.
    const Action action = BeginAction();
    if (action) CloseWith(co_await ServiceLocator::Social->PushNotifs()->PromptForPermissions());
}

}

#include "moc_push_notification_prompt_dialog.cpp"
