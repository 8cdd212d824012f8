#include "ui/widgets/hud_button_layout.h"

#include <QPointer>

#include "presentation/qml/qml_type.h"
#include "runtime/tasks.h"

namespace Zedoza::Game {

using namespace std::chrono_literals;

static const QmlType<BaseHUDButton> buttonRegistered;
static const QmlType<HUDButtonLayout> layoutRegistered;

void HUDButtonLayout::Render() {
    bool isTaken = false;
    for (QQuickItem* item : childItems()) {
        auto* button = qobject_cast<BaseHUDButton*>(item);
        if (!button) continue;
        const bool isShown = !isTaken && button->CanShow();
        if (isShown) button->Render();
        else button->Hide();
        isTaken |= isShown;
    }
}

void HUDButtonLayout::componentComplete() {
    QQuickItem::componentComplete();
    TaskExtensions::WrapErrors(KeepRendering());
}

QCoro::Task<> HUDButtonLayout::KeepRendering() {
    const QPointer self(this);
    while (self) {
        Render();
        co_await Delay(500ms);
    }
}

}

#include "moc_hud_button_layout.cpp"
