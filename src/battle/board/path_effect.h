#pragma once

#include <QQuickItem>
#include <QUrl>

namespace Zedoza::Game {

// The round zone of a power-up, as large as the item. It unfolds and stays; as a reticle it is a still
// preview.
class PathEffect : public QQuickItem {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(QUrl art MEMBER art_ NOTIFY changed)
    Q_PROPERTY(bool isReticle MEMBER isReticle_ NOTIFY changed)

public:
    void Setup(const QUrl& art);
    void SetupReticle(const QUrl& art);
    Q_INVOKABLE void Leave() { deleteLater(); }

signals:
    void changed();

    // For the layout to play.
    void began();
    void ended();  // at the end it leaves

private:
    QUrl art_;
    bool isReticle_ = false;
};

}
