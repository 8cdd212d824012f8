#include "presentation/pictures/fetched_picture.h"

#include <QBuffer>
#include <QImageReader>
#include <QtEndian>
#include <algorithm>
#include <map>

#include "runtime/network/http_request_manager.h"
#include "runtime/service_locator.h"
#include "runtime/tasks/background.h"

namespace Zedoza::Game {

namespace {

// The chunks that make up the picture. Qt unpacks texts and profiles too, which can grow to gigabytes, as
// soon as it is asked for the size, and complains of each chunk that is repeated or out of place.
std::string WithoutExtras(std::string_view png) {
    constexpr std::size_t signatureLength = 8, frameLength = 12;  // of a chunk: its length, kind and checksum
    std::string picture(png.substr(0, signatureLength));
    png.remove_prefix(picture.size());
    std::map<std::string_view, std::string> chunks;  // by kind
    while (png.size() >= frameLength) {
        const std::uint64_t length = frameLength + std::uint64_t{qFromBigEndian<quint32>(png.data())};
        const std::string_view chunk = png.substr(0, std::min<std::uint64_t>(length, png.size()));
        const std::string_view kind = chunk.substr(4, 4);
        if (kind == "IDAT" || !chunks.contains(kind)) chunks[kind] += chunk;
        png.remove_prefix(chunk.size());
    }
    for (const char* needed : {"IHDR", "PLTE", "tRNS", "IDAT", "IEND"}) picture += chunks[needed];
    return picture;
}

// With each scan the decoder goes over the whole picture again, and with each note over all notes before it.
// A camera's pictures have a dozen of either.
bool IsEndless(std::string_view jpeg) {
    constexpr int mostScans = 64, mostNotes = 1000;
    int scans = 0, notes = 0;
    for (auto at = jpeg.find('\xff'); at < jpeg.size() - 1; at = jpeg.find('\xff', at + 1)) {
        const auto marker = static_cast<unsigned char>(jpeg[at + 1]);
        scans += marker == 0xda;
        notes += marker == 0xfe || (marker & 0xf0) == 0xe0;
    }
    return scans > mostScans || notes > mostNotes;
}

FetchedPicture Decode(std::string bytes, PictureLimits limits) {
    const bool isPng = bytes.starts_with("\x89PNG");
    if (!isPng && !bytes.starts_with("\xff\xd8")) return {.error = "Not a picture"};
    if (std::ssize(bytes) > limits.fileSize || (!isPng && IsEndless(bytes)))
        return {.error = "The picture is too large"};

    QBuffer file;
    file.setData(QByteArray::fromStdString(isPng ? WithoutExtras(bytes) : bytes));
    QImageReader reader(&file, isPng ? "png" : "jpeg");
    reader.setAutoDetectImageFormat(false);
    reader.setAutoTransform(true);  // cameras note how they were held
    const QSize size = reader.size();
    if (std::max(size.width(), size.height()) > limits.side) return {.error = "The picture is too large"};

    const QImage image = reader.read();
    if (image.isNull()) return {.error = reader.errorString().toStdString()};
    return {image.convertToFormat(QImage::Format_ARGB32_Premultiplied), std::move(bytes)};
}

}

QCoro::Task<FetchedPicture> DecodePicture(std::string bytes, PictureLimits limits) {
    return InBackground([bytes = std::move(bytes), limits] { return Decode(bytes, limits); });
}

QCoro::Task<FetchedPicture> DownloadPicture(std::string url, PictureLimits limits) {
    HttpResponse response = co_await ServiceLocator::Requests->Get(url, {.replyLength = limits.fileSize});
    if (!response.success) co_return FetchedPicture{.error = response.error};
    co_return co_await DecodePicture(std::move(response.bytes), limits);
}

std::string EncodeToPng(const QImage& image) {
    QBuffer file;
    image.save(&file, "png");
    return file.data().toStdString();
}

}
