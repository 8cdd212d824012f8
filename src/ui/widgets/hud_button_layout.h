#pragma once

#include <QCoroTask>
#include <QQuickItem>

namespace Zedoza::Game {

// A feature's button on the heads-up display.
class BaseHUDButton : public QQuickItem {
    Q_OBJECT
    QML_ELEMENT

public:
    virtual bool CanShow() const { return true; }
    virtual void Render() { setVisible(true); }
    virtual void Hide() { setVisible(false); }
};

// A slot of the heads-up display: of the buttons in it, the first that can show does.
class HUDButtonLayout : public QQuickItem {
    Q_OBJECT
    QML_ELEMENT

public:
    void Render();

protected:
    void componentComplete() override;

private:
    QCoro::Task<> KeepRendering();
};

}
