/*
 * Completes decoration tasks and, once a world's tasks are done, the world itself. For each
 * command a preview judges whether the step is due, and the execution changes the record and pays
 * through GrantManager. The two commands meet in the task states: a world can be completed when
 * none of the tasks in its group is active any more. Callers need to ask the preview first, as
 * execution repeats little of it.
 */
#include "commands/progression/task_commands.h"

#include <algorithm>

#include "commands/pipeline/command_result.h"
#include "content/templates/components.h"
#include "player/features/tasks.h"
#include "player/grant_context.h"
#include "player/player.h"
#include "player/record_values.h"
#include "player/rules/grant_manager.h"
#include "runtime/clock/game_time.h"
#include "runtime/logging/logger.h"
#include "schema/commands/progression_commands.pb.h"
#include "schema/content/entity_template.pb.h"
#include "schema/player/player.pb.h"

namespace Zedoza::Game {

PlayerCommand CompleteTaskCommand::Create(std::int32_t taskEtid, bool force) {
    schema::CompleteTaskCommand command;
    command.set_task_etid(taskEtid);
    command.set_force(force);
    return PlayerCommand(command);
}

bool CompleteTaskCommand::CanComplete(const Player& player, std::int32_t taskEtid) {
    // Each price entry is compared with the holdings on its own, so one resource that falls short
    // is enough to refuse. An empty price passes.
    const auto isHeld = [&](const auto& cost) {
        return player.GetResourceValue(cost.first, GameTime::Now(), true) >= cost.second;
    };
    return Tasks::IsActive(player, taskEtid) &&
           std::ranges::all_of(Tasks::GetPrice(player, taskEtid), isHeld) &&
           Tasks::HasRequiredLevel(player, taskEtid);
}

PlayerCommandResult CompleteTaskCommand::ExecuteCommand(const schema::CompleteTaskCommand& command,
                                                        const CommandContext& context) {
    constexpr Logger log("Zedoza.Game.CompleteTaskCommand");
    log.Info("Executing CompleteTask command.");
    Player& player = context.player;
    const std::int32_t etid = command.task_etid();
    const schema::ComponentSet& components = ComponentsOf(player, etid);
    // An id without a task is logged and answered with OK, before anything is taken or paid.
    if (!components.has_task()) {
        log.Error("There is no task with the etid ", etid);
        return OK();
    }
    if (!command.force()) {
        // Tested before the price is taken, so that a refusal costs the player nothing.
        if (!Tasks::HasRequiredLevel(player, etid))
            return Error("Player does not have the required level to complete the task");
        // The amount is negated because a grant below zero takes away: a price of 50 is granted as
        // -50.
        for (const auto& [resource, amount] : Tasks::GetPrice(player, etid))
            player.GrantResource(resource, Saturate(-amount), GameTime::Now(), GrantContextType::Task);
    }
    GrantManager::ProcessGrants(components.task().completion_rewards(), player, context.commandTime,
                                GrantContextType::Task);
    // Keeps an id from being listed twice when a completed task is sent again.
    if (!Tasks::IsComplete(player, etid)) player.Record().add_completed_tasks(etid);
    return OK();
}

PlayerCommand DecorationWorldCompletedCommand::Create(std::int32_t worldEtid) {
    schema::DecorationWorldCompletedCommand command;
    command.set_task_world_etid(worldEtid);
    return PlayerCommand(command);
}

bool DecorationWorldCompletedCommand::CanComplete(const Player& player, std::int32_t worldEtid) {
    const schema::ComponentSet& components = ComponentsOf(player, worldEtid);
    if (!components.has_task_world() ||
        std::ranges::count(player.Record().completed_decoration_worlds(), worldEtid) > 0)
        return false;
    const std::vector<std::int32_t> tasks =
        Tasks::GetAllInGroup(player, components.task_world().task_group_id());
    // The test for an empty list matters, since none_of is true for no tasks at all and a world
    // without tasks would otherwise count as done.
    return !tasks.empty() &&
           std::ranges::none_of(tasks, [&](std::int32_t task) { return Tasks::IsActive(player, task); });
}

PlayerCommandResult DecorationWorldCompletedCommand::ExecuteCommand(
    const schema::DecorationWorldCompletedCommand& command, const CommandContext& context) {
    Logger("Zedoza.Game.DecorationWorldCompletedCommand").Info("Executing DecorationWorldCompleted command.");
    Player& player = context.player;
    // Recorded before the rewards are looked up, so a world that the tuning sequence does not name
    // is still marked as completed and answers a plain OK. CanComplete reads this list to refuse
    // the world from then on.
    player.Record().add_completed_decoration_worlds(command.task_world_etid());

    PlayerCommandResult result = OK();
    for (const schema::DecorationWorldTuning& world : player.Tuning().decoration_world_sequence())
        if (world.task_world_etid() == command.task_world_etid())
            result = OKWithGrants(GrantManager::ProcessGrants(world.completion_rewards(), player,
                                                              GameTime::Now(), GrantContextType::Decoration)
                                      .allGrants);
    return result;
}

}
