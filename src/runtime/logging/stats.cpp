#include "runtime/logging/stats.h"

#include "runtime/logging/logger.h"

namespace Zedoza::Game {

static const Logger log("Zedoza.Game.Stats");

std::string ToText(const StatsValue& value) {
    constexpr auto read = [](const auto& held) {
        if constexpr (std::is_same_v<decltype(held), const std::monostate&>) return std::string();
        else return Text(held);
    };
    return std::visit(read, value);
}

static void CountWave(const char* result, bool isBoss, int waveNumber) {
    Stats::Count(StatsAction::wave_complete, StatsProp::wave_result, result, StatsProp::wave_type,
                 isBoss ? "boss" : "normal", StatsProp::wave_number, waveNumber);
}

void Stats::Count(StatsAction action, StatsProps props) {
    if (Sink) Sink->Count(NameOf(action), std::move(props));
}

void Stats::AddOrOverwriteProperty(StatsProps& props, StatsProp prop, StatsValue value) {
    const auto [entry, isNew] = props.try_emplace(prop, value);
    if (isNew) return;
    log.Error("Property: ", NameOf(prop), " already exists in dict with value: ", ToText(entry->second),
              " - overwriting with new value ", ToText(value));
    entry->second = std::move(value);
}

void Stats::LogWaveStart(bool isBoss, int waveNumber) {
    Count(StatsAction::wave_start, StatsProp::wave_type, isBoss ? "boss" : "normal", StatsProp::wave_number,
          waveNumber);
    if (Sink) Sink->OnWaveStarted();
}

void Stats::LogWaveWon(bool isBoss, int waveNumber) {
    CountWave("won", isBoss, waveNumber);
    if (Sink) Sink->OnWaveWon(isBoss, waveNumber);
}

void Stats::LogWaveLost(bool isBoss, int waveNumber) { CountWave("lost", isBoss, waveNumber); }

void Stats::LogStageCompleted(int stageNumber) {
    if (Sink) Sink->OnStageCompleted(stageNumber);
}

}
