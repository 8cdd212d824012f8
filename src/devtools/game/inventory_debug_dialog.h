/*
 * Declares the dialog that shows and edits the player's resources, along with the item that QML
 * sees for each row. The buttons pass the row's etid back, so the dialog needs no selection of its
 * own.
 */
#pragma once

#include <QtQml/qqmlregistration.h>

#include "ui/dialogs/base_dialog.h"
#include "ui/lists/list_model.h"

namespace Zedoza::Game {

struct InventoryDebugItem {
    Q_GADGET

public:
    FIELD(int, resourceEtid);
    FIELD(QString, resourceLabel);
    FIELD(QString, regenerateLabel);  // empty unless it regenerates
};

// Lists every resource of the player, and sets its amount.
class InventoryDebugDialog : public AnsweringDialog<bool> {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(QAbstractItemModel* resources MEMBER resources_ CONSTANT)

public:
    static QCoro::Task<bool> Display();

    void Show();
    Q_INVOKABLE void OnStepClicked(int etid, int step);
    // Sets the amount outright, without reading the present one.
    Q_INVOKABLE void OnClearClicked(int etid) { SetResourceValue(etid, 0); }
    // Returns while the number pad is still open; the coroutine sets the amount later.
    Q_INVOKABLE void OnSetClicked(int etid) { BeginEnterOverride(etid); }

private:
    void Render();
    static void SetResourceValue(int etid, int amount);
    ScreenTask BeginEnterOverride(int etid);

    ListModel<InventoryDebugItem> resources_;
};

}
