#pragma once

#include <string>

#include "platform/sdk.h"

namespace Zedoza::Game {

// The game's icon on the device's home screen. A language may have one of its own, named by its locale.
class AppIconManager : public Sdk<AppIconManager> {
public:
    static std::unique_ptr<AppIconManager> MakeDesktopForm();

    // Some devices tell the player of every change, so none is asked for without need.
    void UpdateAppIconBasedOnLocale(const std::string& locale, const std::string& oldLocale) {
        if (locale != oldLocale && locale != AlternateIconName()) SetAlternateIconName(locale);
    }

    virtual std::string AlternateIconName() const = 0;  // empty: the usual icon

private:
    virtual void SetAlternateIconName(const std::string& name) = 0;  // an unknown one is ignored
};

}
