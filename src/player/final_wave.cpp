/*
 * Tells whether a wave is the last of the last stage, which extra wave applies there, and how far
 * the player has come. The extra wave functions share IsFinalWave, which is false without a
 * current stage.
 */
#include "player/final_wave.h"

#include <algorithm>

#include "player/player.h"
#include "player/stage_chain.h"
#include "schema/content/stage.pb.h"
#include "schema/player/player.pb.h"

namespace Zedoza::Game {

static bool IsFinalWave(const Player& player, std::int32_t waveIndex) {
    const schema::StageComponent* stage = player.CurStage();
    return stage && stage->next_stage_etid() == 0 && waveIndex == stage->waves_size() - 1;
}

bool IsOnFinalWave(const Player& player) { return IsFinalWave(player, player.Record().cur_wave_index()); }

std::int32_t ExtraWaveIndex(const Player& player, std::int32_t waveIndex) {
    return IsFinalWave(player, waveIndex) ? player.Record().extra_wave_counter() : 0;
}

std::int32_t CurExtraWaveIndex(const Player& player) {
    return ExtraWaveIndex(player, player.Record().cur_wave_index());
}

std::int32_t FurthestWaveNumber(const Player& player) {
    const schema::Player& record = player.Record();
    const std::vector<std::int32_t> stages = StageChain(player);
    auto open =
        std::ranges::find_if_not(stages, [&](std::int32_t etid) { return player.IsStageComplete(etid); });
    // With all stages complete the last one is used, which relies on the chain having at least
    // one.
    if (open == stages.end()) --open;
    // With a start of 10 and a last index of 3, won is 14; the result is at least 15, or 18 after
    // 4 extra waves.
    const std::int32_t won = player.GetStageWaveNumbers(*open).start + record.last_completed_wave_index() + 1;
    return std::max(player.CurWaveNumber(), won + std::max(record.last_completed_extra_wave_index(), 1));
}

}
