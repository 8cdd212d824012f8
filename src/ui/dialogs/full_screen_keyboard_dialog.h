#pragma once

#include <QtQml/qqmlregistration.h>

#include "ui/dialogs/base_dialog.h"

namespace Zedoza::Game {

enum class KeyboardType { Default = 0, NumberPad = 4 };

struct KeyboardEntryResult {
    bool DidSubmit = false;
    std::string TextEntry;  // also when the player cancelled
};

// Lets the player type a text. The close button, a tap beside the text and the back key cancel. The device's
// keyboard may go, as it does for a call or another application: the text stays open.
class FullScreenKeyboardDialog : public AnsweringDialog<KeyboardEntryResult> {
    Q_OBJECT
    QML_ELEMENT
    SHOWN(QString, initialText);
    SHOWN(bool, isNumberPad);
    SHOWN(int, maxLength);

public:
    // A length of 0 is no limit.
    static QCoro::Task<KeyboardEntryResult> Display(std::string initialText,
                                                    KeyboardType type = KeyboardType::Default,
                                                    int maxLength = 0);

    void Show(const std::string& initialText, KeyboardType type, int maxLength);
    // Where the text before the cursor has to end to keep the limit. Qt's own would leave half an emoji.
    Q_INVOKABLE int FittingEnd(const QString& text, int cursor) const;
    Q_INVOKABLE void OnTextChanged(const QString& text);
    Q_INVOKABLE void OnSubmitClicked() { Close(); }
    Q_INVOKABLE void OnUnderlayClicked() { CloseWith({false, Answer().TextEntry}); }
    Q_INVOKABLE void OnCloseButtonClicked() { OnUnderlayClicked(); }
    void OnEscapePressed() override { OnUnderlayClicked(); }
};

}
