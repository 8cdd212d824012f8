#pragma once

#include <QCoroTask>

namespace Zedoza::Services::Social {

struct InitSocialResult {
    bool successful = false;
    int errorCode = 0;
};

// The way to other players. Offline, which is the only mode yet, the player is alone and nothing can fail.
class SocialManager {
public:
    QCoro::Task<InitSocialResult> Init() { co_return InitSocialResult{.successful = true}; }
    bool IsOffline() const { return true; }
};

}
