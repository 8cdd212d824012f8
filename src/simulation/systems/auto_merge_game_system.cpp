/*
 * Plays for the player in four chores, each on its own cooldown: placing, merging, buying and
 * upgrading. Merging needs auto merge, the other three full automation. Initialize puts the
 * cooldowns at 0, so every chore is due in the first step of a battle.
 */
#include "simulation/systems/auto_merge_game_system.h"

#include <algorithm>

#include "commands/battle/tower_commands.h"
#include "commands/battle/upgrade_commands.h"
#include "player/player.h"
#include "schema/content/entity_template.pb.h"
#include "schema/player/player.pb.h"
#include "simulation/view/battle_view.h"

namespace Zedoza::Game {

constexpr float AutoBuyPeriod = 0.01f;  // seconds

void AutoMergeGameSystem::Initialize(GameLoopState& state) {
    GameSystem::Initialize(state);
    autoPlaceCooldown_ = autoMergeCooldown_ = autoBuyCooldown_ = autoUpgradeCooldown_ = 0;
}

void AutoMergeGameSystem::Update() {
    const Player& player = State().ActivePlayer();
    const float mergePeriod = View().MergeAnimDuration();
    // IsDue stands first so that its cooldown runs on while automation is off; behind the other
    // test it would stand still until automation is switched on.
    if (IsDue(autoPlaceCooldown_, mergePeriod) && player.IsFullAutomationEnabled()) PlaceTowers();
    // Added before the merge check, so a merge in this step leaves exactly 0.
    State().sinceAutoMerge += State().frameTime;
    if (IsDue(autoMergeCooldown_, mergePeriod) && player.IsAutoMergeEnabled() && CheckForMergeableTowers())
        State().sinceAutoMerge = 0;
    if (IsDue(autoBuyCooldown_, AutoBuyPeriod) && player.IsFullAutomationEnabled()) BuyTowers();
    if (IsDue(autoUpgradeCooldown_, mergePeriod) && player.IsFullAutomationEnabled())
        BuyAllAvailableUpgrades();
}

bool AutoMergeGameSystem::IsDue(float& cooldown, float period) const {
    cooldown -= DeltaTime();
    if (cooldown > 0) return false;
    // Starts a full period and drops the overshoot, so a chore runs at most once per step: with a
    // period of 0.01, a step of 0.03 still buys once.
    cooldown = period;
    return true;
}

bool AutoMergeGameSystem::CanMerge(const TowerInfo& tower, bool isAnywhereAllowed) const {
    if (tower.playerId != State().ActivePlayerId() || tower.HasFlag(TowerInfo::Dragging) ||
        !tower.HasFlag(TowerInfo::Active))
        return false;
    // Null once the tower has left the record, even if it is still on the board. A cell index of
    // -1 means it is not on the merge board.
    const schema::TowerState* towerState = tower.State();
    return towerState && (isAnywhereAllowed || towerState->mb_cell_index() != -1);
}

bool AutoMergeGameSystem::CheckForMergeableTowers() const {
    const bool isFullAutomation = State().ActivePlayer().IsFullAutomationEnabled();
    const auto onMergeBoard = [this](const TowerInfo& tower) { return CanMerge(tower, false); };
    const auto anywhere = [this](const TowerInfo& tower) { return CanMerge(tower, true); };
    if (!isFullAutomation) return MergeFirstPair(onMergeBoard, onMergeBoard);
    // Pairs with a merge-board tower are tried first; only if none merges may both stand anywhere.
    // The short circuit keeps it to one successful attempt per call.
    return MergeFirstPair(anywhere, onMergeBoard) || MergeFirstPair(anywhere, anywhere);
}

std::shared_ptr<TowerInfo> AutoMergeGameSystem::GetBestMergeBoardTower() const {
    // On equal levels the earlier tower wins: of 3, 5 and 5 the first 5 is kept. CanMerge has made
    // sure that State is not null.
    std::shared_ptr<TowerInfo> best;
    for (const auto& tower : State().activeTowerInfos)
        if (CanMerge(*tower, false) &&
            (!best || tower->State()->merge_level() > best->State()->merge_level()))
            best = tower;
    return best;
}

void AutoMergeGameSystem::PlaceTowers() const {
    const auto& placements = State().ActivePlayer().Record().tower_placement_states();
    const std::int32_t placementsOfStage = std::ssize(State().ActivePlayerInfo().towerPlacementInfos);
    // The record and the stage may differ in their number of placements, so only indices known to
    // both are used.
    for (std::int32_t i = 0; i < std::min(placements.size(), placementsOfStage); ++i) {
        if (!placements[i].placed_tower_id().empty()) continue;
        const auto best = GetBestMergeBoardTower();
        // With no movable tower left on the merge board, the remaining placements cannot be filled
        // either.
        if (!best) return;
        MoveTower(*best, i, false);
    }
}

void AutoMergeGameSystem::BuyTowers() const {
    if (!State().ActivePlayer().IsMergeBoardFull())
        Enqueue(BuyTowerCommand::Create(), State().ActivePlayerId());
}

// Each item rises one level at most.
void AutoMergeGameSystem::BuyAllAvailableUpgrades() const {
    // Upgrades are bought for the local player, while the towers above belong to the active one;
    // in a duel these differ.
    const Player& player = *State().localPlayer;
    for (const schema::EntityTag tag : {schema::Tower, schema::TowerUtilities, schema::PowerUp})
        for (const schema::EntityTemplate* item : player.GetEntityTemplatesByTag(tag))
            if (item->components().has_upgrade_cost() && player.CanUpgrade(item->entity_template_id()))
                Enqueue(UpgradeLevelCommand::Create(item->entity_template_id()), 0);
}

}
