/*
 * Builds the object of device, application and tokens anew on each call, so a request made after a
 * token has changed carries the new one.
 */
#include "services/transport/service_session.h"

#include <nlohmann/json.hpp>

#include "runtime/device/device.h"

namespace Zedoza::Services {

Json ServiceSession::BaseArgs() const {
    const Device& device = Device::Current();
    return {{"DeviceId", device.id},
            {"Platform", device.ReportedPlatform()},
            {"AppId", appId},
            {"GameSessionToken", gameSessionToken},
            {"UserSessionToken", userSessionToken},
            {"AppVersion", appVersion}};
}

}
