#pragma once

#include <QMarginsF>

#include "platform/sdk.h"

namespace Zedoza::Game {

// What a device's notch and home bar take from the edges of its screen.
class ScreenCutouts : public Sdk<ScreenCutouts> {
public:
    static std::unique_ptr<ScreenCutouts> MakeDesktopForm();

    // As they are now: the window asks with each frame. In the pixels of QWindow::size(), so a form whose
    // system counts the screen's own, as Android does, divides them by the window's devicePixelRatio().
    virtual QMarginsF Insets() const = 0;
};

// A desktop has none, unless GORVIN_CUTOUTS=66,51 pretends some at the top and at the bottom.
class DesktopScreenCutouts : public ScreenCutouts {
public:
    QMarginsF Insets() const override;
};

}
