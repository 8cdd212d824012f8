#include "core/head_start.h"

#include <QAccessible>
#include <QFontDatabase>
#include <QNetworkInformation>
#include <QOpenGLContext>
#include <QPauseAnimation>
#include <QSslConfiguration>
#include <QWindow>
#include <future>

#include "presentation/sound_thread.h"

namespace Zedoza::Game {

HeadStart::~HeadStart() {
    if (driverLoader_) driverLoader_->wait();
}

void HeadStart::Begin(const std::function<void()>& startBackend) {
    if (layouts_) return startBackend();

    // Qt sets each of these up when it is first asked.
    std::future<void> others[] = {
        std::async(std::launch::async, startBackend),
        std::async(std::launch::async, [] { QSslConfiguration::defaultConfiguration(); }),
        std::async(std::launch::async, [] { QFontDatabase::families(); }),
        std::async(std::launch::async, [] { QNetworkInformation::availableBackends(); }),
    };
    layouts_.emplace();
    QAccessible::isActive();
    QNetworkInformation::loadBackendByFeatures(QNetworkInformation::Feature::Reachability);
    // The first animation and the sounds' thread would hold the game up until the driver is loaded.
    QPauseAnimation(0).start();
    SoundThread::Post([] {});
    for (std::future<void>& other : others) other.get();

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
