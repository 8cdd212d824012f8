#pragma once

#include <QtQml/qqmlregistration.h>
#include <optional>

#include "ui/items/gameplay_pause.h"
#include "ui/items/modal_item.h"

namespace Zedoza::Game {

// Covers the board while it is open, and holds the battle still. Dialogs open above it.
class BattlePanel : public ModalItem {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(bool isOpen READ IsOpen NOTIFY isOpenChanged)

public:
    BattlePanel() { setEnabled(false); }

    bool IsOpen() const { return pause_.has_value(); }
    Q_INVOKABLE void Show();
    Q_INVOKABLE void Hide();
    Q_INVOKABLE void OnEscapePressed() { Hide(); }

signals:
    void isOpenChanged();

protected:
    virtual void OnShowing() {}

private:
    std::optional<GameplayPause> pause_;
};

}
