/*
 * Plays the configuration service from memory.
 */
#pragma once

#include "platform/configuration/remote_configuration_sdk.h"

namespace Zedoza::Game {

class DesktopRemoteConfiguration : public RemoteConfigurationSdk {
public:
    /* What the service offers. A change here reaches ActiveValues only after a Fetch and then an
       Activate. */
    Values Published;
    bool IsReachable = true;

    QCoro::Task<> Fetch(std::chrono::milliseconds cacheExpiry) override;
    QCoro::Task<> Activate() override;
    Values ActiveValues() const override { return active_; }

private:
    Values fetched_;
    Values active_;
};

}
