#pragma once

#include <QCoroTask>
#include <cstdint>
#include <memory>
#include <string>

#include "common/date_time.h"

namespace google::protobuf {
class Message;
}

namespace schema {
class PlayerCommand;
class PlayerCommandResult;
}

namespace Zedoza::Game {

class Player;

// What an executor answers and a sender receives; never null. Only a source that looks inside needs the
// record's header, which is slow to compile.
using PlayerCommandResult = std::shared_ptr<schema::PlayerCommandResult>;

PlayerCommandResult OK();
// An error stops the game with a restart: a sender asks first, with the very check that the command makes.
PlayerCommandResult Error(std::string message);

// What an executor works with beside its own message.
struct CommandContext {
    Player& player;
    DateTime commandTime;  // when the command was made; amounts and grants count from it
};

// A command on its way to a player: PlayerCommand::Enqueue(MergeTowersCommand::Create(stays, leaves));
class PlayerCommand {
public:
    // Takes the message of any command.
    explicit PlayerCommand(const google::protobuf::Message& message);
    explicit PlayerCommand(const schema::PlayerCommand& envelope);

    // Runs the command at once, or right after the batch that is running. The task ends when the command ran,
    // the save was written if due, and the events were delivered.
    static QCoro::Task<PlayerCommandResult> Enqueue(PlayerCommand command, std::int64_t playerId = 0);

    schema::PlayerCommand& Envelope() const { return *envelope_; }

private:
    std::shared_ptr<schema::PlayerCommand> envelope_;
};

}
