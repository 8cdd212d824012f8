#pragma once

#include <QtQml/qqmlregistration.h>
#include <optional>

#include "ui/dialogs/base_dialog.h"
#include "ui/lists/list_model.h"
#include "ui/screen_guards.h"

namespace Zedoza::Game {

struct DeveloperButtonRow {
    Q_GADGET

public:
    FIELD(QString, label);
    FIELD(bool, isDangerous);
    FIELD(bool, readsArgs);
};

// The developers' panel: the session's diagnostics, and the buttons of panel_buttons.cpp.
class DeveloperSettingsDialog : public BaseDialog {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(QAbstractItemModel* commonTools MEMBER commonTools_ CONSTANT)
    Q_PROPERTY(QAbstractItemModel* allTools MEMBER allTools_ CONSTANT)
    SHOWN(QString, args);
    SHOWN(QString, debugText);

public:
    static void Display();

    void Show();
    Q_INVOKABLE void OnTap(const QString& label);

    // For the buttons.
    std::optional<std::string> GetArg(int index) const;   // they stand between commas, untrimmed
    void PauseNewBattle() { newBattlePause_.emplace(); }  // one that began under the open panel
    void ShowSamplePopup();

private:
    void OnClosing() override { newBattlePause_.reset(); }
    ScreenTask RenderDebugText(std::string advertisingId);

    ListModel<DeveloperButtonRow> commonTools_, allTools_;
    std::optional<GameplayPause> newBattlePause_;
    SuppressedBanner suppressedBanner_;
};

}
