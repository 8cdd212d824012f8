/*
 * Writes device tokens and the foreign game state into the player's record. Create copies the
 * values into a message, and ExecuteCommand later applies them to the record that the context
 * gives it. Tokens gather in a list, while the foreign state is a map that can be replaced whole
 * or one key at a time.
 */
#include "commands/session/device_commands.h"

#include <algorithm>

#include "player/player.h"
#include "schema/commands/session_commands.pb.h"
#include "schema/player/player.pb.h"

namespace Zedoza::Game {

PlayerCommand RecordDeviceTokenCommand::Create(std::string token) {
    schema::RecordDeviceTokenCommand command;
    command.set_token(std::move(token));
    return PlayerCommand(command);
}

PlayerCommandResult RecordDeviceTokenCommand::ExecuteCommand(const schema::RecordDeviceTokenCommand& command,
                                                             const CommandContext& context) {
    schema::Player& record = context.player.Record();
    // Compares the text of each saved token, so sending a known one again leaves the list as it is
    // and still succeeds.
    if (std::ranges::count(record.device_tokens(), command.token(), &schema::DeviceToken::token) == 0)
        record.add_device_tokens()->set_token(command.token());
    return OK();
}

PlayerCommand SetForeignGameStateCommand::Create(const std::map<std::string, std::string>& state) {
    schema::SetForeignGameStateCommand command;
    command.mutable_map()->insert(state.begin(), state.end());
    return PlayerCommand(command);
}

// Keys that the command lacks are lost: a=1, b=2 replaced by b=3 leaves b=3 alone. An empty map
// clears the state.
PlayerCommandResult SetForeignGameStateCommand::ExecuteCommand(
    const schema::SetForeignGameStateCommand& command, const CommandContext& context) {
    *context.player.Record().mutable_foreign_game_state()->mutable_map() = command.map();
    return OK();
}

PlayerCommand SetForeignGameStateKeyCommand::Create(std::string key, std::string value) {
    schema::SetForeignGameStateKeyCommand command;
    command.set_key(std::move(key));
    command.set_value(std::move(value));
    return PlayerCommand(command);
}

// Touches one key and keeps the others: a=1, b=2 with b=3 gives a=1, b=3. An empty value stays as
// an entry; it doesn't remove the key.
PlayerCommandResult SetForeignGameStateKeyCommand::ExecuteCommand(
    const schema::SetForeignGameStateKeyCommand& command, const CommandContext& context) {
    (*context.player.Record().mutable_foreign_game_state()->mutable_map())[command.key()] = command.value();
    return OK();
}

}
