/*
 * Lets the player edit a text and answers with it, cut to the limit without splitting a visible
 * character. Each change stores the text as already submitted, so submitting merely closes, while
 * cancelling clears DidSubmit and keeps the text.
 */
#include "ui/dialogs/full_screen_keyboard_dialog.h"

#include <QTextBoundaryFinder>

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
    // Needs maxLength_ set first. It stores an answer before anything is typed, so submitting at
    // once returns the initial text.
    OnTextChanged(initialText_);
}

int FullScreenKeyboardDialog::FittingEnd(const QString& text, int cursor) const {
    const int excess = static_cast<int>(text.size()) - maxLength_;
    if (!maxLength_ || excess <= 0) return cursor;
    QTextBoundaryFinder characters(QTextBoundaryFinder::Grapheme, text);
    // Lengths count UTF-16 units. With a limit of 5, "abcd" plus a two-unit emoji and the cursor
    // at 6, the excess is 1; position 5 lies inside the emoji, so the end moves back to 4.
    characters.setPosition(cursor - excess);
    if (!characters.isAtBoundary()) characters.toPreviousBoundary();
    return static_cast<int>(characters.position());
}

// Also cuts a word that is still being composed, which the field leaves whole.
void FullScreenKeyboardDialog::OnTextChanged(const QString& text) {
    SetAnswer({true, text.first(FittingEnd(text, static_cast<int>(text.size()))).toStdString()});
}

}

#include "moc_full_screen_keyboard_dialog.cpp"
