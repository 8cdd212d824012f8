#pragma once

#include <QPointingDevice>
#include <QQuickItem>
#include <map>

namespace Zedoza::Game {

// What every button of the game does: it clicks, sounds, and tells tutorials which one it was. Each finger's
// tap counts, whatever the others hold. Its looks are what it holds: TextButton is the usual one.
class GameButton : public QQuickItem {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(QString eventButtonID MEMBER eventButtonId_ NOTIFY
                   eventButtonIDChanged)  // without one it raises no view event
    Q_PROPERTY(bool playClickSound MEMBER playClickSound_)
    Q_PROPERTY(QString audioId MEMBER audioId_)
    Q_PROPERTY(bool pressed READ IsPressed NOTIFY pressedChanged)

public:
    GameButton() {
        setAcceptedMouseButtons(Qt::LeftButton);
        setAcceptTouchEvents(true);
    }

    bool IsPressed() const { return isPressed_; }
    void Click();

signals:
    void clicked();
    void pressedChanged();
    void eventButtonIDChanged();

protected:
    void touchEvent(QTouchEvent* event) override;
    void touchUngrabEvent() override;
    void mousePressEvent(QMouseEvent* event) override;
    void mouseDoubleClickEvent(QMouseEvent*) override {}  // comes on top of the second press
    void mouseMoveEvent(QMouseEvent* event) override;
    void mouseReleaseEvent(QMouseEvent* event) override;
    void mouseUngrabEvent() override;
    void itemChange(ItemChange change, const ItemChangeData& value) override;

private:
    void Press(int finger);
    void Move(int finger, QPointF position);
    void Release(int finger);
    void ForgetTaken(QObject* from, QPointingDevice::GrabTransition transition, const QPointerEvent*,
                     const QEventPoint& point);
    void ShowPressed();

    QString eventButtonId_;
    bool playClickSound_ = true;
    QString audioId_ = "ButtonClick";
    std::map<int, bool> fingers_;  // that went down on it, by id: whether each is still over it
    bool isPressed_ = false;
};

}
