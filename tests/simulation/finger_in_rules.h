/*
 * Lets a Newcomer play a BattleGame directly: drags become touches, taps become a command or an
 * event, and the battle's time runs on in Wait.
 */
#pragma once

#include "commands/battle/tower_commands.h"
#include "simulation/battle_game.h"
#include "simulation/newcomer.h"

namespace Zedoza::Game {

// The finger on a battle that nobody sees.
struct FingerInRules : Finger {
    explicit FingerInRules(BattleGame& battle) : game(battle) {}

    Player& ActivePlayer() override { return *game.player; }
    const GameLoopState& State() override { return game.State(); }
    void Drag(Vector2 from, Vector2 to) override {
        // A drag from (0, 0) to (100, 0) passes (1, 0) and (50, 0) before it ends.
        game.Drag(from, {from + (to - from) * 0.01f, from + (to - from) * 0.5f, to});
    }
    void TapBuyButton() override { PlayerCommand::Enqueue(BuyTowerCommand::Create()); }
    void TapContinueButton() override { game.loop.SendEvent(GameEvents::PlayerInputReceived{}); }
    void Wait(double seconds) override { game.Run(static_cast<float>(seconds)); }

    BattleGame& game;
};

}
