#pragma once

#include "simulation/systems/game_system.h"

namespace Zedoza::Game {

// Runs the zones that power-ups lay on the board, and undoes them at their end.
class PathEffectGameSystem : public GameSystem {
public:
    using GameSystem::GameSystem;
    void Update() override;
    void Finally() override { Finalize(State().activePathEffectInfos); }

    // A zone of the active player with the effect as authored; whoever makes it may still change it.
    static PathEffectInfo& CreatePathEffect(GameLoopState& state,
                                            const schema::PathEffectComponent& component, Vector2 position);

private:
    void UpdateEffect(const std::shared_ptr<PathEffectInfo>& zone, EnemyDebuffPathEffect& effect);
    void UpdateEffect(const std::shared_ptr<PathEffectInfo>& zone, TowerBuffPathEffect& effect);
    void UpdateEffect(const std::shared_ptr<PathEffectInfo>& zone, TimeWarpPathEffect& effect);

    // Debuffs that were given run their own course.
    void FinishEffect(const std::shared_ptr<PathEffectInfo>&, const EnemyDebuffPathEffect&) {}
    void FinishEffect(const std::shared_ptr<PathEffectInfo>& zone, const TowerBuffPathEffect&);
    void FinishEffect(const std::shared_ptr<PathEffectInfo>& zone, const TimeWarpPathEffect& effect);
};

}
