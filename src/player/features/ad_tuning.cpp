/*
 * Puts a tuning through a chain of tests, from the game-wide switch to the wait since the last
 * forced presentation; the first refusal ends the chain and gives its reason. The overload that
 * takes only a template id picks the tuning, the next one adds the local player and both clocks,
 * and the last one does the testing on what it is given. The wait is read from the state that
 * RecordForcedPresentation writes, so a forced presentation that isn't recorded starts no wait.
 * The bucket methods are separate from this and only compare the player's progress with threshold
 * lists.
 */
#include "player/features/ad_tuning.h"

#include "common/texts/text.h"
#include "content/requirements/requirement_manager.h"
#include "content/templates/components.h"
#include "content/templates/known_ets.h"
#include "player/player.h"
#include "player/record_values.h"
#include "player/rules/spending.h"
#include "runtime/clock/game_time.h"
#include "runtime/device/real_time.h"
#include "runtime/game_constants.h"
#include "runtime/game_state.h"
#include "schema/content/entity_template.pb.h"
#include "schema/player/player.pb.h"

namespace Zedoza::Game {

using AdPromptResult = AdTuningComponent::AdPromptResult;

namespace {

constexpr std::int32_t StepsPerPrestige = 600;

// Only the ad bar's own tuning asks its feature; for all others the caller does.
bool IsLocked(const schema::AdTuningComponent& tuning, const Player& player, std::int32_t etid,
              DateTime time) {
    // The bar's tuning is known by its address, not its content: a copy of it would count as
    // another tuning and skip the unlock test.
    if (etid != KnownETs::MainAdBarEtid || &tuning != &player.AdBarTuning()) return false;
    return !RequirementManager::CheckUnlock(GetRequirements(ComponentsOf(player, etid).feature()), player,
                                            time);
}

// Either enough seconds or enough levels end the wait. With 300 seconds and 3 levels set, an ad
// may show after 120 seconds if 3 levels were played.
AdPromptResult CheckInterval(const schema::AdTuningComponent& tuning,
                             const schema::ForcedPresentationState& state, DateTime time) {
    // An entry in the map proves nothing, as ShouldShow creates an empty one by asking; only the
    // timestamp tells of a presentation.
    if (!state.has_last_forced_interstitial())
        return {true, "Showing ad since we never have for this user before"};

    const double seconds = ToSeconds(time - ToDateTime(state.last_forced_interstitial()));
    if (seconds >= tuning.seconds_between_force())
        return {true, Text("Showing ad - has been ", seconds, " seconds since we last forced an ad")};

    // A minimum of 0 turns the way by levels off. Without that test, 0 levels would already be
    // enough.
    const std::int32_t levels = state.levels_since_last_forced_interstitial();
    if (tuning.min_levels_between_force() > 0 && levels >= tuning.min_levels_between_force())
        return {true, Text("Showing ad - has been ", levels, " levels since we last forced")};
    return {false,
            Text("Ad was not shown because it has been too recently shown to this player ", seconds, "s")};
}

std::int32_t ThresholdAt(const std::vector<std::int32_t>& thresholds, std::size_t index,
                         std::int32_t otherwise) {
    return index < thresholds.size() ? thresholds[index] : otherwise;
}

}

AdPromptResult AdTuningComponent::ShouldShow(std::int32_t entityTemplateId) {
    const Player& player = *GameState::Player;
    const schema::EntityTemplate* et = player.GetEntityTemplateById(entityTemplateId);
    if (!et) return {false, "Entity Template was null"};
    // This answer comes before the ad switches are looked at, so they don't hold back a template
    // without a tuning.
    if (!et->components().has_ad_tuning()) return {true, "No AdTuning Component, assume permissive"};

    const schema::AdTuningComponent& tuning = et->components().ad_tuning();
    // The order of the experiments matters, as the first match wins. It replaces the template's
    // tuning whole, with no merging of fields.
    for (const schema::AdTuningComponent& experiment : tuning.experimental_tuning())
        if (RequirementManager::CheckRequirements(experiment.requirements(), player, GameTime::Now()))
            return ShouldShow(experiment, entityTemplateId);
    return ShouldShow(tuning, entityTemplateId);
}

AdPromptResult AdTuningComponent::ShouldShow(const schema::AdTuningComponent& tuning,
                                             std::int32_t entityTemplateId) {
    return ShouldShow(tuning, *GameState::Player, entityTemplateId, static_cast<float>(RealTime()),
                      GameTime::Now());
}

AdPromptResult AdTuningComponent::ShouldShow(const schema::AdTuningComponent& tuning, Player& player,
                                             std::int32_t entityTemplateId, float secondsSinceAppStart,
                                             DateTime currentTime) {
    // An internal tuning skips only these two switches; the unlock, the time since the start and
    // the wait still count.
    if (!tuning.is_internal()) {
        if (!GameConstants::AreAdsEnabled) return {false, "Ads aren't enabled by game constants"};
        if (AreAdsDisabled(player)) return {false, "Player had ads disabled"};
    }
    if (IsLocked(tuning, player, entityTemplateId, currentTime))
        return {false, "Player has not unlocked ads yet"};
    if (secondsSinceAppStart < static_cast<float>(tuning.min_seconds_since_app_start()))
        return {false, "Player has not played enough yet to encounter it"};
    if (!tuning.is_forced()) return {true, "Ad was not forced"};
    // The lookup adds an empty state for a new template, which is why the player can't be const
    // here.
    return CheckInterval(tuning, (*player.Record().mutable_forced_presentations())[entityTemplateId],
                         currentTime);
}

void RecordForcedPresentation(Player& player, std::int32_t entityTemplateId, DateTime time) {
    schema::ForcedPresentationState& state =
        (*player.Record().mutable_forced_presentations())[entityTemplateId];
    // Both values restart together: an old count of 5 levels would otherwise satisfy a minimum of
    // 3 at once.
    state.set_levels_since_last_forced_interstitial(0);
    *state.mutable_last_forced_interstitial() = ToTimestamp(time);
}

// Wave 20 after two prestiges makes 20 + 600 * 2 = 1220 steps.
std::int32_t GameAdTuning::GetSteps(const Player& player) {
    return player.CurWaveNumber() + StepsPerPrestige * player.Record().prestige_count();
}

// The backend's lists hold the thresholds at these very positions.
AdTuningEngagement GameAdTuning::GetEngagementLevel(const Player& player,
                                                    const std::vector<std::int32_t>& thresholds) {
    const std::int32_t levelsToday = player.Record().daily_levels_completed();
    // The bounds themselves belong to the lower bucket: without a list, 20 levels are Medium and
    // 21 are High.
    if (levelsToday > ThresholdAt(thresholds, 5, 20)) return AdTuningEngagement::High;
    return levelsToday > ThresholdAt(thresholds, 3, 10) ? AdTuningEngagement::Medium
                                                        : AdTuningEngagement::Low;
}

AdTuningProgression GameAdTuning::GetProgressionLevel(const Player& player,
                                                      const std::vector<std::int32_t>& thresholds) {
    const std::int32_t steps = GetSteps(player);
    // Each bound falls back by itself. A list of 30 entries gives the Medium bound, but the High
    // one is then 100.
    if (steps > ThresholdAt(thresholds, 50, 100)) return AdTuningProgression::High;
    return steps > ThresholdAt(thresholds, 25, 5) ? AdTuningProgression::Medium : AdTuningProgression::Low;
}

}
