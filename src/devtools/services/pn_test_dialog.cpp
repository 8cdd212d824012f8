/*
 * Asks for the push permission or sends test notifications through the push manager, and reports
 * the outcome in a single label. Both coroutines end in WriteStatus, which replaces the whole text
 * and emits changed.
 */
#include "devtools/services/pn_test_dialog.h"

#include "common/texts/text.h"
#include "presentation/qml/qml_type.h"
#include "runtime/service_locator.h"
#include "services/social/profiles/player_profile.h"
#include "services/social/push_notification_manager.h"
#include "services/social/social_manager.h"
#include "ui/texts/format.h"

namespace Zedoza::Game {

static const QmlType<PNTestDialog> registered;

static Services::Social::PushNotificationManager& PushNotifs() {
    return *ServiceLocator::Social->PushNotifs();
}

QCoro::Task<> PNTestDialog::Display() { return ShowDialog<PNTestDialog>("UI/Dialogs/PNTestDialog"); }

ScreenTask PNTestDialog::BeginRegister() {
    const bool isRegistered = co_await PushNotifs().PromptForPermissions();
    WriteStatus(Text("\n\n Starting Registration...\nSuccessful? ", isRegistered));
}

ScreenTask PNTestDialog::BeginTestSend() {
    std::string outcome = "\n\n";
    // Each send is awaited before the next one starts, and the label changes only after the third,
    // so the outcome is collected in one string.
    for (const int seconds : {60, 90, 180}) {
        const bool isAccepted = co_await PushNotifs().SendTestNotification(
            "Test Title", Text("Test Body - ", seconds, "s"), seconds);
        outcome += Text("Send Test ", seconds, "s - ", isAccepted, "\n");
    }
    WriteStatus(outcome);
}

void PNTestDialog::WriteStatus(const std::string& outcome) {
    // Counted anew at each write, so a token that registering has added shows in the same message.
    const std::size_t tokens = PushNotifs().Tokens().size();
    debugLabel_ = ToQt((tokens > 0 ? Text(tokens, " Device Token(s) Registered") : "No Tokens") + outcome);
    emit changed();
}

}

#include "moc_pn_test_dialog.cpp"
