#pragma once

#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "commands/pipeline/player_command.h"

namespace google::protobuf {
class Descriptor;
class FieldDescriptor;
}

namespace Zedoza::Game {

struct CommandType {
    int commandCase;          // of the envelope
    std::string name;         // "MergeTowers"; content waits for commands by it
    std::string messageName;  // "MergeTowersCommand"
    bool isUrgent;            // a success is saved at once
    std::function<PlayerCommandResult(const schema::PlayerCommand&, const CommandContext&)> execute;
    // Of a payment from outside: whether the player has had it. Empty for other commands.
    std::function<bool(const schema::PlayerCommand&, const Player&)> isPaid = {};
};

using CommandList = std::vector<CommandType>;

// Each folder of commands lists its own, in its command_list.cpp.
CommandList ListAdCommands();
CommandList ListBattleCommands();
CommandList ListEconomyCommands();
CommandList ListProgressionCommands();
CommandList ListSessionCommands();
CommandList ListSocialCommands();
const CommandList& AllCommands();

using Executor = std::function<PlayerCommandResult(const google::protobuf::Message&, const CommandContext&)>;
CommandType MakeCommandType(const google::protobuf::Descriptor& message, Executor execute);

using PaymentCheck = std::function<bool(const google::protobuf::Message&, const Player&)>;
std::function<bool(const schema::PlayerCommand&, const Player&)> OnMessage(
    const google::protobuf::Descriptor& message, PaymentCheck check);

// A row of a list.
template <class Message>
CommandType On(PlayerCommandResult (*execute)(const Message&, const CommandContext&)) {
    return MakeCommandType(*Message::descriptor(), [execute](const google::protobuf::Message& message,
                                                             const CommandContext& context) {
        return execute(static_cast<const Message&>(message), context);
    });
}

template <class Message>
CommandType UrgentlyOn(PlayerCommandResult (*execute)(const Message&, const CommandContext&)) {
    CommandType type = On(execute);
    type.isUrgent = true;
    return type;
}

// A payment from outside: saved at once, and made up for in a save that lacks it (see Receipts).
template <class Message, class IsPaid>
CommandType PaysOnce(PlayerCommandResult (*execute)(const Message&, const CommandContext&), IsPaid isPaid) {
    CommandType type = UrgentlyOn(execute);
    type.isPaid = OnMessage(*Message::descriptor(),
                            [isPaid](const google::protobuf::Message& message, const Player& player) {
                                return isPaid(player, static_cast<const Message&>(message));
                            });
    return type;
}

// Throws for a command that is missing in the table.
const CommandType& GetCommandType(const schema::PlayerCommand& command);

// The envelope's case for a message. Throws for a message that is no command.
const google::protobuf::FieldDescriptor& GetCommandCase(const google::protobuf::Descriptor& message);

// The case merge_towers is known as "MergeTowers".
std::string GetCommandName(std::string_view caseName);

}
