/*
 * Holds the tools that the battle's systems share: sending commands, merging and moving towers,
 * looking things up, making enemies and starting delayed elements. A change to a tower has two
 * halves here, a command for the player's record and flags on the TowerInfo for the running
 * battle. Nearly everything reads the state that Initialize has set, so that call must come first.
 */
#include "simulation/systems/game_system.h"

#include <algorithm>

#include "commands/battle/tower_commands.h"
#include "player/player.h"
#include "player/progression.h"
#include "player/random_manager.h"
#include "runtime/tasks/tasks.h"
#include "schema/content/entity_template.pb.h"

namespace Zedoza::Game {

void GameSystem::Enqueue(PlayerCommand command, std::int64_t playerId) const {
    TaskExtensions::WrapErrors(PlayerCommand::Enqueue(std::move(command), playerId));
}

void GameSystem::MergeTowers(TowerInfo& stays, TowerInfo& leaves) const {
    // Does not ask whether the two can merge; callers check CanMerge first.
    Enqueue(MergeTowersCommand::Create(stays.towerId, leaves.towerId), stays.playerId);
    stays.AddFlag(TowerInfo::Merged);
    // The tower that leaves stays listed until Finalize, with the id of the one that took it in.
    leaves.mergedTowerId = stays.towerId;
    leaves.MarkForRemove();
    leaves.AddFlag(TowerInfo::Merging);
}

bool GameSystem::MergeFirstPair(const TowerTest& mayStay, const TowerTest& mayLeave) const {
    const auto& towers = State().activeTowerInfos;
    for (auto stays = towers.begin(); stays != towers.end(); ++stays) {
        if (!mayStay(**stays)) continue;
        // Searching only behind stays makes the earlier tower the survivor: with levels 1, 2 and
        // 1, the first takes in the third. One merge ends the call, so a caller repeats it for
        // more.
        const auto leaves = std::find_if(stays + 1, towers.end(), [&](const auto& tower) {
            return mayLeave(*tower) &&
                   MergeTowersCommand::CanMerge(*tower->player, (*stays)->towerId, tower->towerId);
        });
        if (leaves == towers.end()) continue;
        MergeTowers(**stays, **leaves);
        return true;
    }
    return false;
}

void GameSystem::MoveTower(TowerInfo& tower, std::int32_t toIndex, bool onMergeBoard) const {
    Enqueue(MoveTowerCommand::Create(tower.towerId, toIndex, onMergeBoard), tower.playerId);
    tower.AddFlag(TowerInfo::Moved);
}

std::int32_t GameSystem::RollExclusive(std::int32_t min, std::int32_t max) const {
    return State().ActivePlayer().Random().RollExclusive(min, max);
}

const schema::StageComponent& GameSystem::CurStage() const {
    const schema::StageComponent* stage = State().ActivePlayer().CurStage();
    return stage ? *stage : *State().ActivePlayerInfo().stage;
}

const schema::EntityTemplate* GameSystem::TryGetET(std::int32_t etid) const {
    return State().ActivePlayer().GetEntityTemplateById(etid);
}

std::shared_ptr<TowerInfo> GameSystem::GetTowerInfoById(std::int64_t playerId,
                                                        std::string_view towerId) const {
    for (const auto& tower : State().activeTowerInfos)
        if (tower->playerId == playerId && tower->towerId == towerId) return tower;
    return nullptr;
}

std::shared_ptr<EnemyInfo> GameSystem::CreateEnemy(std::int64_t playerId, std::int32_t etid) const {
    const schema::EntityTemplate* et = TryGetET(etid);
    if (!et || !et->components().has_enemy()) return nullptr;

    auto enemy = std::make_shared<EnemyInfo>();
    enemy->playerId = playerId;
    enemy->etid = etid;
    // Points into the template, which therefore has to outlive the enemy.
    enemy->component = &et->components().enemy();
    enemy->id = State().nextEnemyId++;
    enemy->speed = enemy->component->speed();
    enemy->health = Progression::CalcEnemyHealth(*State().ActivePlayerInfo().stage, *enemy->component,
                                                 State().ActivePlayer().CurWaveNumber());
    return enemy;
}

bool GameSystem::Check(GameElementInfo& info, bool& isStarting) const {
    isStarting = false;
    if (info.HasFlag(GameElementInfo::Initialized)) return info.HasFlag(GameElementInfo::Active);
    // The step that uses up the delay still returns false: 0.3 with steps of 0.2 falls to 0.1,
    // then below zero, and the third step starts the element.
    if (info.delayInitialize > 0) {
        info.delayInitialize -= DeltaTime();
        return false;
    }
    info.AddFlag(GameElementInfo::Initialized | GameElementInfo::Active);
    isStarting = true;
    return true;
}

}
