#pragma once

#include <QThread>
#include <functional>
#include <memory>
#include <optional>

#include "presentation/qml/layout_compiler.h"

class QWindow;

namespace Zedoza::Game {

// The slow parts of the program's start, side by side: its own backend, the layouts, the graphics driver.
class HeadStart {
public:
    ~HeadStart();

    // Returns once the backend serves. From the second run on, that is all there is to start.
    void Begin(const std::function<void()>& startBackend);
    // A window that showed earlier would hold the game up until then.
    void ShowOnceTheDriverIsLoaded(QWindow& window);

private:
    std::optional<LayoutCompiler> layouts_;
    std::unique_ptr<QThread> driverLoader_;
};

}
