#pragma once

#include "simulation/systems/game_system.h"

namespace Zedoza::Game {

// Walks the enemies along their paths, with what slows, hurts and hastens them, their spells and their
// deaths.
class EnemyGameSystem : public GameSystem {
public:
    using GameSystem::GameSystem;
    void Update() override;
    void Finally() override;
    void OnEvent(const GameEvent& event) override;

private:
    void UpdateEnemy(const std::shared_ptr<EnemyInfo>& enemy, bool mayCast);
    void UpdateBuffs(EnemyInfo& enemy) const;
    void UpdateDebuffs(EnemyInfo& enemy) const;
    bool UpdateDebuff(EnemyInfo& enemy, SlowDebuff& slow) const;  // true: finished
    bool UpdateDebuff(EnemyInfo& enemy, DamageOverTimeDebuff& dot) const;
    void UpdatePosition(EnemyInfo& enemy);

    void UpdateSpells(EnemyInfo& enemy);
    void CastSpell(const EnemyInfo& caster);
    void CastSpawnEnemySpell(const EnemyInfo& caster);
    bool TryCastRevive(EnemyInfo& dying) const;

    void HandleEnemyDied(const std::shared_ptr<EnemyInfo>& enemy);
    BigDouble CalcCoinReward(const EnemyInfo& enemy) const;

    bool isDisabled_ = false;
};

}
