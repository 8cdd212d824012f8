#pragma once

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

    // Runs before each drawing, with the seconds since the one before.
    std::function<void(double frameTime)> OnFrame;
    std::function<void()> OnBackKey;  // a keyboard's escape key is one

    void ShowScene(QQuickItem* scene);
    // How large a design unit is in the window.
    double SceneScale() const { return std::min(height() / DesignHeight, width() / DesignWidth); }

signals:
    void sceneScaleChanged();

protected:
    bool event(QEvent* event) override;
    void keyPressEvent(QKeyEvent* event) override;
    void exposeEvent(QExposeEvent* event) override;

private:
    void FitScene();

    QQuickItem* scene_ = nullptr;
    QTimer pace_;
    double lastFrameAt_;  // seconds since start
};

}
