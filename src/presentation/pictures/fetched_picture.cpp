#include "presentation/pictures/fetched_picture.h"

#include <QBuffer>
#include <QImageReader>

#include "runtime/network/http_request_manager.h"
#include "runtime/service_locator.h"

namespace Zedoza::Game {

FetchedPicture DecodePicture(std::string bytes) {
    const bool isPng = bytes.starts_with("\x89PNG");
    if (!isPng && !bytes.starts_with("\xff\xd8")) return {.error = "Not a picture"};

    QBuffer file;
    file.setData(QByteArray::fromStdString(bytes));
    QImageReader reader(&file, isPng ? "png" : "jpeg");
    reader.setAutoDetectImageFormat(false);
    reader.setAutoTransform(true);  // cameras note how they were held
    const QSize size = reader.size();
    if (size.width() > MaxPictureSide || size.height() > MaxPictureSide)
        return {.error = "The picture is too large"};

    const QImage image = reader.read();
    if (image.isNull()) return {.error = reader.errorString().toStdString()};
    return {image.convertToFormat(QImage::Format_ARGB32_Premultiplied), std::move(bytes)};
}

QCoro::Task<FetchedPicture> DownloadPicture(std::string url) {
    HttpResponse response = co_await ServiceLocator::Requests->Get(url);
    if (!response.success) co_return FetchedPicture{.error = response.error};
    co_return DecodePicture(std::move(response.bytes));
}

std::string EncodeToPng(const QImage& image) {
    QBuffer file;
    image.save(&file, "png");
    return file.data().toStdString();
}

}
