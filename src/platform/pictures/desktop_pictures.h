#pragma once

#include <QStandardPaths>

#include "platform/pictures/file_picker.h"
#include "platform/pictures/image_cropper.h"

// Both draw a sheet over the game, as a phone's would.
namespace Zedoza::Game {

class DesktopFilePicker : public FilePicker {
public:
    FilePermission Permission = FilePermission::Granted;
    FilePermission AnswerWhenAsked = FilePermission::Granted;
    QString Folder = QStandardPaths::writableLocation(QStandardPaths::PicturesLocation);  // the last one seen

    FilePermission CheckPermission() const override { return Permission; }
    QCoro::Task<FilePermission> RequestPermission() override;
    QCoro::Task<Pick> PickFile(std::string mimeType) override;
};

class DesktopImageCropper : public ImageCropper {
public:
    QCoro::Task<QImage> Crop(QImage picture, Settings settings) override;
};

}
