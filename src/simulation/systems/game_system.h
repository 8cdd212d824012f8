#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <string_view>

#include "commands/pipeline/player_command.h"
#include "simulation/state/game_event.h"
#include "simulation/state/game_loop_state.h"

namespace schema {
class EntityTemplate;
}

namespace Zedoza::Game {

class BattleView;
class TouchInput;

// How the systems reach beyond the state.
struct BattleSurroundings {
    BattleView& view;
    TouchInput& touches;
    std::function<void(const GameEvent&)> sendGameEvent;
};

// One part of the battle's rules. A step calls each phase for all systems before the next phase begins, in a
// fixed order; the view sees the state between Update and Finally.
class GameSystem {
public:
    explicit GameSystem(const BattleSurroundings& surroundings) : surroundings_(surroundings) {}
    virtual ~GameSystem() = default;
    GameSystem(const GameSystem&) = delete;
    GameSystem& operator=(const GameSystem&) = delete;

    // A new battle. Switches that events have set stay.
    virtual void Initialize(GameLoopState& state) { state_ = &state; }
    virtual void PreUpdate() {}
    virtual void Update() {}
    // The only place where things leave their lists for good.
    virtual void Finally() {}
    virtual void OnEvent(const GameEvent&) {}

protected:
    GameLoopState& State() const { return *state_; }
    float DeltaTime() const { return state_->deltaTime; }
    BattleView& View() const { return surroundings_.view; }
    TouchInput& Touches() const { return surroundings_.touches; }
    void SendGameEvent(const GameEvent& event) const { surroundings_.sendGameEvent(event); }
    // The change is made when it returns. A failure is the command pipeline's to handle.
    void Enqueue(PlayerCommand command, std::int64_t playerId) const;
    void MergeTowers(TowerInfo& stays, TowerInfo& leaves) const;
    // Of equal towers: the first that may stay takes in the next that may leave. False without such a pair.
    using TowerTest = std::function<bool(const TowerInfo&)>;
    bool MergeFirstPair(const TowerTest& mayStay, const TowerTest& mayLeave) const;
    void MoveTower(TowerInfo& tower, std::int32_t toIndex, bool onMergeBoard) const;
    // On a saved stream: the order of the draws counts.
    std::int32_t RollExclusive(std::int32_t min, std::int32_t max) const;

    // The stage that the active player has reached. In a duel the battle's own stages are others.
    const schema::StageComponent& CurStage() const;
    const schema::EntityTemplate* TryGetET(std::int32_t etid) const;
    std::shared_ptr<TowerInfo> GetTowerInfoById(std::int64_t playerId, std::string_view towerId) const;
    // Null without such a template. The wave decides its health; no list holds it yet.
    std::shared_ptr<EnemyInfo> CreateEnemy(std::int64_t playerId, std::int32_t etid) const;

    // Whether the thing takes part in this step, and whether it starts with it.
    bool Check(GameElementInfo& info, bool& isStarting) const;
    bool Check(GameElementInfo& info) const {
        bool isStarting;
        return Check(info, isStarting);
    }

    // The act may not change who is active or where.
    template <class Act>
    void ForEachEnemyInArea(std::int64_t playerId, Vector2 center, float radius, const Act& act) const {
        for (const auto& enemy : state_->activeEnemyInfos)
            if (enemy->playerId == playerId && enemy->HasFlag(EnemyInfo::Active) &&
                Distance(enemy->position, center) <= radius)
                act(enemy);
    }

    template <class Info>
    static void Finalize(ElementList<Info>& infos) {
        std::erase_if(infos, [](const auto& info) {
            if (info->HasFlag(GameElementInfo::Remove)) return true;
            info->OnFrameEnd();
            return false;
        });
    }

private:
    const BattleSurroundings& surroundings_;
    GameLoopState* state_ = nullptr;
};

}
