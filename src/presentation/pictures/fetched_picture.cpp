#include "presentation/pictures/fetched_picture.h"

#include <QBuffer>
#include <QImageReader>
#include <algorithm>

#include "runtime/network/http_request_manager.h"
#include "runtime/service_locator.h"

namespace Zedoza::Game {

FetchedPicture DecodePicture(std::string bytes, PictureLimits limits) {
    const bool isPng = bytes.starts_with("\x89PNG");
    if (!isPng && !bytes.starts_with("\xff\xd8")) return {.error = "Not a picture"};

    QBuffer file;
    file.setData(QByteArray::fromStdString(bytes));
    QImageReader reader(&file, isPng ? "png" : "jpeg");
    reader.setAutoDetectImageFormat(false);
    reader.setAutoTransform(true);  // cameras note how they were held
    const QSize size = reader.size();
    if (std::max(size.width(), size.height()) > limits.side || std::ssize(bytes) > limits.fileSize)
        return {.error = "The picture is too large"};

    const QImage image = reader.read();
    if (image.isNull()) return {.error = reader.errorString().toStdString()};
    return {image.convertToFormat(QImage::Format_ARGB32_Premultiplied), std::move(bytes)};
}

QCoro::Task<FetchedPicture> DownloadPicture(std::string url, PictureLimits limits) {
    HttpResponse response = co_await ServiceLocator::Requests->Get(url, {.replyLength = limits.fileSize});
    if (!response.success) co_return FetchedPicture{.error = response.error};
    co_return DecodePicture(std::move(response.bytes), limits);
}

std::string EncodeToPng(const QImage& image) {
    QBuffer file;
    image.save(&file, "png");
    return file.data().toStdString();
}

}
