#include "core/game_window.h"

#include <QCoreApplication>
#include <QKeyEvent>
#include <QQuickItem>
#include <algorithm>

#include "platform/display/screen_cutouts.h"
#include "runtime/device/device_clock.h"
#include "runtime/tasks/tasks.h"
#include "ui/scenes/safe_area.h"

namespace Zedoza::Game {

// After a hitch the battle goes on from where it was instead of leaping ahead.
constexpr double LongestFrame = 0.1;  // seconds
// More frames would cost battery and show nothing more. A display of 60 Hz sets the pace itself.
constexpr double ShortestFrame = 1 / 60.0;  // seconds
constexpr double Tolerance = 0.004;         // seconds

GameWindow::GameWindow() : lastFrameAt_(DeviceClock::Current().SecondsSinceStart()) {
    setTitle("Gorvin Hollows");
    setColor("#141a20");
    resize(static_cast<int>(DesignWidth / 2), static_cast<int>(DesignHeight / 2));
    setMinimumSize({240, 400});
    connect(this, &QWindow::widthChanged, this, &GameWindow::FitScene);
    connect(this, &QWindow::heightChanged, this, &GameWindow::FitScene);
    pace_.setSingleShot(true);
    pace_.setTimerType(Qt::PreciseTimer);
    pace_.callOnTimeout(this,
                        [this] { QCoreApplication::postEvent(this, new QEvent(QEvent::UpdateRequest)); });
}

void GameWindow::ShowScene(QQuickItem* scene) {
    scene_ = scene;
    scene_->setParentItem(contentItem());
    scene_->setTransformOrigin(QQuickItem::TopLeft);
    FitScene();
}

void GameWindow::FitScene() {
    emit sceneScaleChanged();
    if (!scene_) return;
    // A wider window shows more to the sides, a narrower one shrinks the scene until its width fits.
    scene_->setScale(SceneScale());
    scene_->setSize(QSizeF(size()) / SceneScale());
    const QMarginsF insets = ScreenCutouts::Current().Insets() / SceneScale();
    if (!insets.isNull()) SafeArea::SetInsets(insets.top(), insets.bottom());
}

// A scene at rest asks for no drawing, but the game lives on frames.
void GameWindow::exposeEvent(QExposeEvent* event) {
    QQuickWindow::exposeEvent(event);
    requestUpdate();
}

bool GameWindow::event(QEvent* event) {
    if (event->type() != QEvent::UpdateRequest || !OnFrame) return QQuickWindow::event(event);
    const double now = DeviceClock::Current().SecondsSinceStart();
    if (const double rest = lastFrameAt_ + ShortestFrame - now; rest > Tolerance) {
        pace_.start(static_cast<int>(rest * 1000));
        return true;
    }
    OnFrame(std::min(now - std::exchange(lastFrameAt_, now), LongestFrame));
    const bool isHandled = QQuickWindow::event(event);
    FinishFrame();
    requestUpdate();
    return isHandled;
}

void GameWindow::keyPressEvent(QKeyEvent* event) {
    const bool isBack = event->key() == Qt::Key_Back || event->key() == Qt::Key_Escape;
    if (!isBack || !OnBackKey) QQuickWindow::keyPressEvent(event);
    else if (!event->isAutoRepeat()) OnBackKey();
}

}

#include "moc_game_window.cpp"
