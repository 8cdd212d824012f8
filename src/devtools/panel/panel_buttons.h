#pragma once

#include <span>
#include <string_view>

namespace Zedoza::Game {

class DeveloperSettingsDialog;

struct DeveloperSettingsButton {
    // Gives it its colour.
    enum Kind { Ordinary, Dangerous, ReadsArgs };

    std::string_view label;
    void (*callback)(DeveloperSettingsDialog& panel);
    Kind kind = Ordinary;
};

// In the order of the panel. A new button is a row of one of them.
std::span<const DeveloperSettingsButton> CommonTools();
std::span<const DeveloperSettingsButton> AllTools();

}
