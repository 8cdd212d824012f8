#pragma once

#include <memory>
#include <string>
#include <vector>

#include "player/sample_content.h"
#include "simulation/game_loop_manager.h"
#include "simulation/state/game_loop_state.h"
#include "simulation/view/battle_view.h"

namespace Zedoza::Game {

// Sees the battle as the board does.
struct FakeView : BattleView {
    std::vector<std::string> calls;  // of Setup, CleanUp, OnPaused and OnResumed
    std::vector<std::string> sounds;
    int steps = 0;
    bool isOverPowerupButtons = false;
    std::function<void(const GameLoopState&)> onUpdate = [](const GameLoopState&) {};

    QCoro::Task<> Setup(std::shared_ptr<const GameLoopState>) override {
        calls.push_back("Setup");
        co_return;
    }
    void UpdateState(const GameLoopState& state) override {
        ++steps;
        onUpdate(state);
    }
    void CleanUp() override { calls.push_back("CleanUp"); }
    void OnEvent(const GameEvent&) override {}
    void OnPaused() override { calls.push_back("OnPaused"); }
    void OnResumed() override { calls.push_back("OnResumed"); }
    void PlaySound(std::string_view name) override { sounds.emplace_back(name); }
    float MergeAnimDuration() const override { return 0.5f; }
    bool IsOverPowerupButtons(Vector2) const override { return isOverPowerupButtons; }
};

// The sample game in battle, with real commands but without saves. Change its content before Start.
struct BattleGame : SampleGame {
    BattleGame();
    ~BattleGame();

    void Start();
    void Step(float seconds = 1 / 60.0f);
    void Run(float seconds, float step = 1 / 60.0f);
    const GameLoopState& State() const { return *loop.State(); }

    schema::StageComponent& Stage();
    schema::GeneralConfigComponent& Config();
    // Presses there, moves to each place and lifts the finger, a step each.
    void Drag(Vector2 from, std::initializer_list<Vector2> to);
    void Tap(Vector2 position) { Drag(position, {}); }

    // A tower on a cell of the merge board, or on a placement.
    std::string AddTower(std::int32_t etid, std::int32_t mergeLevel, std::int32_t cell,
                         std::int32_t placement = -1);
    const schema::TowerState* Tower(std::string_view id) const { return player->GetTowerStateById(id); }
    // An enemy of the kind that far along the path.
    std::shared_ptr<EnemyInfo> AddEnemy(std::int32_t etid, float distance);

    FakeView view;
    GameLoopManager loop;
};

}
