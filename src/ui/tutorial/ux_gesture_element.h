#pragma once

#include <QQuickItem>

namespace Zedoza::Game {

// A point at which a tutorial's hand may point, for as long as it exists:
//     UXGestureElement { anchors.centerIn: parent; key: parent.eventButtonID }
class UXGestureElement : public QQuickItem {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(QString key READ Key WRITE SetKey)

public:
    QString Key() const { return key_; }
    void SetKey(const QString& key);

private:
    QString key_;
};

}
