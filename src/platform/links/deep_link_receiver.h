#pragma once

#include <map>
#include <string>

#include "platform/sdk.h"

namespace Zedoza::Game {

// It may hold secrets: never log it.
struct LinkActivation {
    std::string uri;
    std::map<std::string, std::string> queryString;  // decoded
};

// Tells of the links by which the device opens the game.
class DeepLinkReceiver : public Sdk<DeepLinkReceiver> {
public:
    static std::unique_ptr<DeepLinkReceiver> MakeDesktopForm();

    SdkEvent<const LinkActivation&> LinkActivated;

    // From now on, and again after each restart of the game. The link that started the program comes at once,
    // and none comes twice.
    virtual void Listen() = 0;
};

}
