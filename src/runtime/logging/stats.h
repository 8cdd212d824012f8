#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <utility>
#include <variant>
#include <vector>

#include "runtime/logging/stats_names.h"
#include "runtime/logging/stats_taxonomy.h"

namespace Zedoza::Game {

// A property as analytics takes it; the empty one is dropped on the way. Big numbers go as their text.
using StatsValue = std::variant<std::monostate, std::int32_t, std::int64_t, float, double, std::string, bool>;
std::string ToText(const StatsValue& value);

// The properties of one event: a map that keeps the order in which they were added.
class StatsProps {
public:
    using Entry = std::pair<StatsProp, StatsValue>;

    StatsProps() = default;
    StatsProps(std::initializer_list<Entry> entries);

    StatsValue& operator[](StatsProp prop);
    const StatsValue& at(StatsProp prop) const;  // throws where there is none
    bool contains(StatsProp prop) const;
    void erase(StatsProp prop);

    bool empty() const { return entries_.empty(); }
    auto begin() const { return entries_.begin(); }
    auto end() const { return entries_.end(); }
    bool operator==(const StatsProps&) const = default;

private:
    std::vector<Entry> entries_;
};

// Where the counts go. The client's analytics is one; without any, they are dropped.
class StatsSink {
public:
    virtual ~StatsSink() = default;

    virtual void Count(const std::string& action, StatsProps props) = 0;

    // Milestones that the attribution of the install hears of as well.
    virtual void OnWaveStarted() {}
    virtual void OnWaveWon(bool /*isBoss*/, int /*waveNumber*/) {}
    virtual void OnStageCompleted(int /*stageNumber*/) {}
};

// Counts what happens, from any floor: Stats::Count(StatsAction::tower_placed, StatsProp::level, 3);
// Counting never throws.
struct Stats : StatsTaxonomy {
    static void Count(StatsAction action, StatsProps props = {});

    template <class... More>
    static void Count(StatsAction action, StatsProp prop, StatsValue value, More&&... more) {
        StatsProps props;
        Add(props, prop, std::move(value), std::forward<More>(more)...);
        Count(action, std::move(props));
    }

    static void AddOrOverwriteProperty(StatsProps& props, StatsProp prop, StatsValue value);

    static void LogWaveStart(bool isBoss, int waveNumber);
    static void LogWaveWon(bool isBoss, int waveNumber);
    static void LogWaveLost(bool isBoss, int waveNumber);
    static void LogStageCompleted(int stageNumber);

    // Borrowed: whoever sets it takes it back before it goes.
    static inline StatsSink* Sink = nullptr;

private:
    static void Add(StatsProps&) {}
    template <class... More>
    static void Add(StatsProps& props, StatsProp prop, StatsValue value, More&&... more) {
        AddOrOverwriteProperty(props, prop, std::move(value));
        Add(props, std::forward<More>(more)...);
    }
};

}
