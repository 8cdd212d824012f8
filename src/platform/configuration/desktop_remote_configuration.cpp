/*
 * Moves configuration values from Published to fetched, and from there to active, each step on its
 * own call.
 */
#include "platform/configuration/desktop_remote_configuration.h"

#include <stdexcept>

namespace Zedoza::Game {

std::unique_ptr<RemoteConfigurationSdk> RemoteConfigurationSdk::MakeDesktopForm() {
    return std::make_unique<DesktopRemoteConfiguration>();
}

QCoro::Task<> DesktopRemoteConfiguration::Fetch(std::chrono::milliseconds) {
    // Thrown inside the coroutine, so it reaches whoever awaits the task; the values fetched
    // earlier stay.
    if (!IsReachable) throw std::runtime_error("The service is unreachable");
    fetched_ = Published;
    co_return;
}

QCoro::Task<> DesktopRemoteConfiguration::Activate() {
    active_ = fetched_;
    co_return;
}

}
