/*
 * Drives the developer panel: it lists the buttons, shows the session's diagnostics and passes
 * taps on to the handlers. QML gets rows with a label and two flags, and OnTap uses the label to
 * find the button and its callback again. Callbacks receive the panel itself, from which they read
 * arguments through GetArg and which they may close.
 */
#include "devtools/panel/developer_settings_dialog.h"

#include <algorithm>

#include "devtools/panel/diagnostics.h"
#include "devtools/panel/panel_buttons.h"
#include "presentation/qml/qml_type.h"
#include "runtime/configuration/environment.h"
#include "runtime/logging/logger.h"
#include "services/social/push_notification_manager.h"
#include "ui/dialogs/alert_dialog.h"
#include "ui/texts/format.h"

namespace Zedoza::Game {

static const QmlType<DeveloperSettingsDialog> registered;
static const Logger log("Zedoza.Game.DeveloperSettingsDialog");

static std::vector<DeveloperButtonRow> RowsOf(std::span<const DeveloperSettingsButton> buttons) {
    std::vector<DeveloperButtonRow> rows;
    // A button has one kind, so a row is dangerous, reads arguments, or is neither, but not both.
    for (const DeveloperSettingsButton& button : buttons)
        rows.push_back({.label = ToQt(button.label),
                        .isDangerous = button.kind == DeveloperSettingsButton::Dangerous,
                        .readsArgs = button.kind == DeveloperSettingsButton::ReadsArgs});
    return rows;
}

void DeveloperSettingsDialog::Display() {
    TaskExtensions::WrapErrors(ShowDialog<DeveloperSettingsDialog>("UI/Dialogs/DeveloperSettingsDialog"));
}

void DeveloperSettingsDialog::Show() {
    commonTools_.Populate(RowsOf(CommonTools()));
    allTools_.Populate(RowsOf(AllTools()));
    // The button lists are ready at once, while the text appears later, when the push token has
    // arrived.
    RenderDebugText(Environment::Current->AdvertisingId());
}

// The ID is taken by value because the coroutine still needs it after the wait.
ScreenTask DeveloperSettingsDialog::RenderDebugText(std::string advertisingId) {
    const std::string token = co_await Services::Social::PushNotificationManager::GetFirebaseTokenAsync();
    debugText_ = ToQt(DescribeSession(advertisingId, token)).trimmed();
    emit changed();
}

void DeveloperSettingsDialog::OnTap(const QString& label) {
    const std::string tapped = label.toStdString();
    log.Info("Tapped on button ", tapped);
    // The first match wins and the common tools are searched first, so two buttons with one label
    // must do the same thing. An unknown label is logged and otherwise ignored.
    for (const auto buttons : {CommonTools(), AllTools()})
        if (const auto button = std::ranges::find(buttons, tapped, &DeveloperSettingsButton::label);
            button != buttons.end())
            return button->callback(*this);
}

std::optional<std::string> DeveloperSettingsDialog::GetArg(int index) const {
    // Empty pieces are kept: an empty field still has a piece 0, which is "", and "a,,b" has
    // three. The index must not be negative; one past the end gives an empty optional.
    const QStringList pieces = args_.split(',');
    if (index >= pieces.size()) return {};
    return pieces[index].toStdString();
}

void DeveloperSettingsDialog::ShowSamplePopup() {
    log.Info("Opening sample popup");
    TaskExtensions::WrapErrors(
        ShowDialog<AlertDialog>("Elements/Dialogs/GenericDialog_2", "Sample Dialog", "Sample Body", "Okay"));
    Close();
}

}

#include "moc_developer_settings_dialog.cpp"
