/*
 * Offers developers one function for each action, which turns its arguments into a PlayerCommand;
 * nothing changes in the player until that command reaches ExecuteCommand. Most actions are a text
 * with up to two numbers, made by the private DevAction, so code outside can't send a text that
 * has no function here.
 */
#pragma once

#include <cstdint>
#include <string>

#include "commands/pipeline/player_command.h"

namespace schema {
class AdminCommand;
// Naming the underlying type lets the enum be passed by value here without its generated header.
// It has to match the type in the full definition, or the two declarations clash.
enum TowerClass : int;
}

namespace Zedoza::Game {

// Developers only. AdminManager knows the actions by the names of these functions.
struct AdminCommand {
    // Goes out under the GrantResource action type, whereas the function GrantResource below sends
    // a DevAction with that text. The two reach AdminManager as different actions.
    static PlayerCommand ResourceGrant(std::int32_t etid, std::int32_t amount);
    static PlayerCommand TestCounter(std::string name, std::int32_t increment);
    static PlayerCommand SetCounter(std::string name, std::int32_t value);

    static PlayerCommand GrantResource(std::int32_t etid, std::int32_t amount) {
        return DevAction("GrantResource", etid, amount);
    }
    static PlayerCommand SetResource(std::int32_t etid, std::int32_t amount) {
        return DevAction("SetResource", etid, amount);
    }
    // Sends the etid alone; the second number stays 0.
    static PlayerCommand ZeroResource(std::int32_t etid) { return DevAction("ZeroResource", etid); }
    static PlayerCommand DoubleCoins() { return DevAction("DoubleCoins"); }
    static PlayerCommand UnlockAllTowers() { return DevAction("UnlockAllTowers"); }
    static PlayerCommand IncMergeLevels() { return DevAction("IncMergeLevels"); }
    static PlayerCommand ClearTowers() { return DevAction("ClearTowers"); }
    static PlayerCommand ForcePlacedTowers(schema::TowerClass leftClass, std::int32_t leftRarity,
                                           schema::TowerClass rightClass, std::int32_t rightRarity);
    static PlayerCommand SetWave(std::int32_t waveIndex) { return DevAction("SetWave", waveIndex); }
    static PlayerCommand ProgressWaves(std::int32_t waveNumber) {
        return DevAction("ProgressWaves", waveNumber);
    }
    static PlayerCommand ClearCooldowns() { return DevAction("ClearCooldowns"); }
    static PlayerCommand UnlockFreeChests() { return DevAction("UnlockFreeChests"); }
    static PlayerCommand OpenChest(std::int32_t chestEtid) { return DevAction("OpenChest", chestEtid); }
    static PlayerCommand ResetDailyBonus() { return DevAction("ResetDailyBonus"); }
    static PlayerCommand TestInlineResource() { return DevAction("TestInlineResource"); }
    static PlayerCommand IncrementRewardedProgressiveLtvBar() {
        return DevAction("IncrementRewardedProgressiveLtvBar");
    }

    static PlayerCommandResult ExecuteCommand(const schema::AdminCommand& command,
                                              const CommandContext& context);

private:
    // The functions above may leave out the numbers although the defaults stand below them,
    // because bodies inside a class are compiled as if they followed it. An action without numbers
    // carries 0 and 0, the same as one that was given zeros.
    static PlayerCommand DevAction(std::string name, std::int32_t argument = 0, std::int32_t argument2 = 0);
};

}
