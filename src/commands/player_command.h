#pragma once

#include <QCoroTask>
#include <cstdint>
#include <string>

#include "common/date_time.h"
#include "schema/player_command.pb.h"

namespace Zedoza::Game {

class Player;

using PlayerCommandResult = schema::PlayerCommandResult;

// What an executor works with beside its own message.
struct CommandContext {
    Player& player;
    DateTime commandTime;  // when the command was made; amounts and grants count from it
};

PlayerCommandResult OK();
// An error stops the game with a restart: a sender asks first, with the very check that the command makes.
PlayerCommandResult Error(std::string message);

namespace PlayerCommand {

// Runs the command at once, or right after the batch that is running. The task ends when the command ran, its
// events were delivered and the save was written if due.
QCoro::Task<PlayerCommandResult> Enqueue(schema::PlayerCommand command, std::int64_t playerId = 0);

}

}
