/*
 * Finds the player's piggy bank, by the template id saved in the record or, while that is 0, by
 * the first tagged template whose requirements hold now. Nothing here writes to the record.
 */
#include "player/features/piggy_bank.h"

#include "content/requirements/requirement_manager.h"
#include "content/templates/components.h"
#include "player/player.h"
#include "runtime/clock/game_time.h"
#include "schema/content/entity_template.pb.h"
#include "schema/player/player.pb.h"

namespace Zedoza::Game::PiggyBank {

const schema::EntityTemplate* GetEntityTemplate(const Player& player) {
    for (const schema::EntityTemplate* et : player.GetEntityTemplatesByTag(schema::PiggyBank))
        if (et->components().has_piggy_bank() &&
            RequirementManager::CheckRequirements(et->components().piggy_bank().requirements(), player,
                                                  GameTime::Now()))
            return et;
    return nullptr;
}

std::optional<schema::PiggyBankState> GetState(const Player& player) {
    schema::PiggyBankState state = player.Record().piggy_bank_state();
    // A saved id stays in force even when its template's requirements no longer hold.
    if (state.etid() != 0) return state;
    const schema::EntityTemplate* et = GetEntityTemplate(player);
    if (!et) return {};
    // The id goes into the copy only, so until one is saved the answer can change with the
    // requirements.
    state.set_etid(et->entity_template_id());
    return state;
}

const schema::PiggyBankComponent* GetComponent(const Player& player) {
    const auto state = GetState(player);
    if (!state) return nullptr;
    const schema::ComponentSet& components = ComponentsOf(player, state->etid());
    return components.has_piggy_bank() ? &components.piggy_bank() : nullptr;
}

}
