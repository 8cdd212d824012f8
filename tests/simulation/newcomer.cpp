/*
 * Chooses one move at a time from what the battle shows and makes it through the Finger, then lets
 * time pass. Moves are tried in a fixed order: fill a free placement, merge, swap in a better
 * tower, clear the merge board, buy. Every choice is made afresh from the current state; only
 * isMakingRoom_ is carried from one move to the next.
 */
#include "simulation/newcomer.h"

#include <algorithm>
#include <limits>

#include "commands/battle/tower_commands.h"
#include "player/player.h"
#include "schema/content/entity_template.pb.h"
#include "schema/player/player.pb.h"
#include "simulation/state/game_loop_state.h"

namespace Zedoza::Game {

// Cell -1 means that the tower isn't on the merge board but on a placement.
static bool IsWaiting(const TowerInfo& tower) { return tower.State()->mb_cell_index() != -1; }

// Also whom somebody in the wave conjures.
static bool IsInWave(const Player& player, schema::EnemyType type) {
    const auto find = [&](std::int32_t etid) -> const schema::EnemyComponent& {
        return player.GetEntityTemplateById(etid)->components().enemy();
    };
    const auto& enemies = player.GetWaveConfig(player.Record().cur_wave_index())->enemies();
    return std::ranges::any_of(enemies, [&](const auto& entry) {
        // Looks one step deep: whoever is conjured by a conjured enemy isn't found. A spell_etid
        // of 0 means that nobody is conjured.
        const schema::EnemyComponent& enemy = find(entry.etid());
        return enemy.enemy_type() == type ||
               (enemy.spell_etid() && find(enemy.spell_etid()).enemy_type() == type);
    });
}

bool Newcomer::Act() {
    if (finger_.State().waveState == WaveState::PendingPlayerInput) finger_.TapContinueButton();
    // The || stops at the first move that succeeds, so there is at most one for each wait. Buy
    // comes last, and isn't reached while room is being made.
    const bool hasMoved = Place() || Merge() || Exchange() || MakeRoom() || Buy();
    finger_.Wait(secondsBetweenActions_);
    return hasMoved;
}

bool Newcomer::Place() {
    const TowerInfo* best = FindBestInWaiting();
    if (!best) return false;
    const auto& placements = finger_.ActivePlayer().Record().tower_placement_states();
    const auto free =
        std::ranges::find_if(placements, [](const auto& p) { return p.placed_tower_id().empty(); });
    if (free == placements.end()) return false;
    // The same index is used for the player's placement states and the battle's placement infos,
    // so both must keep the same order.
    const auto index = free - placements.begin();
    finger_.Drag(best->boardPosition, finger_.State().ActivePlayerInfo().towerPlacementInfos[index].position);
    return true;
}

bool Newcomer::Merge() {
    const auto& towers = finger_.State().activeTowerInfos;
    // Whoever stays may stand anywhere, but only waiting towers are dragged, so a merge never
    // empties a placement. It returns right after the drag, before the list is read again.
    for (const auto& stays : towers)
        for (const auto& leaves : towers)
            if (IsWaiting(*leaves) &&
                MergeTowersCommand::CanMerge(finger_.ActivePlayer(), stays->towerId, leaves->towerId)) {
                finger_.Drag(leaves->boardPosition, stays->boardPosition);
                return true;
            }
    return false;
}

bool Newcomer::Exchange() {
    const TowerInfo* best = FindBestInWaiting();
    // Takes the first placed tower that is worth less, not the weakest: a waiting 3 goes to a 2
    // that comes before a 1.
    for (const auto& tower : finger_.State().activeTowerInfos)
        if (best && !IsWaiting(*tower) && Worth(*tower) < Worth(*best)) {
            finger_.Drag(best->boardPosition, tower->boardPosition);
            return true;
        }
    return false;
}

// A single free place would only ever bring towers without a match.
bool Newcomer::MakeRoom() {
    constexpr int EnoughPlaces = 4;
    const auto& towers = finger_.State().activeTowerInfos;
    const auto waiting = std::ranges::count_if(towers, [](const auto& tower) { return IsWaiting(*tower); });
    const auto freePlaces = finger_.ActivePlayer().Record().mb_cell_states_size() - waiting;
    // Starts at no free place and goes on until four are free, so that it doesn't stop after a
    // single tower. With 10 cells it begins at 10 waiting towers and ends at 6.
    isMakingRoom_ = freePlaces == 0 || (isMakingRoom_ && freePlaces < EnoughPlaces);
    if (!isMakingRoom_) return false;

    // Placed towers count as the highest level, so a waiting one is found first. On a board of at
    // least four cells somebody is waiting whenever fewer than four are free.
    const auto weakest = std::ranges::min_element(towers, {}, [](const auto& tower) {
        return IsWaiting(*tower) ? tower->State()->merge_level() : std::numeric_limits<int>::max();
    });
    const auto& buyButton = finger_.State().ActivePlayerInfo().stage->buy_button_position();
    finger_.Drag((*weakest)->boardPosition, {buyButton[0], buyButton[1]});
    return true;
}

bool Newcomer::Buy() {
    const bool canBuy = BuyTowerCommand::CanBuy(finger_.ActivePlayer());
    if (canBuy) finger_.TapBuyButton();
    return canBuy;
}

// Whoever aims only at flyers, or only at walkers, is of no use in a wave without them.
int Newcomer::Worth(const TowerInfo& tower) {
    const schema::TowerComponent& kind = *tower.Component();
    const bool isIdle = kind.restrict_target_type() && !IsInWave(finger_.ActivePlayer(), kind.target_type());
    return isIdle ? 0 : tower.State()->merge_level();
}

const TowerInfo* Newcomer::FindBestInWaiting() {
    const TowerInfo* best = nullptr;
    // Starting from 0 leaves out towers that are worth nothing in this wave. Of equals, the first
    // stays.
    for (const auto& tower : finger_.State().activeTowerInfos)
        if (IsWaiting(*tower) && Worth(*tower) > (best ? Worth(*best) : 0)) best = tower.get();
    return best;
}

}
