#include "commands/pipeline/command_table.h"

#include <algorithm>
#include <cctype>
#include <stdexcept>
#include <vector>

#include "commands/battle/ad_bag_command.h"
#include "commands/battle/booster_commands.h"
#include "commands/battle/offline_coin_commands.h"
#include "commands/battle/power_up_commands.h"
#include "commands/battle/stage_commands.h"
#include "commands/battle/tower_commands.h"
#include "commands/battle/upgrade_commands.h"
#include "commands/battle/wave_commands.h"
#include "schema/player_command.pb.h"

namespace Zedoza::Game {

namespace {

template <class Message>
CommandType On(PlayerCommandResult (*execute)(const Message&, const CommandContext&)) {
    const google::protobuf::FieldDescriptor& field = GetCommandCase(*Message::descriptor());
    return {
        .commandCase = field.number(),
        .name = GetCommandName(field.name()),
        .messageName = Message::descriptor()->name(),
        .isUrgent = false,
        .execute = [execute, &field](const schema::PlayerCommand& command, const CommandContext& context) {
            return execute(static_cast<const Message&>(command.GetReflection()->GetMessage(command, &field)),
                           context);
        }};
}

const std::vector<CommandType>& AllCommands() {
    static const std::vector commands{
        // Towers
        On(BuyTowerCommand::ExecuteCommand),
        On(MoveTowerCommand::ExecuteCommand),
        On(MergeTowersCommand::ExecuteCommand),
        On(SellTowerCommand::ExecuteCommand),
        On(SetActiveTowerCommand::ExecuteCommand),

        // Waves and stages
        On(EnemyKilledCommand::ExecuteCommand),
        On(WaveCompleteCommand::ExecuteCommand),
        On(WaveLostCommand::ExecuteCommand),
        On(ReplayBossWaveCommand::ExecuteCommand),
        On(SetStageCommand::ExecuteCommand),
        On(PrestigeCommand::ExecuteCommand),

        // Power-ups, boosters and bags
        On(ActivatePowerUpCommand::ExecuteCommand),
        On(SetPowerUpSlotCommand::ExecuteCommand),
        On(ActivateBoosterCommand::ExecuteCommand),
        On(SetHyperModeCommand::ExecuteCommand),
        On(AdBagCommand::ExecuteCommand),

        // Upgrades and offline coins
        On(UpgradeLevelCommand::ExecuteCommand),
        On(UpgradeClassCommand::ExecuteCommand),
        On(GrantOfflineCoinsCommand::ExecuteCommand),
        On(SetOfflineTimestampCommand::ExecuteCommand),
    };
    return commands;
}

}

const CommandType& GetCommandType(const schema::PlayerCommand& command) {
    const auto type = std::ranges::find(AllCommands(), int{command.PlayerCommandInternal_case()},
                                        &CommandType::commandCase);
    if (type == AllCommands().end()) throw std::logic_error("Nobody executes " + command.ShortDebugString());
    return *type;
}

const google::protobuf::FieldDescriptor& GetCommandCase(const google::protobuf::Descriptor& message) {
    static const auto& cases = *schema::PlayerCommand::descriptor()->FindOneofByName("PlayerCommandInternal");
    for (int i = 0; i < cases.field_count(); ++i)
        if (cases.field(i)->message_type() == &message) return *cases.field(i);
    throw std::logic_error(message.name() + " is no command");
}

std::string GetCommandName(std::string_view caseName) {
    if (caseName == "offerwall_grant") return "OfferWallGrant";  // content has always written it so

    std::string name;
    bool beginsWord = true;
    for (const char letter : caseName) {
        if (letter != '_') name += beginsWord ? static_cast<char>(std::toupper(letter)) : letter;
        beginsWord = letter == '_' || std::isdigit(letter);
    }
    return name;
}

}
