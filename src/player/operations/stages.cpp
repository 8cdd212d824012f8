/*
 * Prepares a player's record for play and answers where the player stands in the chain of stages
 * and waves. SetupGame must run first, because it creates the stage chain that the wave number
 * methods read. Wave indexes count from 0 within a stage, while wave numbers count from 1 across
 * stages; the methods here turn the former into the latter.
 */
#include <algorithm>

#include "content/templates/known_ets.h"
#include "player/player.h"
#include "player/record_values.h"
#include "player/rules/chest_cooldown_utils.h"
#include "player/stage_chain.h"
#include "runtime/texts/loc.h"
#include "schema/content/entity_template.pb.h"
#include "schema/player/player.pb.h"

namespace Zedoza::Game {

void Player::SetupGame() {
    // Must be read before BuildFirstBoard, which sets the stage etid and so ends the state that
    // marks a new player.
    const bool isNew = record_->cur_stage_etid() == 0;
    stages_ = std::make_unique<StageChain>(*this);
    SetupTowers();
    if (isNew) BuildFirstBoard();
    FitToContent();
}

// Meant for an empty record only: the loops append cells, slots and placements to whatever is
// there, so a second run would double them.
void Player::BuildFirstBoard() {
    record_->set_cur_stage_etid(KnownETs::FirstStageEtid);
    // Indexes start at 0, so -1 says that no wave is completed yet.
    record_->set_last_completed_wave_index(-1);
    record_->set_min_merge_level(1);

    // A utility type without a template gives 0, and its loop then adds nothing.
    const auto startingValue = [&](schema::TowerUtilityType type) {
        const schema::EntityTemplate* utility = GetUtilityByType(type);
        return utility ? utility->components().tower_utilities().starting_value() : 0;
    };
    for (int i = startingValue(schema::MergeBoardSlot); i > 0; --i) record_->add_mb_cell_states();
    for (int i = startingValue(schema::PowerUpSlot); i > 0; --i) record_->add_power_up_slot_states();
    for (int i = GeneralConfig().starting_towers(); i > 0; --i) record_->add_tower_placement_states();

    UnlockItem(KnownETs::FirstTowerEtid);
    ChestCooldownUtils::InitializePlayer(*this);
}

// A record without a stage yet is treated as being on the first one. The result is null if the
// template is missing or is no stage, so callers have to check it.
const schema::StageComponent* Player::CurStage() const {
    const std::int32_t etid = record_->cur_stage_etid();
    const schema::EntityTemplate* et = GetEntityTemplateById(etid ? etid : KnownETs::FirstStageEtid);
    return et && et->components().has_stage() ? &et->components().stage() : nullptr;
}

// Counts from 1, leaving 0 for a stage that is not in the chain.
std::int32_t Player::CurStageIndex() const {
    const auto stage = stages_->Find(record_->cur_stage_etid());
    return stage == stages_->end() ? 0 : static_cast<std::int32_t>(stage - stages_->begin()) + 1;
}

bool Player::IsMapEnabled() const { return IsFeatureUnlocked(KnownETs::MapFeature); }

// With a stage start of 20, index 4 and 3 extra waves, the number is 4 + 3 + 20 + 1 = 28.
std::int32_t Player::GetWaveNumberFromWaveIndexAndExtraWaveIndex(std::int32_t waveIndex,
                                                                 std::int32_t extraWaveIndex) const {
    return waveIndex + extraWaveIndex + GetCurStageWaveNumbers().start + 1;
}

std::int32_t Player::GetWaveNumberFromWaveIndex(std::int32_t waveIndex) const {
    return GetWaveNumberFromWaveIndexAndExtraWaveIndex(waveIndex, stages_->ExtraWaveIndex(waveIndex));
}

std::int32_t Player::CurWaveNumber() const { return GetWaveNumberFromWaveIndex(record_->cur_wave_index()); }

// The wave after the last one completed counts as reached: with 40 completed in all and the
// current wave at 12, the result is 41.
std::int32_t Player::HighestWaveNumber() const {
    return std::max(CurWaveNumber(), record_->waves_completed_all_time() + 1);
}

std::string Player::CurWaveString() const {
    return Loc::alize("wave_id", {{"wave", std::to_string(CurWaveNumber())}});
}

Player::WaveNumbers Player::GetCurStageWaveNumbers() const {
    return GetStageWaveNumbers(record_->cur_stage_etid());
}

Player::WaveNumbers Player::GetStageWaveNumbers(std::int32_t stageEtid) const {
    const auto stage = stages_->Find(stageEtid);
    return stage == stages_->end() ? WaveNumbers() : WaveNumbers(stage->start, stage->end);
}

const schema::WaveConfig* Player::GetWaveConfig(std::int32_t waveIndex) const {
    const schema::StageComponent* stage = CurStage();
    if (!stage || waveIndex < 0 || waveIndex >= stage->waves_size()) return nullptr;
    return &stage->waves(waveIndex);
}

// An index without a wave, such as 10 in a stage of 10 waves, counts as a boss wave too.
bool Player::IsBossWave(std::int32_t waveIndex) const {
    const schema::WaveConfig* wave = GetWaveConfig(waveIndex);
    return !wave || wave->is_boss_wave();
}

bool Player::IsStageComplete(std::int32_t stageEtid) const {
    return ValueOr(record_->completed_stages(), stageEtid, false);
}

// Only there: who comes back to the stage from the map begins far before that boss.
bool Player::LostBossWave() const {
    return !IsStageComplete(record_->cur_stage_etid()) &&
           record_->last_completed_wave_index() == record_->cur_wave_index() &&
           IsBossWave(record_->last_completed_wave_index() + 1);
}

// Nothing before wave 50, then a step at every fiftieth wave, each worth one scroll more than the
// last: 50 to 99 give 1, 100 to 149 give 3, and 150 to 199 give 6.
std::int32_t Player::CalcPrestigeScrolls() const {
    const std::int32_t wave = stages_->FurthestWaveNumber();
    if (wave < 50) return 0;
    // Adding 49 before dividing rounds up, and the cap at 99 makes this 0 for the first step. For
    // wave 100 it is (1 + 49) / 50 = 1, and the sum below is 2 * 3 / 2 = 3.
    const std::int32_t fiftiesPast = (wave - std::min(wave, 99) + 49) / 50;
    return (fiftiesPast + 1) * (fiftiesPast + 2) / 2;
}

}
