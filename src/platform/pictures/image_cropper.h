#pragma once

#include <QColor>
#include <QCoroTask>
#include <QImage>

#include "platform/sdk.h"

namespace Zedoza::Game {

// Lets the player choose a square of a picture, beginning with the largest there is.
class ImageCropper : public Sdk<ImageCropper> {
public:
    struct Settings {
        bool isOval = false;  // of the frame on screen; the result keeps its corners
        QColor background;    // where the picture is transparent
        int side = 0;         // of the result, in pixels
    };

    static std::unique_ptr<ImageCropper> MakeDesktopForm();

    virtual QCoro::Task<QImage> Crop(QImage picture, Settings settings) = 0;  // null: cancelled, or failed
};

}
