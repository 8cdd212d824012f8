#include "core/head_start.h"

#include <QAccessible>
#include <QOpenGLContext>
#include <QWindow>
#include <future>

namespace Zedoza::Game {

HeadStart::~HeadStart() {
    if (driverLoader_) driverLoader_->wait();
}

void HeadStart::Begin(const std::function<void()>& startBackend) {
    if (layouts_) return startBackend();

    std::future<void> backend = std::async(std::launch::async, startBackend);
    layouts_.emplace();
    QAccessible::isActive();  // asks the desktop, as the first item would
    backend.get();

    // Last, since no library loads and no thread starts while the driver does. It outlasts its first context.
    if (!QOpenGLContext::supportsThreadedOpenGL()) return;
    driverLoader_.reset(QThread::create([] { QOpenGLContext().create(); }));
    driverLoader_->start();
}

void HeadStart::ShowOnceTheDriverIsLoaded(QWindow& window) {
    if (driverLoader_) QObject::connect(driverLoader_.get(), &QThread::finished, &window, &QWindow::show);
    if (!driverLoader_ || !driverLoader_->isRunning()) window.show();
}

}
