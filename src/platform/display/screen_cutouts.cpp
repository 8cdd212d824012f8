/*
 * Reads the pretended cutouts from the environment anew at each call.
 */
#include "platform/display/screen_cutouts.h"

#include <QString>

namespace Zedoza::Game {

std::unique_ptr<ScreenCutouts> ScreenCutouts::MakeDesktopForm() {
    return std::make_unique<DesktopScreenCutouts>();
}

QMarginsF DesktopScreenCutouts::Insets() const {
    const QString pretended = qEnvironmentVariable("GORVIN_CUTOUTS");
    // Left, top, right, bottom: "66,51" gives 0, 66, 0, 51. A missing number counts as 0.
    return {0, pretended.section(',', 0, 0).toDouble(), 0, pretended.section(',', 1, 1).toDouble()};
}

}
