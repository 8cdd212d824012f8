#pragma once

#include <QColor>
#include <QImage>
#include <QQuickPaintedItem>

#include "runtime/tasks/screen_task.h"

namespace Zedoza::Game {

// A picture that the operators keep on the web, as large as fits. One that can't be had is logged.
class WebPicture : public QQuickPaintedItem {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(QString url MEMBER url_ WRITE SetUrl)
    Q_PROPERTY(QColor edge MEMBER edge_)  // of a frame around it
    Q_PROPERTY(bool isLoaded READ IsLoaded NOTIFY loaded)

public:
    WebPicture();

    void SetUrl(const QString& url);
    bool IsLoaded() const { return !image_.isNull(); }

    void paint(QPainter* painter) override;

signals:
    void loaded();

private:
    ScreenTask Load(QString url);

    QString url_;
    QColor edge_ = Qt::transparent;
    QImage image_;
};

}
