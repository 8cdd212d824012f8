/*
 * Puts the player at a chosen wave and fills in the progress, rewards, upgrades and towers that go
 * with it. ProgressWaves writes the standing first, then pays the grants of the waves won, and the
 * two helpers work from the result. The order counts: SpendOnUpgrades needs the granted resources,
 * and ReplaceTowers reads the minimum merge level and the slots that upgrades may just have
 * raised.
 */
#include <algorithm>
#include <cmath>

#include "common/numbers/integer.h"
#include "player/grant_context.h"
#include "player/player.h"
#include "player/random_manager.h"
#include "player/rules/grant_manager.h"
#include "player/stage_chain.h"
#include "runtime/clock/game_time.h"
#include "schema/content/entity_template.pb.h"
#include "schema/player/player.pb.h"

namespace Zedoza::Game {

namespace {

// Ends the spending when content has an upgrade that is free and has no last level.
constexpr int MaxUpgrades = 10'000;

}

void Player::ProgressWaves(std::int32_t waveNumber) {
    // Standing at wave 8 means that 7 are won. Numbers below 1 count as none won, and high ones
    // stop at the length of the chain.
    const std::int32_t wonWaves = std::clamp(waveNumber - 1, 0, stages_->CountWaves());
    record_->set_boss_waves_defeated(record_->boss_waves_defeated() + stages_->CountBosses(wonWaves));
    const auto stage = stages_->FindByWave(waveNumber);
    if (stage == stages_->end()) return;

    // In a stage that starts after 5 waves, wave 8 gives index 7 - 5 = 2, with 1 as the last
    // completed. On a stage's first wave the last completed index is -1.
    const std::int32_t waveIndex = wonWaves - stage->start;
    record_->set_cur_stage_etid(stage->etid);
    record_->set_cur_wave_index(waveIndex);
    record_->set_last_completed_wave_index(waveIndex - 1);
    record_->clear_waves_won_on_shorter_road();
    record_->set_waves_completed_all_time(HighestWaveNumber() - 1);
    // Rebuilt from nothing, so that after a jump back the target stage and later ones don't remain
    // complete.
    record_->clear_completed_stages();
    for (auto passed = stages_->begin(); passed != stage; ++passed)
        (*record_->mutable_completed_stages())[passed->etid] = true;

    GrantList grants;
    for (const schema::WaveConfig* wave : stages_->FirstWaves(wonWaves))
        grants.MergeFrom(wave->wave_complete_grants());
    GrantManager::ProcessGrants(grants, *this, GameTime::Now(), GrantContextType::ProgressWaves);
    SpendOnUpgrades();
    ReplaceTowers();
}

void Player::SpendOnUpgrades() {
    std::vector<std::int32_t> candidates;
    for (const schema::EntityTag tag : {schema::TowerUtilities, schema::PowerUp, schema::Tower})
        for (const schema::EntityTemplate* item : GetEntityTemplatesByTag(tag))
            candidates.push_back(item->entity_template_id());

    // Each pass either upgrades an item or removes one from the list, so the loop ends when
    // nothing is affordable or the limit is reached.
    for (int upgrades = 0; !candidates.empty() && upgrades < MaxUpgrades;) {
        const auto chosen = candidates.begin() + Random().RollExclusive(0, std::ssize(candidates));
        if (SpendUpgradeCosts(*chosen)) {
            IncreaseUpgradeLevel(*chosen);
            ++upgrades;
        } else {
            // Balances just fall during this loop, so an item that fails once is not tried again.
            // The iterator is rolled anew on the next pass, as erasing invalidates it.
            candidates.erase(chosen);
        }
    }
}

void Player::ReplaceTowers() {
    // At wave 60 this is 60 / 6 + 6 = 16.
    const std::int32_t highestMergeLevel = RoundToInt(CurWaveNumber() / 6.0f + 6);
    // Adds a finished tower to the record and answers its id for the slot to store. An index of -1
    // means that the tower doesn't stand in that kind of place.
    const auto makeTower = [&](int cell, int placement) {
        schema::TowerState tower;
        tower.set_tower_etid(GetRandomTowerEtid());
        tower.set_tower_id(GetUniqueTowerId());
        // The upper end never falls below the lower: a minimum of 20 against a highest level of 16
        // gives 20 to 20.
        tower.set_merge_level(Random().RollInclusive(
            record_->min_merge_level(), std::max(record_->min_merge_level(), highestMergeLevel)));
        tower.set_mb_cell_index(cell);
        tower.set_tower_placement_index(placement);
        return AddTowerState(std::move(tower)).tower_id();
    };

    ClearTowers();
    // Bounded by both the states in the record and the places that the current stage offers, so
    // neither is overrun.
    for (int i = 0; i < std::min(record_->tower_placement_states_size(), GetMaxTowerPlacements()); ++i)
        record_->mutable_tower_placement_states(i)->set_placed_tower_id(makeTower(-1, i));
    for (int i = 0; i < std::min(record_->mb_cell_states_size(), GetMaxMergeBoardSlots()); ++i)
        record_->mutable_mb_cell_states(i)->set_placed_tower_id(makeTower(i, -1));
}

}
