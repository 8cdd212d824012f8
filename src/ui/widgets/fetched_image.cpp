/*
 * Paints a picture into the middle of its item, scaled to fit with its proportions kept.
 */
#include "ui/widgets/fetched_image.h"

#include <QPainter>

#include "presentation/qml/qml_type.h"

namespace Zedoza::Game {

static const QmlType<FetchedImage> registered;

void FetchedImage::SetImage(const QImage& image) {
    image_ = image;
    setImplicitSize(image.width(), image.height());
    update();
}

void FetchedImage::paint(QPainter* painter) {
    // A picture of 200 by 100 in an item of 100 by 100 is drawn 100 by 50, with 25 left free above
    // and below.
    QRectF place({}, QSizeF(image_.size()).scaled(size(), Qt::KeepAspectRatio));
    place.moveCenter(boundingRect().center());
    painter->setRenderHint(QPainter::SmoothPixmapTransform);
    painter->drawImage(place, image_);
}

}

#include "moc_fetched_image.cpp"
