/*
 * Makes the desktop form of the icon manager and changes its icon.
 */
#include "platform/app_icon/desktop_app_icon_manager.h"

namespace Zedoza::Game {

std::unique_ptr<AppIconManager> AppIconManager::MakeDesktopForm() {
    return std::make_unique<DesktopAppIconManager>();
}

void DesktopAppIconManager::SetAlternateIconName(const std::string& name) {
    // An unknown name leaves the former icon in place.
    if (name.empty() || AlternateIcons.contains(name)) name_ = name;
}

}
