#pragma once

#include <QCoroTask>
#include <memory>
#include <string_view>

#include "common/numbers/vector2.h"
#include "simulation/state/game_event.h"

namespace Zedoza::Game {

struct GameLoopState;

// What a battle asks of whatever shows it.
class BattleView {
public:
    virtual ~BattleView() = default;

    // A new battle; the steps go on while it is being set up.
    virtual QCoro::Task<> Setup(std::shared_ptr<const GameLoopState> state) = 0;
    // After every step. Removed things and the flags of the step are still there.
    virtual void UpdateState(const GameLoopState& state) = 0;
    virtual void CleanUp() = 0;

    virtual void OnEvent(const GameEvent& event) = 0;
    virtual void OnPaused() = 0;
    virtual void OnResumed() = 0;

    virtual void PlaySound(std::string_view name) = 0;
    virtual float MergeAnimDuration() const = 0;  // seconds
    virtual bool IsOverPowerupButtons(Vector2 position) const = 0;
};

}
