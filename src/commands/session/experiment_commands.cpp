/*
 * Keeps three separate things in the player's record: the decision for each experiment, the
 * variants last logged, and the variants that developers force. Decisions are merged by experiment
 * name, whereas each of the other two maps is replaced whole. None of the handlers reads or
 * adjusts what the others wrote.
 */
#include "commands/session/experiment_commands.h"

#include "player/player.h"
#include "schema/commands/session_commands.pb.h"
#include "schema/player/player.pb.h"

namespace Zedoza::Game {

PlayerCommand RecordExperimentDecisionCommand::Create(std::string experimentName, float hashRoll,
                                                      bool hasAssignedTreatment,
                                                      std::int32_t assignedTreatment) {
    schema::RecordExperimentDecisionCommand command;
    command.set_experiment_name(std::move(experimentName));
    command.set_hash_roll(hashRoll);
    // Sent beside the number because 0 is also what an unset number reads as; alone it couldn't
    // tell variant 0 from no variant.
    command.set_has_assigned_treatment(hasAssignedTreatment);
    command.set_assigned_treatment(assignedTreatment);
    return PlayerCommand(command);
}

PlayerCommandResult RecordExperimentDecisionCommand::ExecuteCommand(
    const schema::RecordExperimentDecisionCommand& command, const CommandContext& context) {
    // Built from scratch, so nothing of an earlier decision lingers in the entry. The name is
    // stored both as the key and inside the state, and the two must agree. A later decision under
    // the same name takes the place of the first.
    schema::ExperimentState state;
    state.set_experiment_name(command.experiment_name());
    state.set_hash_roll(command.hash_roll());
    state.set_has_assigned_treatment(command.has_assigned_treatment());
    state.set_assigned_treatment(command.assigned_treatment());
    (*context.player.Record().mutable_experiment_states())[command.experiment_name()] = std::move(state);
    return OK();
}

PlayerCommand LogExperimentStateCommand::Create(const ExperimentVariants& state) {
    schema::LogExperimentStateCommand command;
    command.mutable_experiment_state()->insert(state.begin(), state.end());
    return PlayerCommand(command);
}

// The record ends up with exactly the logged variants: after a=1, b=2, a log of a=1 drops b.
PlayerCommandResult LogExperimentStateCommand::ExecuteCommand(
    const schema::LogExperimentStateCommand& command, const CommandContext& context) {
    *context.player.Record().mutable_last_recorded_experiment_state() = command.experiment_state();
    return OK();
}

PlayerCommand SetExperimentOverridesCommand::Create(const ExperimentVariants& overrides) {
    schema::SetExperimentOverridesCommand command;
    command.mutable_experiment_overrides()->insert(overrides.begin(), overrides.end());
    return PlayerCommand(command);
}

// An empty list is how all overrides are taken back, since no entry survives from the list before.
PlayerCommandResult SetExperimentOverridesCommand::ExecuteCommand(
    const schema::SetExperimentOverridesCommand& command, const CommandContext& context) {
    *context.player.Record().mutable_experiment_overrides() = command.experiment_overrides();
    return OK();
}

}
