#include "player/final_wave.h"

#include "player/player.h"
#include "schema/content/stage.pb.h"
#include "schema/player/player.pb.h"

namespace Zedoza::Game {

bool IsOnFinalWave(const Player& player) {
    const schema::StageComponent* stage = player.CurStage();
    return stage && stage->next_stage_etid() == 0 &&
           player.Record().cur_wave_index() == stage->waves_size() - 1;
}

std::int32_t CurExtraWaveIndex(const Player& player) {
    return IsOnFinalWave(player) ? player.Record().extra_wave_counter() : 0;
}

}
