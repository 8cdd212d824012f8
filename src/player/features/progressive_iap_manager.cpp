/*
 * Works out from the clock and the player's record whether the repeating offer is open and which
 * step comes next. GetEventInfo places a time in a window, GetState picks the saved state or
 * builds a fresh one for that window, and GetItems and GetNextItem read the steps through that
 * state. Nothing here writes to the record.
 */
#include "player/features/progressive_iap_manager.h"

#include "content/requirements/requirement_manager.h"
#include "content/templates/components.h"
#include "content/templates/known_ets.h"
#include "player/features/cycles.h"
#include "player/player.h"
#include "player/record_values.h"
#include "runtime/clock/game_time.h"
#include "schema/content/entity_template.pb.h"
#include "schema/player/player.pb.h"

namespace Zedoza::Game {

bool ProgressiveIapManager::IsUnlocked(const Player& player) {
    return player.IsFeatureUnlocked(KnownETs::FeatureProgressiveIAP);
}

bool ProgressiveIapManager::IsActive(const Player& player, DateTime time) {
    return IsUnlocked(player) && GetEventInfo(player, time).isActive;
}

bool ProgressiveIapManager::IsComplete(const Player& player) {
    // A list without items counts as complete at once, as 0 >= 0.
    return IsActive(player) && GetState(player).index() >= GetItems(player).size();
}

ProgressiveIapManager::EventInfo ProgressiveIapManager::GetEventInfo(const Player& player, DateTime time) {
    const schema::ProgressiveIapComponent& config = GetConfig(player);
    const std::int64_t now = time.UnixSeconds();
    const std::int64_t period = config.duration() + config.cooldown();
    // A config left at its defaults has a period of 0, which can't repeat, so the offer stays
    // shut.
    if (period < 1 || now < config.start_timestamp()) return {false, config.start_timestamp()};

    const std::int64_t start = GetCycleStart(now, config.start_timestamp(), period);
    const std::int64_t end = start + config.duration();
    // With a duration of 100 and a cooldown of 50, a window that starts at 1000 is open through
    // 1100; 1101 gives the next start, 1150.
    return now <= end ? EventInfo{true, end} : EventInfo{false, start + period};
}

const schema::ProgressiveIapComponent& ProgressiveIapManager::GetConfig(const Player& player) {
    return ComponentsOf(player, KnownETs::FeatureProgressiveIAP).progressive_iap();
}

schema::ProgressiveIapState ProgressiveIapManager::GetState(const Player& player, DateTime time) {
    const schema::ProgressiveIapState& saved = player.Record().progressive_iap_state();
    // While the saved state lasts, its list stays the player's, even if the requirements would now
    // choose another.
    if (time < ToDateTime(saved.ends_at())) return saved;
    schema::ProgressiveIapState state;
    state.set_list_index(GetItemListIndex(player, time));
    state.mutable_ends_at()->set_seconds(GetEventInfo(player, time).nextTimestamp);
    return state;
}

const ProgressiveIapManager::Items& ProgressiveIapManager::GetItems(const Player& player, DateTime time) {
    const auto& lists = GetConfig(player).item_lists();
    const std::int32_t index = GetState(player, time).list_index();
    // A saved index may not fit the present content; the shared default instance then gives an
    // empty list that is valid to return by reference.
    return (index >= 0 && index < lists.size() ? lists[index]
                                               : schema::ProgressiveIapItemList::default_instance())
        .items();
}

std::int32_t ProgressiveIapManager::GetItemListIndex(const Player& player, DateTime time) {
    const auto& lists = GetConfig(player).item_lists();
    for (int i = 0; i < lists.size(); ++i)
        if (RequirementManager::CheckRequirements(lists[i].requirements(), player, time)) return i;
    return 0;
}

const schema::ProgressiveIapItem* ProgressiveIapManager::GetNextItem(const Player& player, DateTime time) {
    if (!IsActive(player, time)) return nullptr;
    const schema::ProgressiveIapState state = GetState(player, time);
    // In a window's last second every state is stale, and the first step could be had again and again.
    if (time >= ToDateTime(state.ends_at())) return nullptr;
    const Items& items = GetItems(player, time);
    // Points into the content, not into the local state, so it outlives this call.
    return state.index() >= 0 && state.index() < items.size() ? &items[state.index()] : nullptr;
}

bool ProgressiveIapManager::IsNextItemFree(const Player& player) {
    const schema::ProgressiveIapItem* next = GetNextItem(player);
    return next && !next->iap_etid();
}

}
