#include "play/belongings.h"

#include "content/templates/known_ets.h"
#include "player/player.h"
#include "runtime/clock/game_time.h"
#include "runtime/game_state.h"
#include "schema/player/player.pb.h"

namespace Zedoza::Game {

int Held(std::int32_t resourceEtid) {
    return GameState::Player->GetResourceValue(resourceEtid, GameTime::Now(), true);
}

int Gems() { return Held(KnownETs::PremiumCurrency); }

double Coins() { return GameState::Player->GetBigResourceValue(KnownETs::Coins).ToDouble(); }

int Towers() { return GameState::Player->Record().tower_states_size(); }

}
