#pragma once

#include <cstdint>
#include <map>
#include <string>
#include <string_view>

#include "common/files/json.h"
#include "runtime/logging/logger.h"

namespace Zedoza::Game {

// Which log lines are kept. A rate is the share of players, in percent, whose lines are; 100 keeps all.
struct LoggingConfigurationManager {
    // Accepts every line until the environment is known. The sink receives them from then on; a later one
    // is ignored, since the first outlives restarts.
    static void EarlyConfigure(Logger::Appender sink);
    static void ConfigureLogging();  // needs the environment

    // The "Logs" object of the instrumentation configuration.
    static void LoadInstrumentationSettings(const Json& logs);

    static std::int32_t GetSampleRate(std::string_view loggerName);
    // Whether a line of that rate is kept for the player. A player's lines are all kept or all dropped.
    static bool IsSampled(std::int32_t rate, std::int64_t playerId);

    static inline std::int32_t UnstructuredSampleRate = 100;  // of errors that no logger wrote

private:
    static inline std::map<std::string, std::int32_t, std::less<>> SamplerRates;  // by logger name
    static inline std::int32_t BaseSampleRate = 100;                              // of all other loggers
};

}
