/*
 * Makes the desktop form, which remembers the latest pattern instead of shaking.
 */
#include "platform/haptics/desktop_haptic_feedback.h"

namespace Zedoza::Game {

std::unique_ptr<HapticFeedback> HapticFeedback::MakeDesktopForm() {
    return std::make_unique<DesktopHapticFeedback>();
}

}
