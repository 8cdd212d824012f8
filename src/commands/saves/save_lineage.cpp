#include "commands/saves/save_lineage.h"

#include <algorithm>

#include "player/record_values.h"
#include "schema/player/player.pb.h"

namespace Zedoza::Game::SaveLineage {

namespace {

constexpr int MostRuns = 100;

auto FindOldest(const schema::Player& record) {
    return std::ranges::min_element(record.save_runs(), {}, [](const auto& run) { return run.second; });
}

// What is older than all the runs that a full record names was forgotten there, and not unknown to it.
bool HasForgotten(const schema::Player& record, std::int32_t saveVersion) {
    return record.save_runs_size() >= MostRuns && saveVersion < FindOldest(record)->second;
}

void ForgetOldest(schema::Player& record) {
    while (record.save_runs_size() > MostRuns)
        record.mutable_save_runs()->erase(std::string(FindOldest(record)->first));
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
    return std::ranges::all_of(other.save_runs(), [&](const auto& run) {
        const auto known = record.save_runs().find(run.first);
        return known == record.save_runs().end() ? HasForgotten(record, run.second)
                                                 : known->second >= run.second;
    });
}

void Absorb(schema::Player& record, const schema::Player& other) {
    record.set_save_version(std::max(record.save_version(), other.save_version()));
    for (const auto& [run, saveVersion] : other.save_runs()) {
        std::int32_t& known = (*record.mutable_save_runs())[run];
        known = std::max(known, saveVersion);
    }
    ForgetOldest(record);
}

}
