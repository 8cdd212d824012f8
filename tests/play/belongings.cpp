/*
 * Answers what the running game's player owns and what grants from the content would bring.
 * Nothing is kept between calls: each reads GameState::Player as it is then, so a player must be
 * loaded first.
 */
#include "play/belongings.h"

#include "content/templates/known_ets.h"
#include "player/player.h"
#include "runtime/clock/game_time.h"
#include "runtime/game_state.h"
#include "schema/content/entity_template.pb.h"
#include "schema/player/player.pb.h"

namespace Zedoza::Game {

int Held(std::int32_t resourceEtid) {
    return GameState::Player->GetResourceValue(resourceEtid, GameTime::Now(), true);
}

int Gems() { return Held(KnownETs::PremiumCurrency); }

double Coins() { return GameState::Player->GetBigResourceValue(KnownETs::Coins).ToDouble(); }

int Towers() { return GameState::Player->Record().tower_states_size(); }

int AmountIn(const GrantList& grants, std::int32_t resourceEtid) {
    // Several grants of one resource add up: 5 gems, 10 coins and 3 gems hold 8 gems. Without a
    // match the sum is 0.
    int amount = 0;
    for (const schema::Grant& grant : grants)
        if (grant.grant_subject_id() == resourceEtid) amount += grant.grant_amount();
    return amount;
}

int GemsIn(const GrantList& grants) { return AmountIn(grants, KnownETs::PremiumCurrency); }

int GemsIn(std::string_view product) {
    // The result is used unchecked, so the name must be one that the content knows.
    const auto* et = GameState::Player->GetEntityTemplateByNameThisIsExpensive(product);
    return GemsIn(et->components().iap().grants());
}

}
