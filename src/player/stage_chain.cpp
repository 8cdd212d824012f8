/*
 * Lays the linked stages out as one list, each with the count of waves before it and with it, so
 * that a place in a stage and a wave number along the whole road can be turned into each other.
 * The constructor follows the links once; the other methods combine the list with the player's
 * record, which they read afresh at each call. The list must never be empty, since the last stage
 * is read without a check.
 */
#include "player/stage_chain.h"

#include <algorithm>

#include "content/templates/components.h"
#include "content/templates/known_ets.h"
#include "player/player.h"
#include "runtime/logging/logger.h"
#include "schema/content/entity_template.pb.h"
#include "schema/player/player.pb.h"

namespace Zedoza::Game {

static const Logger log("Zedoza.Game.StageChain");

StageChain::StageChain(const Player& player) : player_(&player) {
    std::int32_t etid = KnownETs::FirstStageEtid;
    do {
        if (!player.GetEntityTemplateById(etid)) log.Error("There is no stage with the etid: ", etid);
        const schema::StageComponent& stage = ComponentsOf(player, etid).stage();
        // CountWaves reads the last stage, so the first one needs its own case. Stages of 10 and
        // 15 waves get 0 to 10 and 10 to 25.
        const std::int32_t start = stages_.empty() ? 0 : CountWaves();
        stages_.push_back({etid, start, start + stage.waves_size()});
        etid = stage.next_stage_etid();
    } while (etid != 0 && Find(etid) == end());
    // The loop ends at a zero id or at a stage already listed, so an id left over means a circle.
    if (etid != 0) log.Error("The chain of stages comes back to the stage ", etid);
}

StageChain::StageChain(const Player& player, Stages stages) : player_(&player), stages_(std::move(stages)) {}

StageChain::Stages::const_iterator StageChain::Find(std::int32_t stageEtid) const {
    return std::ranges::find(stages_, stageEtid, &Stage::etid);
}

StageChain::Stages::const_iterator StageChain::FindByWave(std::int32_t waveNumber) const {
    // Wave numbers count from 1 here: with ends at 10 and 25, wave 10 is in the first stage and
    // wave 11 in the second. A number beyond the last end gives end().
    return std::ranges::find_if(stages_, [=](const Stage& stage) { return stage.end >= waveNumber; });
}

std::vector<const schema::WaveConfig*> StageChain::FirstWaves(std::int32_t count) const {
    std::vector<const schema::WaveConfig*> waves;
    for (const Stage& stage : stages_)
        for (const schema::WaveConfig& wave : ComponentsOf(*player_, stage.etid).stage().waves()) {
            // Stops at the count, or returns fewer when the road is shorter; CountBosses relies on
            // that. The pointers lead into the content and are no copies.
            if (std::ssize(waves) >= count) return waves;
            waves.push_back(&wave);
        }
    return waves;
}

std::int32_t StageChain::CountBosses(std::int32_t wonWaves) const {
    const std::vector<const schema::WaveConfig*> waves = FirstWaves(wonWaves);
    const auto bosses = std::ranges::count_if(waves, &schema::WaveConfig::is_boss_wave);
    const bool returnsAsBoss = !waves.empty() && waves.back()->is_boss_wave();
    // Wins beyond the road are rounds of its last wave. With 25 waves, bosses on 10 and 25, and 28
    // wins, that is 2 + (28 - 25) = 5. Up to 25 wins the difference is 0, so nothing is added
    // twice.
    return static_cast<std::int32_t>(bosses + (returnsAsBoss ? wonWaves - std::ssize(waves) : 0));
}

StageChain::Stages::const_iterator StageChain::FindOpen() const {
    return std::ranges::find_if_not(stages_,
                                    [this](const Stage& stage) { return player_->IsStageComplete(stage); });
}

std::int32_t StageChain::CountWonWaves() const {
    const auto open = FindOpen();
    // The saved index counts from 0 within the open stage: a start of 10 and an index of 4 make 15
    // won waves.
    return open == end() ? CountWaves() : open->start + player_->Record().last_completed_wave_index() + 1;
}

bool StageChain::IsFinalWave(std::int32_t waveIndex) const {
    const Stage& last = stages_.back();
    return player_->Record().cur_stage_etid() == last.etid && waveIndex == last.Waves() - 1;
}

bool StageChain::IsOnFinalWave() const { return IsFinalWave(player_->Record().cur_wave_index()); }

std::int32_t StageChain::ExtraWaveIndex(std::int32_t waveIndex) const {
    return IsFinalWave(waveIndex) ? player_->Record().extra_wave_counter() : 0;
}

std::int32_t StageChain::CurExtraWaveIndex() const {
    return ExtraWaveIndex(player_->Record().cur_wave_index());
}

std::int32_t StageChain::FurthestWaveNumber() const {
    const std::int32_t extraWaves = player_->Record().last_completed_extra_wave_index();
    // At least 1 is added, which names the wave after those won: 14 won give 15. With all 25 won
    // and an extra index of 4 it is 29. The current wave counts where it is further still.
    return std::max(player_->CurWaveNumber(), CountWonWaves() + std::max(extraWaves, 1));
}

}
