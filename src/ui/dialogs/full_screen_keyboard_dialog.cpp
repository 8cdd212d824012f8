#include "ui/dialogs/full_screen_keyboard_dialog.h"

#include "common/texts/string_utils.h"
#include "presentation/qml/qml_type.h"
#include "ui/texts/format.h"

namespace Zedoza::Game {

static const QmlType<LengthLimit> limitRegistered;
static const QmlType<FullScreenKeyboardDialog> registered;

// What has just been typed gives way; it ends at the cursor.
QValidator::State LengthLimit::validate(QString& text, int& cursor) const {
    const int room = length_ - static_cast<int>(text.size()) + cursor;
    if (length_ && cursor > room) {
        const QString kept = ToQt(StringUtils::TruncateString(text.first(cursor).toStdString(), room, ""));
        text.replace(0, cursor, kept);
        cursor = static_cast<int>(kept.size());
    }
    return Acceptable;
}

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

// A word that is still being composed has met no limit yet.
void FullScreenKeyboardDialog::OnTextChanged(const QString& text) {
    const std::string entry = text.toStdString();
    SetAnswer({true, maxLength_ ? StringUtils::TruncateString(entry, maxLength_, "") : entry});
}

}

#include "moc_full_screen_keyboard_dialog.cpp"
