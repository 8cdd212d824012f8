/*
 * Finds how far the player must get after a new beginning before the prestige gate opens again. It
 * tries growing numbers of waves against the gate's requirements, each time through a view that
 * pretends the new beginning has already happened. The player is only read, never changed.
 */
#include "player/rules/next_prestige.h"

#include "content/requirements/requirement_manager.h"
#include "content/templates/components.h"
#include "content/templates/known_ets.h"
#include "player/player.h"
#include "player/stage_chain.h"
#include "schema/content/entity_template.pb.h"

namespace Zedoza::Game {

namespace {

// The player as they will be so many waves past a new beginning.
class AfterPrestige final : public IGetRequirementsValue {
public:
    AfterPrestige(const Player& player, std::int32_t waves) : player_(player), waves_(waves) {}

    std::int32_t GetCurrentRequirementsValue(const schema::Requirement& requirement,
                                             DateTime time) const override {
        if (requirement.requirement_type() == schema::HasPrestiged) return 1;
        if (requirement.requirement_type() == schema::WavesPastPrestigeRequirement) return waves_;
        // A new beginning made now would be made at the furthest wave, so that is the wave the
        // pretended one carries.
        if (requirement.requirement_type() == schema::PrestigeWaveRequirement)
            return player_.Stages().FurthestWaveNumber();
        const auto composite =
            RequirementManager::GenericGetCurrentRequirementsValue(requirement, time, *this);
        return composite ? *composite : player_.GetCurrentRequirementsValue(requirement, time);
    }

private:
    const Player& player_;
    std::int32_t waves_;
};

}

std::int32_t WavesToNextPrestige(const Player& player) {
    constexpr std::int32_t Step = 10, Furthest = 2000;
    const schema::RequirementSet* gate =
        GetRequirements(ComponentsOf(player, KnownETs::PrestigeFeature).feature());
    // Goes up in tens, so a gate that needs 25 waves fails at 10 and 20 and gives 30. The answer
    // is never below 10, and a gate that stays shut ends the search at 2000 instead of looping
    // forever.
    std::int32_t waves = Step;
    while (waves < Furthest &&
           !RequirementManager::CheckUnlock(gate, AfterPrestige(player, waves), player.CommandTime))
        waves += Step;
    return waves;
}

}
