#include <algorithm>
#include <cmath>

#include "common/numbers/integer.h"
#include "content/templates/known_ets.h"
#include "player/grant_context.h"
#include "player/player.h"
#include "player/random_manager.h"
#include "player/record_values.h"
#include "player/rules/grant_manager.h"
#include "runtime/clock/game_time.h"
#include "schema/content/entity_template.pb.h"
#include "schema/player/player.pb.h"

namespace Zedoza::Game {

namespace {

// Ends the spending when content has an upgrade that is free and has no last level.
constexpr int MaxUpgrades = 10'000;

}

void Player::ProgressWaves(std::int32_t waveNumber) {
    GrantList grants;
    const auto winWaves = [&](const schema::StageComponent& stage, int count) {
        for (int i = 0; i < count; ++i) {
            const schema::WaveConfig& wave = stage.waves(i);
            if (wave.is_boss_wave()) record_->set_boss_waves_defeated(record_->boss_waves_defeated() + 1);
            grants.MergeFrom(wave.wave_complete_grants());
        }
    };

    std::int32_t stageEtid = KnownETs::FirstStageEtid;
    const schema::StageComponent* stage = FindStage(stageEtid);
    std::vector<std::int32_t> completed;
    while (stage && GetStageWaveNumbers(stageEtid).end < waveNumber) {
        winWaves(*stage, stage->waves_size());
        completed.push_back(stageEtid);
        const std::int32_t position = ValueOr(stageIndexByStage_, stageEtid, 0);
        stageEtid = stage->next_stage_etid();
        stage = ValueOr(stageIndexByStage_, stageEtid, 0) > position ? FindStage(stageEtid) : nullptr;
    }
    if (!stage) return;

    const std::int32_t waveIndex = std::max(waveNumber - GetStageWaveNumbers(stageEtid).start - 1, 0);
    winWaves(*stage, waveIndex);
    record_->set_cur_stage_etid(stageEtid);
    record_->set_cur_wave_index(waveIndex);
    record_->set_last_completed_wave_index(waveIndex - 1);
    record_->set_waves_completed_all_time(HighestWaveNumber() - 1);
    record_->clear_completed_stages();
    for (const std::int32_t etid : completed) (*record_->mutable_completed_stages())[etid] = true;
    GrantManager::ProcessGrants(grants, *this, GameTime::Now(), GrantContextType::ProgressWaves);
    SpendOnUpgrades();
    ReplaceTowers();
}

void Player::SpendOnUpgrades() {
    std::vector<std::int32_t> candidates;
    for (const schema::EntityTag tag : {schema::TowerUtilities, schema::PowerUp, schema::Tower})
        for (const schema::EntityTemplate* item : GetEntityTemplatesByTag(tag))
            candidates.push_back(item->entity_template_id());

    for (int upgrades = 0; !candidates.empty() && upgrades < MaxUpgrades;) {
        const auto chosen = candidates.begin() + Random().RollExclusive(0, std::ssize(candidates));
        if (SpendUpgradeCosts(*chosen)) {
            IncreaseUpgradeLevel(*chosen);
            ++upgrades;
        } else {
            candidates.erase(chosen);
        }
    }
}

void Player::ReplaceTowers() {
    const std::int32_t highestMergeLevel = RoundToInt(CurWaveNumber() / 6.0f + 6);
    const auto makeTower = [&](int cell, int placement) {
        schema::TowerState tower;
        tower.set_tower_etid(GetRandomTowerEtid());
        tower.set_tower_id(GetUniqueTowerId());
        tower.set_merge_level(Random().RollInclusive(
            record_->min_merge_level(), std::max(record_->min_merge_level(), highestMergeLevel)));
        tower.set_mb_cell_index(cell);
        tower.set_tower_placement_index(placement);
        return AddTowerState(std::move(tower)).tower_id();
    };

    ClearTowers();
    for (int i = 0; i < std::min(record_->tower_placement_states_size(), GetMaxTowerPlacements()); ++i)
        record_->mutable_tower_placement_states(i)->set_placed_tower_id(makeTower(-1, i));
    for (int i = 0; i < std::min(record_->mb_cell_states_size(), GetMaxMergeBoardSlots()); ++i)
        record_->mutable_mb_cell_states(i)->set_placed_tower_id(makeTower(i, -1));
}

}
