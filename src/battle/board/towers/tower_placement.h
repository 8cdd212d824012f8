#pragma once

#include <QQuickItem>

namespace Zedoza::Game {

// A place beside the path where one tower can stand.
class TowerPlacement : public QQuickItem {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(bool isInviting READ IsInviting NOTIFY isInvitingChanged)

public:
    bool IsInviting() const { return isInviting_; }
    void SetInviting(bool isInviting);

signals:
    void isInvitingChanged();

private:
    bool isInviting_ = false;
};

}
