/*
 * Fetches a picture by its URL and paints it centred, scaled to fit with its proportions kept. A
 * new URL starts a load; when that ends, the image is stored, painting is switched on and loaded
 * is emitted.
 */
#include "ui/widgets/web_picture.h"

#include <QPainter>

#include "presentation/pictures/image_cache.h"
#include "presentation/qml/qml_type.h"
#include "runtime/logging/logger.h"
#include "runtime/network/storage_url.h"
#include "runtime/service_locator.h"

namespace Zedoza::Game {

static const QmlType<WebPicture> registered;

WebPicture::WebPicture() { setFlag(ItemHasContents, false); }  // no canvas before there is a picture

void WebPicture::SetUrl(const QString& url) {
    if (std::exchange(url_, url) != url && !url.isEmpty()) Load(url);
}

ScreenTask WebPicture::Load(QString url) {
    QImage image = co_await ServiceLocator::ImageCache->LoadImage(url.toStdString());
    // Another URL may have been set during the wait, and this late result must not replace its
    // picture.
    if (url != url_) co_return;
    if (image.isNull())
        Logger("Zedoza.Game.WebPicture")
            .Error("Failed to fetch texture from ", WithoutQuery(url.toStdString()));
    image_ = std::move(image);
    setFlag(ItemHasContents);
    update();
    emit loaded();
}

void WebPicture::paint(QPainter* painter) {
    QRectF place({}, image_.size().toSizeF().scaled(size(), Qt::KeepAspectRatio));
    place.moveCenter(boundingRect().center());
    if (edge_.alpha()) {
        constexpr double Line = 6;
        // The frame is the whole area filled, with the picture drawn over it 6 units further in:
        // an area of 100 by 50 leaves 88 by 38 for the picture.
        painter->fillRect(place, edge_);
        place.adjust(Line, Line, -Line, -Line);
    }
    painter->setRenderHint(QPainter::SmoothPixmapTransform);
    painter->drawImage(place, image_);
}

}

#include "moc_web_picture.cpp"
