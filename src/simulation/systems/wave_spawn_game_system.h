#pragma once

#include <vector>

#include "simulation/systems/game_system.h"

namespace schema {
class WaveConfig;
class WaveConfig_Enemy;
}

namespace Zedoza::Game {

// Runs the waves: a pause, the enemies one after another, and the end when all are gone or too many got
// through.
class WaveSpawnGameSystem : public GameSystem {
public:
    using GameSystem::GameSystem;
    void Update() override;
    void OnEvent(const GameEvent& event) override;

private:
    // A wave in the making: the enemies of each entry of its configuration.
    struct WaveBuild {
        const schema::WaveConfig& config;
        std::int64_t playerId;
        BigDouble power;
        BigDouble coinReward;  // of the whole wave
        BigDouble spawnedPower;
        std::int32_t totalSpawned = 0;
        std::vector<ElementList<EnemyInfo>> enemies;
    };

    void ResetWave();
    void UpdateCooldown();
    void StartWave();
    void CheckWaveEnd();
    void SpawnNextQueuedEnemies();

    void StartSpawningWave(const schema::WaveConfig& config, std::int32_t waveIndex, std::int64_t playerId);
    void CreateBoss(WaveBuild& build);
    void CreateFixedSpawnedEnemies(WaveBuild& build);
    void CreatePercentageSpawnedEnemies(WaveBuild& build);
    // Answers the enemy's power; 0 when there is no such enemy.
    BigDouble AddEnemy(WaveBuild& build, int entry);
    void QueueShuffled(WaveBuild& build);

    bool isDisabled_ = false;
};

}
