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
#include "commands/session/admin_command.h"
#include "commands/session/complete_ftue_script_command.h"
#include "commands/session/experiment_commands.h"
#include "commands/session/flag_commands.h"
#include "commands/session/record_commands.h"
#include "commands/session/session_commands.h"
#include "schema/commands/player_command.pb.h"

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

template <class Message>
CommandType UrgentlyOn(PlayerCommandResult (*execute)(const Message&, const CommandContext&)) {
    CommandType type = On(execute);
    type.isUrgent = true;
    return type;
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

        // Sessions, experiments and what else a record keeps
        On(StartSessionCommand::ExecuteCommand),
        On(BankSessionTimeCommand::ExecuteCommand),
        On(LogDAUCommand::ExecuteCommand),
        On(SetFlagCommand::ExecuteCommand),
        On(SetTimerCommand::ExecuteCommand),
        On(MarkMOTDSeenCommand::ExecuteCommand),
        On(UpdateAdjustLabelCommand::ExecuteCommand),
        On(CompleteFTUEScriptCommand::ExecuteCommand),
        On(RecordExperimentDecisionCommand::ExecuteCommand),
        On(LogExperimentStateCommand::ExecuteCommand),
        UrgentlyOn(SetExperimentOverridesCommand::ExecuteCommand),
        On(AdminCommand::ExecuteCommand),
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
