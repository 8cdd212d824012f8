#include "ui/dialogs/full_screen_keyboard_dialog.h"

#include "presentation/qml/qml_type.h"
#include "ui/texts/format.h"

namespace Zedoza::Game {

static const QmlType<FullScreenKeyboardDialog> registered;

QCoro::Task<KeyboardEntryResult> FullScreenKeyboardDialog::Display(std::string initialText, KeyboardType type,
                                                                   int maxLength) {
    return ShowDialog<FullScreenKeyboardDialog>(
        {.AssetName = "UI/Dialogs/FullScreenKeyboardDialog", .IsSystemDialog = true}, initialText, type,
        maxLength);
}

void FullScreenKeyboardDialog::Show(const std::string& initialText, KeyboardType type, int maxLength) {
    initialText_ = ToQt(initialText);
    isNumberPad_ = type == KeyboardType::NumberPad;
    maxLength_ = maxLength;
    OnTextChanged(initialText_);
}

}

#include "moc_full_screen_keyboard_dialog.cpp"
