#pragma once

#include <cstdint>
#include <map>
#include <string>

#include "commands/pipeline/player_command.h"

namespace schema {
class LogExperimentStateCommand;
class RecordExperimentDecisionCommand;
class SetExperimentOverridesCommand;
}

namespace Zedoza::Game {

using ExperimentVariants = std::map<std::string, std::int32_t>;

// Remembers whether the player takes part in an experiment, so that the dice are rolled once.
struct RecordExperimentDecisionCommand {
    static PlayerCommand Create(std::string experimentName, float hashRoll, bool hasAssignedTreatment,
                                std::int32_t assignedTreatment);
    static PlayerCommandResult ExecuteCommand(const schema::RecordExperimentDecisionCommand& command,
                                              const CommandContext& context);
};

// Remembers what analytics was last told of the player's experiments.
struct LogExperimentStateCommand {
    static PlayerCommand Create(const ExperimentVariants& state);
    static PlayerCommandResult ExecuteCommand(const schema::LogExperimentStateCommand& command,
                                              const CommandContext& context);
};

// Developers choose the variants; the list replaces the one before.
struct SetExperimentOverridesCommand {
    static PlayerCommand Create(const ExperimentVariants& overrides);
    static PlayerCommandResult ExecuteCommand(const schema::SetExperimentOverridesCommand& command,
                                              const CommandContext& context);
};

}
