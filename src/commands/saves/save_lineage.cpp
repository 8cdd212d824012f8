#include "commands/saves/save_lineage.h"

#include <algorithm>

#include "player/record_values.h"
#include "schema/player/player.pb.h"

namespace Zedoza::Game::SaveLineage {

namespace {

constexpr int MostRuns = 100;

constexpr auto SaveVersionOf = [](const auto& run) { return run.second; };

void ForgetOldest(schema::Player& record) {
    while (record.save_runs_size() > MostRuns) {
        const auto oldest = std::ranges::min_element(record.save_runs(), {}, SaveVersionOf);
        record.mutable_save_runs()->erase(std::string(oldest->first));
    }
}

}

void CountSave(schema::Player& record, const std::string& run) {
    record.set_save_version(record.save_version() + 1);
    (*record.mutable_save_runs())[run] = record.save_version();
    ForgetOldest(record);
}

bool Holds(const schema::Player& record, const schema::Player& other) {
    // Older games named no runs.
    if (record.save_runs().empty() || other.save_runs().empty())
        return record.save_version() >= other.save_version() &&
               ToDateTime(record.last_save_date()) >= ToDateTime(other.last_save_date());
    // Whoever went on from its latest run has all that came before. A run that was forgotten meanwhile counts
    // as unknown: that costs a copy, while the opposite mistake would cost what was bought in it.
    const auto latest = std::ranges::max_element(other.save_runs(), {}, SaveVersionOf);
    const auto known = record.save_runs().find(latest->first);
    return known != record.save_runs().end() && known->second >= other.save_version();
}

void Absorb(schema::Player& record, const schema::Player& other) {
    record.set_save_version(std::max(record.save_version(), other.save_version()));
    record.set_next_tower_id(std::max(record.next_tower_id(), other.next_tower_id()));
    for (const auto& [run, saveVersion] : other.save_runs()) {
        std::int32_t& known = (*record.mutable_save_runs())[run];
        known = std::max(known, saveVersion);
    }
    ForgetOldest(record);
}

}
