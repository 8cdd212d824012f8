#pragma once

#include <QCoroTask>
#include <cstdint>
#include <optional>
#include <string>
#include <utility>
#include <variant>
#include <vector>

#include "platform/analytics/player_property_value.h"
#include "platform/sdk.h"

// The two outside services that count events. Each batches and uploads on its own, and keeps for later what
// it can't send. A call may fail with an exception.
namespace Zedoza::Game {

class ProductAnalytics : public Sdk<ProductAnalytics> {
public:
    static std::unique_ptr<ProductAnalytics> MakeDesktopForm();

    using Properties = std::vector<std::pair<std::string, StatsValue>>;
    using PlayerProperties = std::vector<std::pair<std::string, PlayerPropertyValue>>;

    virtual void TrackSessionEvents(bool areTracked) = 0;
    virtual void Init(const std::string& apiKey) = 0;
    virtual void SetUserId(const std::string& id) = 0;
    // An empty value clears one. A list holds values of one kind.
    virtual void SetUserProperties(const PlayerProperties&) = 0;
    virtual void LogEvent(const std::string& name, const Properties&) = 0;
    virtual void LogRevenue(const std::string& productId, std::int32_t quantity, double dollars) = 0;
};

class MobileAnalytics : public Sdk<MobileAnalytics> {
public:
    static std::unique_ptr<MobileAnalytics> MakeDesktopForm();

    using Value = std::variant<std::int64_t, double, std::string>;
    using Parameters = std::vector<std::pair<std::string, Value>>;

    static constexpr const char* Available = "Available";
    // Ends with the name of their status. Unless they are Available, nothing else may be called, and the game
    // doesn't start.
    virtual QCoro::Task<std::string> CheckAndFixDependencies() = 0;
    virtual void SetUserProperty(const std::string& name, const std::optional<std::string>& value) = 0;
    virtual void LogEvent(const std::string& name, const Parameters&) = 0;
};

}
