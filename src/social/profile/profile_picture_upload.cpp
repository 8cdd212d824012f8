/*
 * Brings a picture from the device's files to the service: permission, picking, reading at a
 * bounded size, an oval crop, the upload. The steps share no state. Each hands on an empty path or
 * a null image when it fails, and the next one ends on that. PickAndUploadImage runs them all and
 * alerts on failure, while the dialog's Choose runs the same steps under its own loading title and
 * closes only once a picture is uploaded.
 */
#include "social/profile/profile_picture_upload.h"

#include <QFile>
#include <QGuiApplication>
#include <QImageReader>
#include <QRandomGenerator>
#include <QScreen>

#include "platform/pictures/file_picker.h"
#include "platform/pictures/image_cropper.h"
#include "presentation/qml/qml_type.h"
#include "runtime/logging/logger.h"
#include "runtime/tasks/patience.h"
#include "services/social/profiles/profile_manager.h"
#include "ui/dialogs/alert_dialog.h"
#include "ui/screen_guards.h"
#include "ui/texts/format.h"

namespace Zedoza::Game {

static const Logger log("Zedoza.Game.ProfilePictureUploadWidget");

static const QmlType<SetCustomProfilePictureDialog> registered;

constexpr int PictureSide = 256;
constexpr int MaxPickedSide = 2048;  // a camera's picture is read smaller

QCoro::Task<bool> ProfilePictureUploadWidget::PickAndUploadImage() {
    const std::string path = co_await PickImage();
    if (path.empty()) co_return false;
    // A crop that brings back nothing answers false as well, so it ends in the same alert as a
    // failed upload. Only an empty path leaves without a word.
    if (!co_await ProcessAndUpload(LoadImage(path))) {
        co_await AlertDialog::Display(Loc::alize("alert_generic_error_header"),
                                      Loc::alize("alert_profile_picture_failed"));
        co_return false;
    }
    OnProfilePictureSet.Raise();
    co_return true;
}

QCoro::Task<bool> ProfilePictureUploadWidget::ProcessAndUploadEditor() {
    QImage noise(QGuiApplication::primaryScreen()->size(), QImage::Format_RGB888);
    // The range takes in whole scan lines, with the bytes that pad each of them to a multiple of
    // four. ProcessAndUpload takes the picture by value, so its coroutine keeps the noise after
    // this function has returned.
    QRandomGenerator::global()->generate(noise.bits(), noise.bits() + noise.sizeInBytes());
    return ProcessAndUpload(noise);
}

QCoro::Task<bool> ProfilePictureUploadWidget::PermissionCheck() {
    const FilePermission permission = FilePicker::Current().CheckPermission();
    // Only ShouldAsk leads to the explanation and the system's question. Any other state is final
    // here: Granted answers true, the rest false without a dialog.
    if (permission != FilePermission::ShouldAsk) co_return permission == FilePermission::Granted;
    co_await AlertDialog::Display(Loc::alize("permission_needed_header"),
                                  Loc::alize("permission_needed_body_profile_picture"));
    co_return co_await FilePicker::Current().RequestPermission() == FilePermission::Granted;
}

QCoro::Task<std::string> ProfilePictureUploadWidget::PickImage() {
    if (!co_await PermissionCheck()) co_return "";
    const FilePicker::Pick pick = co_await FilePicker::Current().PickFile("image/*");
    if (pick.permission == FilePermission::Granted) log.Error("Picked: ", pick.path);
    else log.Error("The file picker didn't start: ", NameOf(pick.permission));
    co_return pick.path;
}

QImage ProfilePictureUploadWidget::LoadImage(const std::string& path) {
    QFile file(ToQt(path));
    if (path.empty() || !file.open(QIODevice::ReadOnly)) {
        log.Error(path.empty() ? "path is empty" : "bytes null");
        return {};
    }
    QImageReader reader(&file);
    reader.setAutoTransform(true);  // upright, however the camera was held
    // The size comes from the file's header, so a large picture is never decoded in full: 4032 x
    // 3024 is read as 2048 x 1536. It is the size before turning, which doesn't matter as both
    // sides have the same limit. A size that can't be told is -1 x -1 and skips the scaling.
    if (const QSize size = reader.size(); std::max(size.width(), size.height()) > MaxPickedSide)
        reader.setScaledSize(size.scaled(MaxPickedSide, MaxPickedSide, Qt::KeepAspectRatio));
    const QImage picture = reader.read();
    if (picture.isNull()) log.Error("LoadImage failed");
    return picture;
}

QCoro::Task<QImage> ProfilePictureUploadWidget::CropImage(QImage picture) {
    if (picture.isNull()) co_return picture;
    const QImage cropped = co_await ImageCropper::Current().Crop(
        std::move(picture), {.isOval = true, .background = Qt::white, .side = PictureSide});
    if (cropped.isNull()) log.Error("Crop failed");
    co_return cropped;
}

QCoro::Task<bool> ProfilePictureUploadWidget::ProcessAndUpload(QImage picture) {
    const QImage cropped = co_await CropImage(std::move(picture));
    // The && keeps the loading screen from appearing when there is nothing to upload.
    co_return !cropped.isNull() && co_await UploadImage(cropped, Loc::alize("profile_picture_setting"));
}

QCoro::Task<bool> ProfilePictureUploadWidget::UploadImage(QImage picture, std::string loadingTitle) {
    // Lives in the coroutine's frame across the await, so it lasts until the upload has answered
    // or the wait is given up, whichever way the function ends.
    const ShownLoadingScreen loading(std::move(loadingTitle));
    const bool isUploaded = co_await AnswerWithin(
        ServicePatience, SocialProfiles().UploadCustomProfilePicture(std::move(picture)), false);
    if (!isUploaded) log.Error("Upload failed");
    co_return isUploaded;
}

QCoro::Task<bool> SetCustomProfilePictureDialog::Display() {
    return ShowDialog<SetCustomProfilePictureDialog>(
        {.AssetName = "UI/Dialogs/SetCustomProfilePictureDialog", .IsSystemDialog = true});
}

ScreenTask SetCustomProfilePictureDialog::Choose() {
    using Upload = ProfilePictureUploadWidget;
    // Held until the coroutine ends, through picking, cropping and upload. A click that gets no
    // action stops here.
    const Action action = BeginAction();
    if (!action) co_return;
    const std::string path = co_await Upload::PickImage();
    if (path.empty()) co_return;
    const QImage picture = co_await Upload::CropImage(Upload::LoadImage(path));
    if (!picture.isNull()) co_await SaveProfilePicture(picture);
}

// Leaves the dialog open after a failed upload, so the player can choose again. No alert is shown
// on this way.
ScreenTask SetCustomProfilePictureDialog::SaveProfilePicture(QImage picture) {
    if (co_await ProfilePictureUploadWidget::UploadImage(picture, Loc::alize("profile_picture_updating")))
        CloseWith(true);
}

}

#include "moc_profile_picture_upload.cpp"
