#include "player/stage_chain.h"

#include <algorithm>

#include "content/templates/components.h"
#include "content/templates/known_ets.h"
#include "player/player.h"
#include "schema/content/entity_template.pb.h"

namespace Zedoza::Game {

std::vector<std::int32_t> StageChain(const Player& player) {
    std::vector<std::int32_t> chain;
    for (std::int32_t stageEtid = KnownETs::FirstStageEtid;
         stageEtid != 0 && std::ranges::find(chain, stageEtid) == chain.end();
         stageEtid = ComponentsOf(player, stageEtid).stage().next_stage_etid())
        chain.push_back(stageEtid);
    return chain;
}

}
