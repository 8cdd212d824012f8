/*
 * Lets the player pick a file or crop a picture on a DesktopSheet, whose answer comes back as
 * plain text. The picker shows one sheet for each folder until the answer is a file or no absolute
 * path. The cropper shows a flattened copy of the picture from a temporary file, and cuts the
 * result from the same flattened pixels.
 */
#include "platform/pictures/desktop_pictures.h"

#include <QDir>
#include <QMimeDatabase>
#include <QPainter>
#include <QTemporaryFile>

#include "common/texts/qt_text.h"
#include "platform/display/desktop_sheet.h"

namespace Zedoza::Game {

std::unique_ptr<FilePicker> FilePicker::MakeDesktopForm() { return std::make_unique<DesktopFilePicker>(); }

std::unique_ptr<ImageCropper> ImageCropper::MakeDesktopForm() {
    return std::make_unique<DesktopImageCropper>();
}

static QVariantList ListEntries(const QDir& folder, QString mimeType) {
    mimeType.remove('*');
    QVariantList entries;
    for (const QFileInfo& entry : folder.entryInfoList(
             QDir::AllEntries | QDir::NoDotAndDotDot | QDir::Readable, QDir::DirsFirst | QDir::IgnoreCase)) {
        // Goes by the file's name alone, so listing a large folder opens no files.
        const QString type = QMimeDatabase().mimeTypeForFile(entry, QMimeDatabase::MatchExtension).name();
        if (!entry.isDir() && !type.startsWith(mimeType)) continue;
        entries.append(QVariantMap{{"name", entry.fileName()},
                                   {"path", entry.absoluteFilePath()},
                                   {"file", entry.isDir() ? QUrl() : QUrl::fromLocalFile(entry.filePath())}});
    }
    return entries;
}

QCoro::Task<FilePermission> DesktopFilePicker::RequestPermission() {
    // Only ShouldAsk can change; a Denied stays denied.
    if (Permission == FilePermission::ShouldAsk) Permission = AnswerWhenAsked;
    co_return Permission;
}

QCoro::Task<FilePicker::Pick> DesktopFilePicker::PickFile(std::string mimeType) {
    if (Permission != FilePermission::Granted) co_return {Permission};
    if (!QDir(Folder).exists()) Folder = QDir::homePath();
    for (;;) {
        DesktopSheet sheet("FilePicker",
                           {{"folder", Folder}, {"entries", ListEntries(Folder, ToQt(mimeType))}});
        const std::string answer = co_await sheet.NextAnswer();
        const QFileInfo chosen(ToQt(answer));
        // "back" and an empty answer are no absolute paths, so they end here as cancelled, with an
        // empty path.
        if (!chosen.isAbsolute()) co_return {Permission};
        if (!chosen.isDir()) co_return {Permission, answer};
        // Canonical, so that an answer like "/a/b/.." is kept as "/a", without links.
        Folder = chosen.canonicalFilePath();
    }
}

static QImage Draw(const QImage& picture, const QColor& background) {
    QImage drawn(picture.size(), QImage::Format_RGB32);
    drawn.fill(background);
    // The painter is a temporary, so it has finished before the image is returned.
    QPainter(&drawn).drawImage(0, 0, picture);
    return drawn;
}

QCoro::Task<QImage> DesktopImageCropper::Crop(QImage picture, Settings settings) {
    picture = Draw(picture, settings.background);
    QTemporaryFile preview;
    // The layout reads the file by its name, so everything must be written out before the sheet
    // opens.
    if (!preview.open() || !picture.save(&preview, "BMP") || !preview.flush()) co_return QImage();

    DesktopSheet sheet("ImageCropper",
                       {{"file", QUrl::fromLocalFile(preview.fileName())}, {"isOval", settings.isOval}});
    const QStringList square = ToQt(co_await sheet.NextAnswer()).split(' ');  // left, top, side
    // "10 20 300" cuts 300 by 300 pixels from x 10, y 20, then scales them to settings.side.
    // "back" has one part and gives a null image.
    if (square.size() != 3) co_return QImage();
    const int side = square[2].toInt();
    co_return picture.copy(square[0].toInt(), square[1].toInt(), side, side)
        .scaled(settings.side, settings.side, Qt::IgnoreAspectRatio, Qt::SmoothTransformation);
}

}
