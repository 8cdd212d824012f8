#pragma once

#include "commands/pipeline/player_command.h"

namespace schema {
class EnemyKilledCommand;
class ReplayBossWaveCommand;
class WaveCompleteCommand;
class WaveLostCommand;
}

namespace Zedoza {
class BigDouble;
}

namespace Zedoza::Game {

// Pays for the coins that the enemy carried.
struct EnemyKilledCommand {
    static PlayerCommand Create(const BigDouble& amount);
    static PlayerCommandResult ExecuteCommand(const schema::EnemyKilledCommand& command,
                                              const CommandContext& context);
};

// The wave was won: pays for the first time and leads to the next one, perhaps to the end of the stage.
// The last wave of the last stage is played again and again.
struct WaveCompleteCommand {
    static PlayerCommand Create();
    static PlayerCommandResult ExecuteCommand(const schema::WaveCompleteCommand&,
                                              const CommandContext& context);
};

// Too many enemies escaped: sends the player back one wave, but never past a boss.
struct WaveLostCommand {
    static PlayerCommand Create();
    static PlayerCommandResult ExecuteCommand(const schema::WaveLostCommand&, const CommandContext& context);
};

// Brings a player whom a boss sent back before that boss again. Ask Player::LostBossWave first.
struct ReplayBossWaveCommand {
    static PlayerCommand Create(bool activateBossBooster, bool activateLesserBooster);
    static PlayerCommandResult ExecuteCommand(const schema::ReplayBossWaveCommand& command,
                                              const CommandContext& context);
};

}
