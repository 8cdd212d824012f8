#pragma once

#include <QImage>

#include "social/profile/shown_profile.h"
#include "ui/dialogs/base_dialog.h"

namespace Zedoza::Game {

// The way of a picture from the device's files to the player's profile. It goes on when its dialog closes.
class ProfilePictureUploadWidget {
public:
    static inline Subscribers<> OnProfilePictureSet;

    // Each answers whether a picture was set.
    static QCoro::Task<bool> PickAndUploadImage();
    static QCoro::Task<bool> ProcessAndUploadEditor();  // of coloured noise: a trial that needs no file
    static QCoro::Task<bool> UploadImage(QImage picture, std::string loadingTitle);

    static QCoro::Task<std::string> PickImage();  // a path; empty when none was picked
    // Both answer a null image on failure.
    static QImage LoadImage(const std::string& path);
    static QCoro::Task<QImage> CropImage(QImage picture);

private:
    static QCoro::Task<bool> PermissionCheck();
    static QCoro::Task<bool> ProcessAndUpload(QImage picture);
};

// Asks for a new picture and nothing else. Answers whether one was uploaded.
class SetCustomProfilePictureDialog : public AnsweringDialog<bool> {
    Q_OBJECT
    QML_ELEMENT
    SHOWN(ShownProfile, profile);

public:
    static QCoro::Task<bool> Display();

    void Show() { profile_ = ShownProfile::Mine(); }
    Q_INVOKABLE void OnChooseClicked() { Choose(); }
    ScreenTask SaveProfilePicture(QImage picture);

private:
    ScreenTask Choose();
};

}
