/*
 * Gathers the handlers of the session commands into one list for the command table. Each entry is
 * a static function that takes its own schema message and the context, and the generated headers
 * included here make those messages complete types.
 */
#include "commands/pipeline/command_table.h"
#include "commands/session/admin_command.h"
#include "commands/session/complete_ftue_script_command.h"
#include "commands/session/device_commands.h"
#include "commands/session/experiment_commands.h"
#include "commands/session/flag_commands.h"
#include "commands/session/record_commands.h"
#include "commands/session/session_commands.h"
#include "schema/commands/progression_commands.pb.h"
#include "schema/commands/session_commands.pb.h"
#include "schema/commands/social_commands.pb.h"

namespace Zedoza::Game {

// On receives nothing but the handler, so the kind of message can be known only from the handler's
// first parameter. Changing that parameter changes which command the entry answers to. The
// experiment overrides alone are entered with UrgentlyOn.
CommandList ListSessionCommands() {
    return {
        On(AdminCommand::ExecuteCommand),
        On(CompleteFTUEScriptCommand::ExecuteCommand),
        On(RecordDeviceTokenCommand::ExecuteCommand),
        On(SetForeignGameStateCommand::ExecuteCommand),
        On(SetForeignGameStateKeyCommand::ExecuteCommand),
        On(RecordExperimentDecisionCommand::ExecuteCommand),
        On(LogExperimentStateCommand::ExecuteCommand),
        UrgentlyOn(SetExperimentOverridesCommand::ExecuteCommand),
        On(SetFlagCommand::ExecuteCommand),
        On(SetTimerCommand::ExecuteCommand),
        On(MarkMOTDSeenCommand::ExecuteCommand),
        On(UpdateAdjustLabelCommand::ExecuteCommand),
        On(StartSessionCommand::ExecuteCommand),
        On(BankSessionTimeCommand::ExecuteCommand),
        On(LogDAUCommand::ExecuteCommand),
    };
}

}
