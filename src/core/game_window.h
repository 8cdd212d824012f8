#pragma once

#include <QMarginsF>
#include <QQuickWindow>
#include <QTimer>
#include <algorithm>
#include <functional>

namespace Zedoza::Game {

// The game's window. It shows one scene in design units, 2688 of them in height, whatever its real size.
class GameWindow : public QQuickWindow {
    Q_OBJECT
    Q_PROPERTY(double sceneScale READ SceneScale NOTIFY sceneScaleChanged)

public:
    static constexpr double DesignHeight = 2688;
    static constexpr double DesignWidth = 1242;

    GameWindow();

    // Runs sixty times a second, with the seconds since the time before. A drawing follows only while the
    // window shows and something in it changes.
    std::function<void(double frameTime)> OnFrame;
    // While it says so, frames follow each other at once and few of them are drawn.
    std::function<bool()> IsInHurry = [] { return false; };
    // While nothing moves and nobody touches anything, a frame may last this long.
    double RestingFrame = 0.1;        // seconds
    std::function<void()> OnBackKey;  // a keyboard's escape key is one

    void ShowScene(QQuickItem* scene);
    // How large a design unit is in the window.
    double SceneScale() const { return std::min(height() / DesignHeight, width() / DesignWidth); }
    double SecondsSinceTouch() const;  // or key
    bool IsAtRest() const;

signals:
    void sceneScaleChanged();

protected:
    bool event(QEvent* event) override;
    void keyPressEvent(QKeyEvent* event) override;
    QObject* focusObject() const override;

private:
    bool IsForNobody(QPointerEvent& event);
    void LoseFingers(const QTouchEvent& cancellation);
    bool TellOfTapFirst(const QTouchEvent& touch);
    bool IsFocusCovered() const;
    void WakeUp();
    void FitScene();
    void FitCutouts();
    void MakeFrame();
    void Draw();

    QQuickItem* scene_ = nullptr;
    QMarginsF insets_;            // what cutouts take, in design units
    QPointF lastTouch_;           // where it began, likewise
    QList<QEventPoint> fingers_;  // as the last touch told
    QTimer pace_;
    double lastFrameAt_;  // seconds since start, as are the next
    double lastTapAt_ = 0;
    double seriesEndsAt_ = 0;  // of taps that began before something was uncovered under them
    double lastTouchAt_;
    double lastDrawingAt_ = 0;
    double hurryEndsAt_ = 0;
    bool isDrawingWanted_ = false;
};

}
