#pragma once

#include <QPointer>
#include <QQuickItem>
#include <optional>
#include <set>
#include <string>
#include <vector>

namespace Zedoza::Game {

class Screen;

// Something that takes a touch.
struct Target {
    QPointer<QQuickItem> item;
    std::string name;  // with its screen's; the rows of a list share one
    std::string look;  // which tells them apart
    bool isField = false;
};

// What a finger has before it. Screens go by their layouts' names.
struct Glance {
    explicit Glance(const Screen& window);

    std::string screen = "nothing";
    std::vector<Target> targets;
    bool hasBoard = false;
    std::optional<QPoint> fingertip;  // of a lesson's hand
};

// All that shows, to tell whether a touch had an effect.
std::size_t LookOf(const Screen& window);

// All that the layouts hold, without the developers' own.
std::set<std::string> ListPlayersScreens();

}
