/*
 * Holds the features open now against those open at the last count, and throws when one has shut
 * for the same player. Only features whose unlock requirements are all about waves are watched.
 */
#include "play/monkey/gates.h"

#include <algorithm>
#include <stdexcept>

#include "common/texts/text.h"
#include "content/configuration/feature_manager.h"
#include "player/player.h"
#include "runtime/game_state.h"
#include "runtime/service_locator.h"
#include "schema/content/entity_template.pb.h"

namespace Zedoza::Game {

// Others go by what a service says, too.
static bool OpensWithWaves(const schema::EntityTemplate& feature) {
    const auto& unlock = feature.components().feature().requirements().unlock();
    // True for an empty list too, so a feature without requirements is watched as well.
    return std::ranges::all_of(unlock, [](const schema::Requirement& requirement) {
        return requirement.requirement_type() == schema::WaveReachedRequirement ||
               requirement.requirement_type() == schema::WaveNumberRequirement;
    });
}

void Gates::Count() {
    // Leaves open_ alone while there is no player, so the last count still holds after a restart.
    if (!GameState::Player || !ServiceLocator::Features) return;
    const auto before = std::exchange(open_, {});
    std::string shut;
    for (const schema::EntityTemplate* feature :
         GameState::Player->GetEntityTemplatesByTag(schema::Feature)) {
        if (!OpensWithWaves(*feature)) continue;
        const std::int32_t etid = feature->entity_template_id();
        if (ServiceLocator::Features->IsFeatureUnlocked(etid)) open_.insert(etid);
        else if (before.contains(etid)) shut += Text(" ", GameState::Player->GetEntityTemplateName(etid));
    }
    // Both members are renewed before the throw, so a shut feature is reported once. Another
    // player may rightly have less open.
    const bool isAnotherPlayer = std::exchange(playerId_, GameState::Player->Id()) != GameState::Player->Id();
    if (!shut.empty() && !isAnotherPlayer) throw std::runtime_error(Text("What was open has shut:", shut));
}

}
