/*
 * Draws a QML layout over the game's scene and learns the player's choice by polling the property
 * `answer`. If the scene, the layout's file or the item can't be had, item_ stays null and the
 * other methods do nothing or answer empty. The item is a child of its canvas and dies with it,
 * which makes item_ null and ends a waiting NextAnswer.
 */
#include "platform/display/desktop_sheet.h"

#include <QGuiApplication>
#include <QKeyEvent>
#include <QQmlComponent>
#include <QQmlEngine>
#include <QQuickWindow>

#include "runtime/logging/logger.h"
#include "runtime/resources.h"
#include "runtime/tasks/tasks.h"

namespace Zedoza::Game {

static const Logger log("Zedoza.Game.DesktopSheet");

QQuickItem* DesktopSheet::Scene() {
    // Takes the first child that belongs to a QML engine, since the constructor needs that engine.
    for (QWindow* window : QGuiApplication::topLevelWindows())
        if (const auto* game = qobject_cast<QQuickWindow*>(window))
            for (QQuickItem* scene : game->contentItem()->childItems())
                if (qmlEngine(scene)) return scene;
    return nullptr;
}

DesktopSheet::DesktopSheet(std::string_view layout, const QVariantMap& properties, Layer layer) {
    QQuickItem* scene = Scene();
    const auto file = FindResource(Text("UI/Desktop/", layout), ".qml");
    if (!scene || !file) return;
    QQuickItem* canvas = layer == Layer::AdBar ? scene->findChild<QQuickItem*>("adBarCanvas") : scene;

    QQmlComponent component(qmlEngine(scene), ResourceUrl(*file));
    QVariantMap initial = properties;
    // Given at creation, so that the layout's bindings to `parent` hold from the start.
    initial["parent"] = QVariant::fromValue(canvas);
    item_ = qobject_cast<QQuickItem*>(component.createWithInitialProperties(initial));
    if (!item_) {
        log.Error(component.errorString().toStdString());
        return;
    }
    item_->setParent(canvas);
    if (layer == Layer::Modal) scene->window()->installEventFilter(this);
}

DesktopSheet::~DesktopSheet() {
    if (!item_) return;
    // deleteLater waits for the event loop, so hide the item at once.
    item_->setVisible(false);
    item_->deleteLater();
}

std::string DesktopSheet::TakeAnswer() {
    if (!item_) return {};
    const QString answer = item_->property("answer").toString();
    // Cleared, so that an answer is taken only once.
    item_->setProperty("answer", QString());
    return answer.toStdString();
}

QCoro::Task<std::string> DesktopSheet::NextAnswer() {
    while (item_) {
        co_await NextFrame();
        if (std::string answer = TakeAnswer(); !answer.empty()) co_return answer;
    }
    co_return "";
}

bool DesktopSheet::eventFilter(QObject*, QEvent* event) {
    // While the item lives, key presses of whatever key stop here and don't reach the window.
    if (event->type() != QEvent::KeyPress || !item_) return false;
    const int key = static_cast<QKeyEvent*>(event)->key();
    if (key == Qt::Key_Back || key == Qt::Key_Escape) item_->setProperty("answer", "back");
    return true;
}

}
