#pragma once

#include "ui/items/screen_item.h"

namespace Zedoza::Game {

// Something full-screen through which no touch and no key reaches what lies beneath.
class ModalItem : public ScreenItem {
    Q_OBJECT

public:
    ModalItem() {
        setAcceptedMouseButtons(Qt::AllButtons);
        setAcceptTouchEvents(true);
    }

    // One has only just come up, or uncovered what lies beneath, so a touch may still be meant for what lay
    // there before.
    static bool HasJustAppeared();
    static bool HasJustGone();
    static void OnMovedOn();  // the player touches what was uncovered, and so has seen it

protected:
    void itemChange(ItemChange change, const ItemChangeData& value) override;
    void mousePressEvent(QMouseEvent*) override {}
    void mouseDoubleClickEvent(QMouseEvent*) override {}
    void touchEvent(QTouchEvent*) override {}
    void wheelEvent(QWheelEvent*) override {}

private:
    bool covers_ = false;
};

// Whether a dialog, a panel or a loading screen lies over it.
bool IsCovered(const QQuickItem& item);
}
