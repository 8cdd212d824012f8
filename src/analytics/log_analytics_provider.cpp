/*
 * Turns a count into one debug line, the action followed by its properties in order, such as
 * "level_start wave=3".
 */
#include "analytics/log_analytics_provider.h"

#include "runtime/logging/logger.h"

namespace Zedoza::Game {

static const Logger log("Zedoza.Game.LogAnalyticsProvider");

void LogAnalyticsProvider::Count(const std::string& action, const StatsProps& props) {
    std::string line = action;
    for (const auto& [prop, value] : props) line += Text(" ", NameOf(prop), "=", ToText(value));
    log.Debug(line);
}

}
