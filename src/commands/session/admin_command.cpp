/*
 * Builds the messages for developer actions and hands a received one to AdminManager. Three of the
 * builders have an action type of their own; the rest share the DevAction type and are told apart
 * by the text they carry.
 */
#include "commands/session/admin_command.h"

#include "commands/rules/admin_manager.h"
#include "schema/commands/session_commands.pb.h"
#include "schema/content/tower.pb.h"

namespace Zedoza::Game {

// The same four fields serve every action, so their meaning hangs on the type: the first number is
// an etid for a grant, but a step or a value for a counter.
static PlayerCommand Make(schema::AdminActionType type, std::string text, std::int32_t argument,
                          std::int32_t argument2 = 0) {
    schema::AdminCommand command;
    command.set_action_type(type);
    command.set_string_argument(std::move(text));
    command.set_int_argument(argument);
    command.set_int_argument2(argument2);
    return PlayerCommand(command);
}

PlayerCommand AdminCommand::ResourceGrant(std::int32_t etid, std::int32_t amount) {
    return Make(schema::GrantResource, {}, etid, amount);
}

PlayerCommand AdminCommand::TestCounter(std::string name, std::int32_t increment) {
    return Make(schema::TestCounter, std::move(name), increment);
}

PlayerCommand AdminCommand::SetCounter(std::string name, std::int32_t value) {
    return Make(schema::SetCounter, std::move(name), value);
}

PlayerCommand AdminCommand::DevAction(std::string name, std::int32_t argument, std::int32_t argument2) {
    return Make(schema::DevAction, std::move(name), argument, argument2);
}

PlayerCommand AdminCommand::ForcePlacedTowers(schema::TowerClass leftClass, std::int32_t leftRarity,
                                              schema::TowerClass rightClass, std::int32_t rightRarity) {
    // Packs class and rarity of a tower into one number, as the message has just two. With 5
    // classes, rarity 2 and class 3 would give 2 * 5 + 3 = 13; 13 / 5 and 13 % 5 give them back.
    // This holds while a class lies between 0 and TowerClassCount - 1.
    return DevAction("ForcePlacedTowers", leftRarity * schema::TowerClassCount + leftClass,
                     rightRarity * schema::TowerClassCount + rightClass);
}

PlayerCommandResult AdminCommand::ExecuteCommand(const schema::AdminCommand& command,
                                                 const CommandContext& context) {
    return AdminManager::Execute(command, context);
}

}
