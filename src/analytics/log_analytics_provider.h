#pragma once

#include "analytics/analytics_provider.h"

namespace Zedoza::Game {

// Writes counts to the log, for those who develop or test the game.
class LogAnalyticsProvider final : public IAnalyticsProvider {
public:
    void Count(const std::string& action, const StatsProps& props) override;
};

}
