#pragma once

#include "ui/items/screen_item.h"

namespace Zedoza::Game {

// Something full-screen through which no touch reaches what lies beneath.
class ModalItem : public ScreenItem {
    Q_OBJECT

public:
    ModalItem() {
        setAcceptedMouseButtons(Qt::AllButtons);
        setAcceptTouchEvents(true);
    }

protected:
    void mousePressEvent(QMouseEvent*) override {}
    void mouseDoubleClickEvent(QMouseEvent*) override {}
    void touchEvent(QTouchEvent*) override {}
    void wheelEvent(QWheelEvent*) override {}
};

}
