/*
 * Builds the table that leads from a case of the command envelope to its executor. MakeCommandType
 * finds the case by message type and wraps the executor so that it gets the inner message.
 * AllCommands joins the folders' lists on first use, and GetCommandType searches them by case
 * number.
 */
#include "commands/pipeline/command_table.h"

#include <QChar>
#include <algorithm>
#include <cctype>
#include <iterator>
#include <stdexcept>

#include "schema/commands/player_command.pb.h"

namespace Zedoza::Game {

CommandType MakeCommandType(const google::protobuf::Descriptor& message, Executor execute) {
    const google::protobuf::FieldDescriptor& field = GetCommandCase(message);
    return {
        .commandCase = field.number(),
        .name = GetCommandName(field.name()),
        .messageName = message.name(),
        .isUrgent = false,
        .execute = [execute, &field](const schema::PlayerCommand& command, const CommandContext& context) {
            return execute(command.GetReflection()->GetMessage(command, &field), context);
        }};
}

std::function<bool(const schema::PlayerCommand&, const Player&)> OnMessage(
    const google::protobuf::Descriptor& message, PaymentCheck check) {
    const google::protobuf::FieldDescriptor& field = GetCommandCase(message);
    return [check, &field](const schema::PlayerCommand& command, const Player& player) {
        return check(command.GetReflection()->GetMessage(command, &field), player);
    };
}

const CommandList& AllCommands() {
    // Built once and never changed, so references to its entries, such as those the queue keeps,
    // stay valid.
    static const CommandList commands = [] {
        CommandList all;
        for (const auto list : {ListBattleCommands, ListSessionCommands, ListEconomyCommands,
                                ListProgressionCommands, ListSocialCommands, ListAdCommands})
            std::ranges::move(list(), std::back_inserter(all));
        return all;
    }();
    return commands;
}

const CommandType& GetCommandType(const schema::PlayerCommand& command) {
    const auto type = std::ranges::find(AllCommands(), int{command.PlayerCommandInternal_case()},
                                        &CommandType::commandCase);
    // An envelope with nothing set ends here as well: its case is 0, and protobuf field numbers
    // start at 1.
    if (type == AllCommands().end()) throw std::logic_error("Nobody executes " + command.ShortDebugString());
    return *type;
}

const google::protobuf::FieldDescriptor& GetCommandCase(const google::protobuf::Descriptor& message) {
    static const auto& cases = *schema::PlayerCommand::descriptor()->FindOneofByName("PlayerCommandInternal");
    // Compares descriptors by address, as a generated message type has just one. If two cases
    // shared a type, the first would be found.
    for (int i = 0; i < cases.field_count(); ++i)
        if (cases.field(i)->message_type() == &message) return *cases.field(i);
    throw std::logic_error(message.name() + " is no command");
}

std::string GetCommandName(std::string_view caseName) {
    // The rule below would make it "OfferwallGrant".
    if (caseName == "offerwall_grant") return "OfferWallGrant";  // content has always written it so

    std::string name;
    bool beginsWord = true;
    for (const char letter : caseName) {
        if (letter != '_') name += beginsWord ? static_cast<char>(QChar::toUpper(char32_t(letter))) : letter;
        // A digit ends a word just as an underscore does, so tier2_up and tier2up would both
        // become "Tier2Up".
        beginsWord = letter == '_' || std::isdigit(letter);
    }
    return name;
}

}
