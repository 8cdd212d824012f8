#pragma once

#include <QCoroTask>
#include <chrono>
#include <map>
#include <string>

#include "platform/sdk.h"

namespace Zedoza::Game {

// The outside service for configuration values. Its tasks may end with an error.
class RemoteConfigurationSdk : public Sdk<RemoteConfigurationSdk> {
public:
    static std::unique_ptr<RemoteConfigurationSdk> MakeDesktopForm();

    using Values = std::map<std::string, std::string>;

    virtual QCoro::Task<> Fetch(std::chrono::milliseconds cacheExpiry) = 0;
    virtual QCoro::Task<> Activate() = 0;     // what was fetched
    virtual Values ActiveValues() const = 0;  // as they were last activated, in an earlier run too
};

}
