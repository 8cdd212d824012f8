/*
 * Holds the sample rates of loggers and sets the lowest level that is logged. EarlyConfigure
 * resets the loggers' rates and the level, so it comes first; ConfigureLogging then takes the
 * level from the loaded environment. LoadInstrumentationSettings fills the rates that
 * GetSampleRate looks up by name, with the base rate for names that have none.
 */
#include "runtime/configuration/logging_configuration_manager.h"

#include <nlohmann/json.hpp>

#include "runtime/configuration/dictionary_extensions.h"
#include "runtime/configuration/environment.h"

namespace Zedoza::Game {

using namespace DictionaryExtensions;

void LoggingConfigurationManager::EarlyConfigure(Logger::Appender sink) {
    SamplerRates.clear();
    BaseSampleRate = 100;
    Logger::SetMinimumLevel(LogLevel::On);

    static bool hasConfiguredSink = false;
    if (!std::exchange(hasConfiguredSink, true)) Logger::AddAppender(std::move(sink));
}

void LoggingConfigurationManager::ConfigureLogging() {
    Logger::SetMinimumLevel(Environment::Current->MinLogLevel);
}

void LoggingConfigurationManager::LoadInstrumentationSettings(const Json& logs) {
    UnstructuredSampleRate = SafeGetInt(logs, "UnstructuredSampleRate", 100);
    BaseSampleRate = SafeGetInt(logs, "BaseSampleRate", 100);
    const Json* samplers = SafeGetList(logs, "Samplers");
    if (!samplers) return;
    for (const Json& sampler : *samplers) {
        if (!sampler.is_object()) continue;
        const std::string logger = SafeGetString(sampler, "Logger");
        const std::int32_t rate = SafeGetInt(sampler, "Rate", -1);
        // A sampler without a "Rate" gets -1 and is passed over, so its logger stays as it was,
        // whereas a rate of 0 is stored.
        if (!logger.empty() && rate >= 0) SamplerRates[logger] = rate;
    }
}

std::int32_t LoggingConfigurationManager::GetSampleRate(std::string_view loggerName) {
    const auto found = SamplerRates.find(loggerName);
    return found == SamplerRates.end() ? BaseSampleRate : found->second;
}

bool LoggingConfigurationManager::IsSampled(std::int32_t rate, std::int64_t playerId) {
    return rate >= 100 || playerId % 100 <= rate;
}

}
