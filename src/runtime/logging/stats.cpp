/*
 * Gathers the properties of analytics events and hands the events to the sink, if one is set.
 * StatsProps searches a plain vector, which keeps the order of insertion and holds one entry per
 * property. The wave and stage functions turn the game's progress into events, calls of the sink's
 * milestone hooks, or both.
 */
#include "runtime/logging/stats.h"

#include <algorithm>
#include <stdexcept>

#include "runtime/logging/logger.h"

namespace Zedoza::Game {

static const Logger log("Zedoza.Game.Stats");

std::string ToText(const StatsValue& value) {
    constexpr auto read = [](const auto& held) {
        // The variant is const, so held is deduced as a const reference, and the type compared has
        // to be one too.
        if constexpr (std::is_same_v<decltype(held), const std::monostate&>) return std::string();
        else return Text(held);
    };
    return std::visit(read, value);
}

StatsProps::StatsProps(std::initializer_list<Entry> entries) {
    // Going through operator[] lets a later duplicate win in the earlier one's place: a=1, b=2,
    // a=3 ends as a=3, b=2.
    for (const auto& [prop, value] : entries) (*this)[prop] = value;
}

StatsValue& StatsProps::operator[](StatsProp prop) {
    const auto entry = std::ranges::find(entries_, prop, &Entry::first);
    // The reference points into the vector, so it may dangle once another property is added or
    // erased.
    return entry != entries_.end() ? entry->second : entries_.emplace_back(prop, StatsValue()).second;
}

const StatsValue& StatsProps::at(StatsProp prop) const {
    const auto entry = std::ranges::find(entries_, prop, &Entry::first);
    if (entry == entries_.end()) throw std::out_of_range("There is no property " + NameOf(prop));
    return entry->second;
}

bool StatsProps::contains(StatsProp prop) const {
    return std::ranges::find(entries_, prop, &Entry::first) != entries_.end();
}

void StatsProps::erase(StatsProp prop) {
    std::erase_if(entries_, [prop](const Entry& entry) { return entry.first == prop; });
}

static void CountWave(const char* result, bool isBoss, int waveNumber) {
    Stats::Count(StatsAction::wave_complete, StatsProp::wave_result, result, StatsProp::wave_type,
                 isBoss ? Stats::OrderBoss : Stats::OrderNormal, StatsProp::wave_number, waveNumber);
}

void Stats::Count(StatsAction action, StatsProps props) {
    if (Sink) Sink->Count(NameOf(action), std::move(props));
}

void Stats::AddOrOverwriteProperty(StatsProps& props, StatsProp prop, StatsValue value) {
    // Reported before the assignment, while the old value can still be read. The property keeps
    // its place in the order.
    if (props.contains(prop))
        log.Error("Property: ", NameOf(prop), " already exists in dict with value: ", ToText(props.at(prop)),
                  " - overwriting with new value ", ToText(value));
    props[prop] = std::move(value);
}

void Stats::LogWaveStart(bool isBoss, int waveNumber) {
    Count(StatsAction::wave_start, StatsProp::wave_type, isBoss ? OrderBoss : OrderNormal,
          StatsProp::wave_number, waveNumber);
    if (Sink) Sink->OnWaveStarted();
}

void Stats::LogWaveWon(bool isBoss, int waveNumber) {
    CountWave(OrderWon, isBoss, waveNumber);
    if (Sink) Sink->OnWaveWon(isBoss, waveNumber);
}

// The sink has no hook for a lost wave, so the event is all it receives.
void Stats::LogWaveLost(bool isBoss, int waveNumber) { CountWave(OrderLost, isBoss, waveNumber); }

// Counts no event; the sink learns of a finished stage through its hook alone.
void Stats::LogStageCompleted(int stageNumber) {
    if (Sink) Sink->OnStageCompleted(stageNumber);
}

}
