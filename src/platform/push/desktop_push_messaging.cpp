/*
 * Plays a push service whose availability and permission are set from outside. The tasks check
 * IsAvailable first, so a failure changes nothing and reaches whoever awaits them as an exception.
 */
#include "platform/push/desktop_push_messaging.h"

#include <stdexcept>

#include "common/files/hash.h"
#include "runtime/application.h"
#include "runtime/tasks/tasks.h"

namespace Zedoza::Game {

// Made from the folder's path, so it stays the same from run to run.
static std::string DeviceToken() { return HashUtils::SHA1(Application::DataFolder().string()); }

std::unique_ptr<PushMessaging> PushMessaging::MakeDesktopForm() {
    return std::make_unique<DesktopPushMessaging>();
}

QCoro::Task<std::string> DesktopPushMessaging::GetToken() {
    CheckAvailable();
    co_return PlayersPermission == Permission::Granted ? DeviceToken() : "";
}

QCoro::Task<> DesktopPushMessaging::RequestPermission() {
    CheckAvailable();
    ++PermissionRequests;
    // The answer comes a frame later, as a player's would come after the call.
    co_await NextFrame();
    // A refusal raises no token. Otherwise one is raised, even if the permission was granted
    // before.
    if (PlayersPermission == Permission::WillBeDenied) co_return;
    PlayersPermission = Permission::Granted;
    TokenReceived.Raise(DeviceToken());
}

QCoro::Task<> DesktopPushMessaging::Subscribe(std::string topic) {
    CheckAvailable();
    Topics.insert(topic);
    co_return;
}

QCoro::Task<> DesktopPushMessaging::Unsubscribe(std::string topic) {
    CheckAvailable();
    Topics.erase(topic);
    co_return;
}

void DesktopPushMessaging::CheckAvailable() const {
    if (!IsAvailable) throw std::runtime_error("The push service is not available");
}

}
