/*
 * Runs waves as a state machine: a cooldown leads to waiting for input or straight to a start, an
 * active wave spawns from a queue until it is lost or cleared, and ResetWave then begins the next
 * cooldown. At a start each player gets a WaveBuild, which is filled with fixed enemies first and
 * then with a boss or with enemies by share, and is finally shuffled into the one queue. Queue,
 * board and health totals live in the shared loop state; an enemy moves from the queue to the
 * active list when its cooldown is over.
 */
#include "simulation/systems/wave_spawn_game_system.h"

#include <algorithm>
#include <limits>

#include "commands/battle/wave_commands.h"
#include "common/numbers/integer.h"
#include "player/player.h"
#include "player/progression.h"
#include "player/stage_chain.h"
#include "runtime/logging/logger.h"
#include "runtime/logging/stats.h"
#include "schema/content/battle_config.pb.h"
#include "schema/content/stage.pb.h"
#include "schema/player/player.pb.h"

namespace Zedoza::Game {

static const Logger log("Zedoza.Game.WaveSpawnGameSystem");

constexpr float SpawnWaveCooldown = 3;         // seconds
constexpr std::int32_t FreeWaves = 5;          // at a stage's start: they come without being asked for
// Counted per WaveBuild, hence per player: with two players a wave may queue twice as many.
constexpr std::int32_t MaxWaveEnemies = 1000;  // authored numbers cannot stall the game

void WaveSpawnGameSystem::OnEvent(const GameEvent& event) {
    if (std::holds_alternative<GameEvents::ResetWave>(event)) ResetWave();
    if (const auto* set = std::get_if<GameEvents::SetSpawnDisabled>(&event)) isDisabled_ = set->isDisabled;
    // Input counts only while the wave waits for it. A press during the cooldown or an active wave
    // is dropped, not remembered.
    if (std::holds_alternative<GameEvents::PlayerInputReceived>(event) &&
        State().waveState == WaveState::PendingPlayerInput)
        State().waveState = WaveState::PlayerInputReceived;
}

void WaveSpawnGameSystem::Update() {
    // Holds the timer and the state where they are. OnEvent still works meanwhile, so a reset
    // takes effect even then.
    if (isDisabled_) return;
    // These are separate ifs in the order of the states, so one step can pass through several: a
    // cooldown that runs out in an early wave goes on to PlayerInputReceived, then Active, and
    // spawning starts in the same call.
    if (State().waveState == WaveState::Unassigned) ResetWave();
    if (State().waveState == WaveState::Cooldown) UpdateCooldown();
    // Whoever carries a tower is still to see what the last wave has won.
    if (State().waveState == WaveState::PlayerInputReceived && !State().curDraggingTower) StartWave();
    if (State().waveState == WaveState::Active) CheckWaveEnd();
}

void WaveSpawnGameSystem::ResetWave() {
    GameLoopState& state = State();
    // Those whom a time warp sent back are on the board, too: it must see them go.
    for (const auto& enemy : state.spawnQueueEnemyInfos)
        if (enemy->HasFlag(EnemyInfo::Initialized)) state.activeEnemyInfos.push_back(enemy);
    // Enemies that were never initialized are simply dropped here; the others have just been moved
    // to the active list and are marked with the rest below.
    state.spawnQueueEnemyInfos.clear();
    // Only marks them. The list itself is not emptied here, so it may still hold enemies when this
    // method returns.
    for (const auto& enemy : state.activeEnemyInfos) enemy->MarkForRemove();

    state.numEnemiesEscaped = 0;
    state.waveState = WaveState::Cooldown;
    // The first wave comes after 1.5 seconds, later ones after 3.
    state.waveSpawnTimer =
        state.localPlayer->CurWaveNumber() == 1 ? SpawnWaveCooldown / 2 : SpawnWaveCooldown;
    // Has to be zero before a start, because QueueShuffled adds to it for each player in turn.
    state.totalEnemyHealth = 0;
    state.enemyHealthLeft = 0;
    SendGameEvent(GameEvents::WaveStart{});
}

void WaveSpawnGameSystem::UpdateCooldown() {
    GameLoopState& state = State();
    state.waveSpawnTimer -= DeltaTime();
    if (state.waveSpawnTimer > 0) return;
    // Indexes 0 to 4 start by themselves; from 5 on the wave waits for input, unless the local
    // player is in hyper mode.
    const bool startsItself =
        state.ActivePlayer().Record().cur_wave_index() < FreeWaves || state.localPlayer->IsHyperModeEnabled();
    state.waveState = startsItself ? WaveState::PlayerInputReceived : WaveState::PendingPlayerInput;
}

void WaveSpawnGameSystem::StartWave() {
    GameLoopState& state = State();
    const std::int32_t waveIndex = state.ActivePlayer().Record().cur_wave_index();
    const schema::WaveConfig* config = state.ActivePlayer().GetWaveConfig(waveIndex);
    if (!config) {
        log.Error("The stage has no wave ", waveIndex);
        // Going back to the cooldown spaces out the attempts: the error is logged again after 3
        // seconds at the earliest, not in every step.
        state.waveState = WaveState::Cooldown;
        state.waveSpawnTimer = SpawnWaveCooldown;
        return;
    }
    state.waveState = WaveState::Active;
    // All players get the same configuration, but each gets enemies of their own.
    for (const PlayerInfo& playerInfo : state.playerInfos)
        StartSpawningWave(*config, waveIndex, playerInfo.playerId);
}

void WaveSpawnGameSystem::CheckWaveEnd() {
    GameLoopState& state = State();
    const std::int32_t allowedEscapes = CurStage().allowed_escapes();
    // With 3 allowed escapes the fourth loses the wave. This is asked before the check for an
    // empty board, so a last enemy whose escape breaks the limit makes it a loss, not a win.
    if (state.numEnemiesEscaped > allowedEscapes && !state.towerTestMode) {
        Enqueue(WaveLostCommand::Create(), state.ActivePlayerId());
        // Leaves the Active state at once, so the next step cannot report the same wave again.
        ResetWave();
    } else if (state.activeEnemyInfos.empty() && state.spawnQueueEnemyInfos.empty()) {
        Enqueue(WaveCompleteCommand::Create(), state.ActivePlayerId());
        ResetWave();
    } else {
        SpawnNextQueuedEnemies();
    }
}

void WaveSpawnGameSystem::SpawnNextQueuedEnemies() {
    GameLoopState& state = State();
    auto& queue = state.spawnQueueEnemyInfos;
    for (const PlayerInfo& playerInfo : state.playerInfos) {
        // Only the first queued enemy of each player counts down, so cooldowns run one after
        // another: three enemies with 0.5 seconds each come at about 0.5, 1 and 1.5. At most one
        // per player comes in a step, and time left over is not carried on to the next.
        const auto next = std::ranges::find(queue, playerInfo.playerId, &EnemyInfo::playerId);
        if (next == queue.end()) continue;
        // A copy of the pointer, not a reference into the queue: the enemy is still needed after
        // the erase below.
        const std::shared_ptr<EnemyInfo> enemy = *next;
        enemy->spawnCooldown -= DeltaTime();
        if (enemy->spawnCooldown > 0) continue;

        enemy->isSpawning = false;
        state.activeEnemyInfos.push_back(enemy);
        queue.erase(next);
        if (!state.towerTestMode) continue;
        // In test mode each enemy that comes queues another of its kind with the highest 32-bit
        // health, so the wave does not run dry.
        if (const auto successor = CreateEnemy(enemy->playerId, enemy->etid)) {
            successor->spawnCooldown = 1;
            successor->health = std::numeric_limits<std::int32_t>::max();
            queue.push_back(successor);
        }
    }
}

void WaveSpawnGameSystem::StartSpawningWave(const schema::WaveConfig& config, std::int32_t waveIndex,
                                            std::int64_t playerId) {
    const schema::StageComponent& stage = *State().ActivePlayerInfo().stage;
    const std::int32_t waveNumber = State().ActivePlayer().CurWaveNumber();
    // Builds are made for all players, but the start is logged once, for the active one.
    if (playerId == State().ActivePlayerId()) Stats::LogWaveStart(config.is_boss_wave(), waveNumber);

    WaveBuild build{.config = config, .playerId = playerId};
    build.power = config.override_default_wave_power() ? BigDouble(config.wave_power())
                                                       : Progression::CalcWavePower(stage, waveNumber);
    build.coinReward = config.override_default_coin_reward() ? BigDouble(config.coin_reward())
                                                             : Progression::CalcCoinReward(stage, waveNumber);
    // One list per entry of the configuration, so that the same index fits both. AddEnemy and
    // CreateBoss rely on it.
    build.enemies.resize(config.enemies_size());
    // Goes first, because the power spent here lessens what the shares may still fill and what the
    // boss earns.
    CreateFixedSpawnedEnemies(build);
    if (config.is_boss_wave()) CreateBoss(build);
    else CreatePercentageSpawnedEnemies(build);
    // The queue then gets nothing from this build; if no other player's build adds any, the wave
    // counts as complete as soon as the board is empty.
    if (build.totalSpawned == 0) log.Error("No enemy comes in wave ", waveIndex);
    QueueShuffled(build);
}

void WaveSpawnGameSystem::CreateBoss(WaveBuild& build) {
    if (build.config.enemies().empty()) return;
    // Entry 0 of a boss wave is the boss, which is why the fixed enemies begin at entry 1 there.
    const std::shared_ptr<EnemyInfo> boss = CreateEnemy(build.playerId, build.config.enemies(0).etid());
    if (!boss) return;

    const schema::StageComponent& stage = *State().ActivePlayerInfo().stage;
    const schema::Player& record = State().ActivePlayer().Record();
    if (!State().ActivePlayer().Stages().IsOnFinalWave())  // whose own health holds
        boss->health = Progression::CalcBossHealth(stage, *boss->component, build.power,
                                                   record.boss_waves_defeated() + 1);
    // Both boosters may apply, and then their factors multiply.
    if (record.boss_booster_activated()) boss->health *= State().generalConfig->boss_booster_health();
    if (record.lesser_boss_booster_activated())
        boss->health *= State().generalConfig->lesser_boss_booster_health();
    // The boss earns what the others leave: if they took 30 of 100 power, it gets 70 percent of
    // the coins. If they took 120, the max keeps its reward at 0 instead of below.
    const double sharedOut = build.power > 0 ? (build.spawnedPower / build.power).ToDouble() : 0;
    boss->coinReward = Round(build.coinReward * std::max(1 - sharedOut, 0.0));
    build.enemies[0] = {boss};
    ++build.totalSpawned;
}

void WaveSpawnGameSystem::CreateFixedSpawnedEnemies(WaveBuild& build) {
    for (int entry = build.config.is_boss_wave() ? 1 : 0; entry < build.config.enemies_size(); ++entry) {
        const auto& config = build.config.enemies(entry);
        if (!config.fixed_number()) continue;
        // For a fixed entry the value is a head count; zero or less adds none. The count falls
        // even when an enemy cannot be created, so the loop ends.
        for (auto count = ToInteger<std::int32_t>(config.value()); count > 0; --count) {
            if (build.totalSpawned >= MaxWaveEnemies) return;
            AddEnemy(build, entry);
        }
    }
}

void WaveSpawnGameSystem::CreatePercentageSpawnedEnemies(WaveBuild& build) {
    std::int32_t created = 0;
    // Stops the loop when a whole round adds no power, for example because no enemy could be
    // created; otherwise it might never end.
    bool hasGrown = true;
    while (hasGrown && build.spawnedPower < build.power) {
        hasGrown = false;
        for (int entry = 0; entry < build.config.enemies_size(); ++entry) {
            const auto& config = build.config.enemies(entry);
            if (config.fixed_number()) continue;
            // Whole numbers on purpose: shares are authored against this division.
            const auto share = static_cast<std::int32_t>(build.enemies[entry].size()) / std::max(1, created);
            // The share is 1 only while this entry holds all enemies created here so far, else 0.
            // With values 0.7 and 0.3, both start at 0 and get one enemy each; in the next round 1
            // / 2 is 0 for both, so both grow again.
            if (config.value() >= static_cast<float>(share)) {
                const std::int32_t spawnedBefore = build.totalSpawned;
                if (AddEnemy(build, entry) > 0) hasGrown = true;
                // Taken from the total, so a failed creation does not count.
                created += build.totalSpawned - spawnedBefore;
            }
            // Asked after each entry, so a round can end halfway. The last enemy may overshoot:
            // with power 100 and enemies of 30, the fourth brings it to 120.
            if (build.spawnedPower >= build.power || build.totalSpawned >= MaxWaveEnemies) return;
        }
    }
}

BigDouble WaveSpawnGameSystem::AddEnemy(WaveBuild& build, int entry) {
    const auto& config = build.config.enemies(entry);
    const std::shared_ptr<EnemyInfo> enemy = CreateEnemy(build.playerId, config.etid());
    if (!enemy) return 0;
    enemy->resistance = config.resistance();
    enemy->resistancePercentage = State().generalConfig->resistance_percentage();
    const BigDouble power = Progression::CalcEnemyPower(*State().ActivePlayerInfo().stage, *enemy->component,
                                                        State().ActivePlayer().CurWaveNumber());
    // Coins follow power: an enemy of 25 in a wave of 100 power and 200 coins brings 50. The check
    // avoids a division by zero.
    if (build.power > 0) enemy->coinReward = Round(build.coinReward * (power / build.power).ToDouble());
    build.enemies[entry].push_back(enemy);
    build.spawnedPower += power;
    ++build.totalSpawned;
    return power;
}

void WaveSpawnGameSystem::QueueShuffled(WaveBuild& build) {
    const schema::StageComponent& stage = CurStage();
    const bool hasOwnTimes = build.config.override_default_wave_spawn_duration();
    const float duration =
        hasOwnTimes ? build.config.wave_spawn_duration() : stage.default_wave_spawn_duration();
    const float maxCooldown =
        hasOwnTimes ? build.config.max_enemy_spawn_cooldown() : stage.max_enemy_spawn_cooldown();
    // With 20 seconds and a limit of 2, 40 enemies come every 0.5 seconds, while 4 would give 5
    // and are held to 2. The max guards against a build with no enemies.
    const float cooldown = std::min(duration / std::max(1, build.totalSpawned), maxCooldown);

    // A kind is picked first, then one of its enemies: so kinds mix whatever their numbers.
    auto& enemies = build.enemies;
    // No empty list may remain, or the second roll below would have nothing to pick from. From
    // here on the indexes no longer match the configuration.
    std::erase_if(enemies, [](const auto& kind) { return kind.empty(); });
    while (!enemies.empty()) {
        const std::int32_t kind = RollExclusive(0, std::ssize(enemies));
        const std::int32_t chosen = RollExclusive(0, std::ssize(enemies[kind]));
        const std::shared_ptr<EnemyInfo> enemy = enemies[kind][chosen];
        // Taken only now, when boss health and boosters are already worked in.
        State().totalEnemyHealth += enemy->health;
        enemy->spawnCooldown = cooldown;
        State().spawnQueueEnemyInfos.push_back(enemy);
        enemies[kind].erase(enemies[kind].begin() + chosen);
        if (enemies[kind].empty()) enemies.erase(enemies.begin() + kind);
    }
    // Set anew after each player's build, so after the last one it covers the enemies of all.
    State().enemyHealthLeft = State().totalEnemyHealth;
}

}
