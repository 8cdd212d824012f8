#pragma once

#include <QMarginsF>

#include "platform/sdk.h"

namespace Zedoza::Game {

// What a device's notch and home bar take from the edges of its screen.
class ScreenCutouts : public Sdk<ScreenCutouts> {
public:
    static std::unique_ptr<ScreenCutouts> MakeDesktopForm();

    virtual QMarginsF Insets() const = 0;  // in the window's pixels
};

// A desktop has none, unless GORVIN_CUTOUTS=66,51 pretends some at the top and at the bottom.
class DesktopScreenCutouts : public ScreenCutouts {
public:
    QMarginsF Insets() const override;
};

}
