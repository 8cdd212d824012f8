#pragma once

#include <QCoroTask>
#include <cstdint>
#include <functional>
#include <memory>
#include <vector>

#include "common/subscription.h"
#include "simulation/state/game_event.h"
#include "simulation/view/touch_input.h"

namespace Zedoza::Game {

class BattleView;
class GameSystem;
struct BattleSurroundings;
struct GameLoopState;

// Runs the battle: the systems in their order over one shared state, which the view follows.
class GameLoopManager {
public:
    GameLoopManager();
    ~GameLoopManager();

    // The view is borrowed, for as long as the manager is used. Nothing runs before.
    QCoro::Task<> Init(BattleView& view);
    // Each begins a new battle, which runs at once: paused or suspended was the old one.
    QCoro::Task<> SetupForSinglePlayer();
    QCoro::Task<> SetupForMultiplayer(std::vector<std::int64_t> playerIds,
                                      std::vector<std::int32_t> stageEtids);
    QCoro::Task<> Reset();

    void Update(float frameTime);  // seconds

    // Pauses nest. The answer names the battle, 0 for none: a pause outlived by its battle must not end
    // another.
    int PauseGamePlay();
    void ResumeGamePlay(int battle);
    bool IsGamePaused() const { return pauseCounter_ > 0; }
    void SuspendGamePlay();  // until the next battle

    // Reaches the systems and the view.
    void SendEvent(const GameEvent& event);
    // Hears what the systems raise: RegisterForGameEvent<GameEvents::WaveStart>(...)
    template <class Event>
    Subscription RegisterForGameEvent(std::function<void(const Event&)> handler) {
        return gameEventCallbacks_.Subscribe([handler = std::move(handler)](const GameEvent& event) {
            if (const auto* wanted = std::get_if<Event>(&event)) handler(*wanted);
        });
    }

    TouchInput& Touches() { return touches_; }
    std::shared_ptr<const GameLoopState> State() const { return state_; }  // null before Init

private:
    struct Participant {
        std::int64_t playerId;
        std::int32_t stageEtid;
    };

    void AddGameSystems(BattleView& view);
    std::shared_ptr<GameLoopState> CreateGameLoopState() const;
    void Step(float frameTime, bool isShown);
    void SetPaused(bool isPaused);
    void OnGameEvent(const GameEvent& event);

    std::unique_ptr<BattleSurroundings> surroundings_;  // null before Init
    std::vector<std::unique_ptr<GameSystem>> gameSystems_;
    std::vector<Participant> participants_;  // the first is the active player
    std::shared_ptr<GameLoopState> state_;
    TouchInput touches_;
    Subscribers<const GameEvent&> gameEventCallbacks_;
    Subscription testModeChanged_;
    int battle_ = 0;
    int pauseCounter_ = 0;
    bool isSuspended_ = false;
};

}
