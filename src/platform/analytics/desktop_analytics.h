#pragma once

#include <map>

#include "platform/analytics/analytics_sdks.h"
#include "platform/sdk_journal.h"

// Their journals have each event under its name, and "user" for each property that has changed.
namespace Zedoza::Game {

class DesktopProductAnalytics : public ProductAnalytics {
public:
    SdkJournal Journal{"product_analytics"};  // also "init" and "revenue"
    std::string UserId;
    std::map<std::string, PlayerPropertyValue> UserProperties;

    void TrackSessionEvents(bool areTracked) override { tracksSessions_ = areTracked; }
    void Init(const std::string& apiKey) override;
    void SetUserId(const std::string& id) override { UserId = id; }
    void SetUserProperties(const PlayerProperties&) override;
    void LogEvent(const std::string& name, const Properties&) override;
    void LogRevenue(const std::string& productId, std::int32_t quantity, double dollars) override;

private:
    bool tracksSessions_ = false;
};

// It gets every event, whatever the sampling: Journal.All("wave_complete").
class DesktopMobileAnalytics : public MobileAnalytics {
public:
    SdkJournal Journal{"mobile_analytics"};
    std::string DependencyStatus = Available;
    std::map<std::string, std::optional<std::string>> UserProperties;

    QCoro::Task<std::string> CheckAndFixDependencies() override;
    void SetUserProperty(const std::string& name, const std::optional<std::string>& value) override;
    void LogEvent(const std::string& name, const Parameters&) override;
};

}
