/*
 * Shows a message with one button and answers through the task that ShowDialog returns. Display
 * passes its texts on to the first Show, which runs when the dialog gets its turn and may start a
 * repeated check that closes it again. The second Show only swaps the body.
 */
#include "ui/dialogs/alert_dialog.h"

#include "common/texts/text.h"
#include "presentation/qml/qml_type.h"
#include "runtime/configuration/environment.h"
#include "schema/content/localization.pb.h"
#include "ui/texts/format.h"

namespace Zedoza::Game {

static const QmlType<AlertDialog> registered;

QCoro::Task<bool> AlertDialog::Display(std::string header, std::string body, std::string buttonText,
                                       bool isSystemDialog, std::function<bool()> isStillSo) {
    return ShowDialog<AlertDialog>({.AssetName = "UI/Dialogs/AlertDialog", .IsSystemDialog = isSystemDialog},
                                   header, body, buttonText, isStillSo);
}

QCoro::Task<bool> AlertDialog::ComingSoon(std::string_view featureName) {
    return Display("Coming Soon", Text("[", featureName, "] hasn't been implemented yet"), "Okay");
}

void AlertDialog::Show(const std::string& header, const std::string& body, const std::string& buttonText,
                       const std::function<bool()>& isStillSo) {
    header_ = ToQt(header);
    body_ = ToQt(body);
    buttonText_ = buttonText.empty() ? QLoc::alize(schema::Embedded, "buttontext_ok") : ToQt(buttonText);
    // KeepFresh also runs the check at once, so a message that is outdated when its turn comes
    // closes straight away. Closing this way answers false, as no button set the answer.
    if (isStillSo)
        KeepFresh(
            [this, isStillSo] {
                if (!isStillSo()) Close();
            },
            std::chrono::milliseconds(500));
}

void AlertDialog::Show(const std::string&, const std::string& body, const std::string& message,
                       PanicSolution solution) {
    // AppDown shows the developers' message even in production; any other solution shows it only
    // outside production.
    const bool isForPlayers = Environment::Current->IsProduction() && solution != PanicSolution::AppDown;
    body_ = ToQt(isForPlayers ? body : message);
    // Has to be said here, since ShowDialog emits changed() only after the Show that it calls
    // itself.
    emit changed();
}

}

#include "moc_alert_dialog.cpp"
