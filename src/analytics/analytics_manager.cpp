#include "analytics/analytics_manager.h"

#include "analytics/log_analytics_provider.h"
#include "runtime/logging/logger.h"

namespace Zedoza::Game {

static const Logger log("Zedoza.Game.AnalyticsManager");

static void InjectGeneratedProperties(StatsProps& props) {
    for (const StatsProp source : {StatsProp::additional_source, StatsProp::source})
        if (const auto named = props.find(source); named != props.end()) {
            props[StatsProp::primary_source] = StatsValue(named->second);
            return;
        }
}

static void CullInvalidProperties(const std::string& action, StatsProps& props) {
    std::erase_if(props, [&action](const auto& entry) {
        const auto& [prop, value] = entry;
        const bool isNull = std::holds_alternative<std::monostate>(value);
        if (isNull)
            log.Info("stat contains null property value, culling prop: stat: ", action,
                     " property: ", NameOf(prop));
        return isNull;
    });
}

AnalyticsManager::AnalyticsManager() { Stats::Sink = this; }

// A restart makes the next manager before the last one goes.
AnalyticsManager::~AnalyticsManager() {
    if (Stats::Sink == this) Stats::Sink = nullptr;
}

void AnalyticsManager::Init() {
    AddProvider(std::make_unique<LogAnalyticsProvider>(), std::make_unique<PermissiveAnalyticsSampler>());
}

void AnalyticsManager::AddProvider(std::unique_ptr<IAnalyticsProvider> provider,
                                   std::unique_ptr<IAnalyticsSampler> sampler) {
    implementations_.push_back({std::move(provider), std::move(sampler)});
}

void AnalyticsManager::LoadInstrumentationConfiguration(const Json& analyticsSection) {
    for (const auto& [provider, sampler] : implementations_)
        provider->LoadInstrumentationConfiguration(analyticsSection, *sampler);
}

void AnalyticsManager::Count(const std::string& action, StatsProps props) {
    InjectGeneratedProperties(props);
    CullInvalidProperties(action, props);
    for (const auto& [provider, sampler] : implementations_) {
        const auto [isSent, sampleRate] = sampler->ShouldFireCount(action);
        if (!isSent) continue;
        props[StatsProp::sample] = sampleRate;
        provider->Count(action, props);
    }
}

void AnalyticsManager::SetUserId(std::int64_t playerId) {
    for (const auto& [provider, sampler] : implementations_) {
        provider->SetUserId(playerId);
        sampler->SetUserId(playerId);
    }
}

}
