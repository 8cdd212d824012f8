#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <vector>

#include "simulation/elements/ad_bag_info.h"
#include "simulation/elements/enemy_info.h"
#include "simulation/elements/path_effect_info.h"
#include "simulation/elements/projectile_info.h"
#include "simulation/elements/tower_info.h"
#include "simulation/state/board_layout.h"

namespace schema {
class EntityTemplate;
class GeneralConfigComponent;
}

namespace Zedoza::Game {

enum class WaveState {
    Unassigned,
    Cooldown,
    PendingPlayerInput,  // the screen shows its button and answers with GameEvents::PlayerInputReceived
    PlayerInputReceived,
    Active,
};

// Lists grow while they are walked: walk them by index and copy the pointer.
template <class Info>
using ElementList = std::vector<std::shared_ptr<Info>>;

// One battle, shared by the systems that run it and the board that shows it.
struct GameLoopState {
    std::shared_ptr<Player> localPlayer;  // whose device this is; not the active player in a duel
    const schema::GeneralConfigComponent* generalConfig = nullptr;  // never null in a battle
    bool towerTestMode = false;  // endless enemies that nothing kills, and no wave is lost
    float frameTime = 0;         // seconds of this frame
    float deltaTime = 0;         // seconds of this step: hyper mode makes more of a frame

    std::vector<PlayerInfo> playerInfos;  // never empty; the first is the active player
    std::vector<MergeBoardInfo> mergeBoardInfos;
    std::vector<MergeBoardCellInfo> mbCellInfos;  // of all boards, row by row; the index is the cell's number

    WaveState waveState = WaveState::Unassigned;
    float waveSpawnTimer = 0;  // seconds until the next wave
    ElementList<EnemyInfo> spawnQueueEnemyInfos;
    ElementList<EnemyInfo> activeEnemyInfos;
    std::int32_t nextEnemyId = 0;
    BigDouble totalEnemyHealth;  // of the wave when it began
    BigDouble enemyHealthLeft;
    std::int32_t numEnemiesEscaped = 0;

    ElementList<TowerInfo> activeTowerInfos;
    std::shared_ptr<TowerInfo> curDraggingTower;
    float sinceAutoMerge = 0;  // frame seconds since it last merged two towers

    ElementList<ProjectileInfo> activeProjectileInfos;
    std::int32_t nextProjectileId = 0;

    const schema::EntityTemplate* activePowerUp = nullptr;  // armed, waiting for its target
    std::optional<ReticleInfo> activeReticleInfo;
    ElementList<PathEffectInfo> activePathEffectInfos;
    std::int32_t nextPathEffectId = 0;

    ElementList<AdBagInfo> adBagInfos;
    std::int32_t nextAdBagId = 0;

    const PlayerInfo& ActivePlayerInfo() const { return playerInfos.front(); }
    Player& ActivePlayer() const { return *playerInfos.front().player; }
    std::int64_t ActivePlayerId() const { return playerInfos.front().playerId; }
    const PlayerInfo& GetPlayerInfo(std::int64_t playerId) const;  // of a participant
};

}
