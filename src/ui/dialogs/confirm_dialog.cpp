/*
 * Asks a yes-or-no question, where only the confirm button answers true. Display hands the texts
 * to ShowDialog, which calls Show once the dialog is made; the click handlers then close it with
 * the answer. Escape closes it without setting one, which counts as a no.
 */
#include "ui/dialogs/confirm_dialog.h"

#include "presentation/qml/qml_type.h"
#include "schema/content/localization.pb.h"
#include "ui/texts/format.h"

namespace Zedoza::Game {

static const QmlType<ConfirmDialog> registered;

QCoro::Task<bool> ConfirmDialog::Display(ConfirmDisposition disposition, std::string header, std::string body,
                                         std::string confirmText, std::string cancelText,
                                         bool isSystemDialog) {
    return ShowDialog<ConfirmDialog>(
        {.AssetName = "UI/Dialogs/ConfirmDialog", .IsSystemDialog = isSystemDialog}, disposition, header,
        body, confirmText, cancelText);
}

QCoro::Task<bool> ConfirmDialog::DisplayWarning(std::string body) {
    // Both button texts are given, so Show looks up no localized ones here.
    return Display(ConfirmDisposition::Warning, "Are You Sure?", std::move(body), "Okay", "Cancel");
}

void ConfirmDialog::Show(ConfirmDisposition disposition, const std::string& header, const std::string& body,
                         const std::string& confirmText, const std::string& cancelText) {
    // Falls back for each button separately: "Buy" with an empty cancelText gives "Buy" beside the
    // localized buttontext_cancel.
    const auto textOr = [](const std::string& text, const char* key) {
        return ToQt(text.empty() ? Loc::alize(schema::Embedded, key) : text);
    };
    header_ = ToQt(header);
    body_ = ToQt(body);
    confirmText_ = textOr(confirmText, "buttontext_ok");
    cancelText_ = textOr(cancelText, "buttontext_cancel");
    // The layout gets no more than this of the disposition, so the other three values look alike
    // to it.
    isWarning_ = disposition == ConfirmDisposition::Warning;
}

}

#include "moc_confirm_dialog.cpp"
