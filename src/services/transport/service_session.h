#pragma once

#include <cstdint>
#include <string>

#include "common/files/json.h"

namespace Zedoza::Services {

// Who asks: the application and the accounts that play it. The tokens are credentials.
struct ServiceSession {
    std::int64_t appId = 0;
    std::string appVersion;
    std::string gameSessionToken;
    std::string userSessionToken;

    // What the bodies of all requests begin with, those of the identity service aside.
    Json BaseArgs() const;
};

}
