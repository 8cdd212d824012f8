#pragma once

#include <QtQml/qqmlregistration.h>

#include "ui/dialogs/base_dialog.h"
#include "ui/widgets/hud_button_layout.h"

namespace Zedoza::Game {

// Offers scrolls for beginning again at the first wave.
class PrestigeDialog : public BaseDialog {
    Q_OBJECT
    QML_ELEMENT
    SHOWN(QString, bodyText2);
    SHOWN(QString, buttonText);
    SHOWN(int, scrolls);  // on offer

public:
    static QCoro::Task<> Display();

    void Show();
    Q_INVOKABLE void OnSelect();
    Q_INVOKABLE void Dismiss();  // unlike the back key, it counts as an answer

private:
    ScreenTask Confirm(std::int32_t scrolls);
};

// Covers the screen while the prestige is done and the battle begins anew.
class PrestigeActivatedDialog : public BaseDialog {
    Q_OBJECT
    QML_ELEMENT
    SHOWN(int, scrolls);
    SHOWN(bool, isDone);

public:
    static QCoro::Task<> Display();

    void Show() { DoSequence(); }
    void OnEscapePressed() override {}  // half-way there is no battle to return to

private:
    ScreenTask DoSequence();
};

class PrestigeButton : public BaseHUDButton {
    Q_OBJECT
    QML_ELEMENT

public:
    Q_INVOKABLE void OnClicked() { TaskExtensions::WrapErrors(PrestigeDialog::Display()); }
};

}
