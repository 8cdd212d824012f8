/*
 * Times the save of a player whose record has grown for a year. LiveAYear fills the record once,
 * then each round suspends the simulation manager under the clock and steps the game outside it.
 * The counters give the median time and the size of the packed record.
 */
#include "client/measuring.h"
#include "commands/pipeline/simulation_manager.h"
#include "commands/saves/saved_copy.h"
#include "common/guid.h"
#include "player/player.h"
#include "runtime/service_locator.h"
#include "schema/content/entity_template.pb.h"
#include "schema/player/player.pb.h"

namespace Zedoza::Game {

// What piles up in the record of somebody who plays every day and misses nothing.
static void LiveAYear(Player& player) {
    player.ProgressWaves(80);
    schema::Player& record = player.Record();
    for (const auto tag : {schema::Tower, schema::PowerUp, schema::TowerUtilities})
        for (const schema::EntityTemplate* owned : player.GetEntityTemplatesByTag(tag)) {
            (*record.mutable_unlocked_items())[owned->entity_template_id()] = true;
            (*record.mutable_upgrade_levels())[owned->entity_template_id()] = 2;
        }
    // Four categories of 50 samples make 200 records, whose values run from 12.34 to 61.34 in each
    // category.
    for (const char* category : {"rewarded", "interstitial", "banner", "app_open"})
        for (int sample = 0; sample < 50; ++sample) {
            schema::AdRevenueRecord& advert = *(*record.mutable_ad_revenue_records())[category].add_records();
            advert.set_observed_cpm(12.34f + sample);
            *advert.mutable_recorded_on() = record.last_save_date();
        }

    std::int64_t id = 1'000'000'000;
    // Raises the id that the loops below share, so entries made after a call belong to the event
    // just finished. It runs 365 times for the days and 104 times for the weeks, which ends at
    // 1000000469.
    const auto finishEvent = [&] {
        record.add_claimed_event_rewards(++id);
        (*record.mutable_flags())[Text(id, "_OverSeen")] = 1;
    };
    for (int day = 0; day < 365; ++day) {
        finishEvent();
        // A new GUID each time keeps the 1095 entries of the year different, though three of them
        // share an id.
        for (int help = 0; help < 3; ++help) record.add_recent_requests_clicked(Text(NewGuid(), "-", id));
    }
    for (int week = 0; week < 52; ++week) {
        // Two events a week come on top of the daily ones. The entries below take the id of the
        // second.
        finishEvent();
        finishEvent();
        (*record.mutable_claimed_event_reward_thresholds())[id] = 5;
        record.add_seen_motds(id);
        record.add_rewarded_motds(id);
        record.add_applied_promotion_codes(Text("WEEK", week));
        // The week is the key, so the year leaves 52 rewards with two grants each.
        schema::ClaimedLeagueReward& reward = (*record.mutable_league_rewards())[week];
        reward.set_season(week);
        reward.set_position(3);
        for (const std::int32_t etid : {49774, 49777}) {
            schema::Grant& grant = *reward.add_resource_grants();
            grant.set_grant_subject_id(etid);
            grant.set_grant_amount(20);
        }
    }
}

// All that the frame waits for: the file is on the disk, and the cloud's copy on its way.
static void SaveAYearOldPlayer(benchmark::State& state) {
    MeasuredGame game;
    game.Given(LiveAYear);
    std::vector<double> saves;
    for (auto _ : state) {
        saves.push_back(Milliseconds([] { ServiceLocator::SimulationManager->Suspend(); }));
        game.Step();
    }
    state.counters["ms"] = Median(saves);
    // In thousands of bytes, not in units of 1024.
    state.counters["kb"] = PackPlayer(game.ActivePlayer().Record()).size() / 1e3;
}
BENCHMARK(SaveAYearOldPlayer)->Iterations(40);

}
