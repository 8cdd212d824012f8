/*
 * Remembers the chosen icon by name.
 */
#pragma once

#include <set>

#include "platform/app_icon/app_icon_manager.h"

namespace Zedoza::Game {

class DesktopAppIconManager : public AppIconManager {
public:
    // Empty at first, so until it is filled no locale's icon can be chosen.
    std::set<std::string> AlternateIcons;  // that the game was installed with

    std::string AlternateIconName() const override { return name_; }

private:
    void SetAlternateIconName(const std::string& name) override;

    std::string name_;
};

}
