#include "ui/dialogs/alert_dialog.h"

#include "common/text.h"
#include "presentation/qml/qml_type.h"
#include "runtime/texts/loc.h"
#include "schema/content/localization.pb.h"

namespace Zedoza::Game {

static const QmlType<AlertDialog> registered;

QCoro::Task<bool> AlertDialog::Display(std::string header, std::string body, std::string buttonText,
                                       bool isSystemDialog) {
    return ShowDialog<AlertDialog>({.AssetName = "UI/Dialogs/AlertDialog", .IsSystemDialog = isSystemDialog},
                                   [=](AlertDialog& dialog) { dialog.Show(header, body, buttonText); });
}

QCoro::Task<bool> AlertDialog::ComingSoon(std::string_view featureName) {
    return Display("Coming Soon", Text("[", featureName, "] hasn't been implemented yet"), "Okay");
}

void AlertDialog::Show(const std::string& header, const std::string& body, const std::string& buttonText) {
    header_ = QString::fromStdString(header);
    body_ = QString::fromStdString(body);
    buttonText_ = QString::fromStdString(buttonText.empty() ? Loc::alize(schema::Embedded, "buttontext_ok")
                                                            : buttonText);
    emit changed();
}

}

#include "moc_alert_dialog.cpp"
