#pragma once

#include <QImage>
#include <QQuickPaintedItem>

namespace Zedoza::Game {

// Shows a picture that came from the web, as large as it fits. Its implicit size is the picture's own.
class FetchedImage : public QQuickPaintedItem {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(QImage image MEMBER image_ WRITE SetImage)

public:
    void SetImage(const QImage& image);
    void paint(QPainter* painter) override;

private:
    QImage image_;
};

}
