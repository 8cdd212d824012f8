/*
 * Answers questions about tasks from their templates and the player's record, and changes neither.
 * IsActive applies IsComplete to the task and to each one it requires, while price and level are
 * separate questions that a caller must ask for itself.
 */
#include "player/features/tasks.h"

#include <algorithm>
#include <stdexcept>

#include "content/templates/components.h"
#include "player/player.h"
#include "schema/content/entity_template.pb.h"
#include "schema/player/player.pb.h"

namespace Zedoza::Game::Tasks {

bool IsComplete(const Player& player, std::int32_t taskEtid) {
    return std::ranges::count(player.Record().completed_tasks(), taskEtid) > 0;
}

bool IsActive(const Player& player, std::int32_t taskEtid) {
    const schema::ComponentSet& components = ComponentsOf(player, taskEtid);
    // Without the check for a task component, any other template would count as active, since it
    // requires nothing. A task without required ones is active until it is complete.
    return components.has_task() && !IsComplete(player, taskEtid) &&
           std::ranges::all_of(components.task().required_completed_tasks(),
                               [&](std::int32_t required) { return IsComplete(player, required); });
}

std::map<std::int32_t, std::int64_t> GetPrice(const Player& player, std::int32_t taskEtid) {
    std::map<std::int32_t, std::int64_t> price;
    for (const schema::TaskItemReq& item : ComponentsOf(player, taskEtid).task().required_items()) {
        const schema::EntityTemplate* et = player.GetEntityTemplateById(item.item_etid());
        // Amounts add up when a resource is listed twice: 30 and 20 cost 50.
        if (et && HasTag(*et, schema::Resource)) price[item.item_etid()] += item.amount();
    }
    return price;
}

bool HasRequiredLevel(const Player& player, std::int32_t taskEtid) {
    return player.PlayerLevel() >= ComponentsOf(player, taskEtid).task().required_level();
}

std::vector<std::int32_t> GetAllInGroup(const Player& player, std::string_view groupId) {
    std::vector<std::int32_t> tasks;
    for (const schema::EntityTemplate* task : player.GetEntityTemplatesByTag(schema::Task))
        if (task->components().task().group_id() == groupId) tasks.push_back(task->entity_template_id());
    return tasks;
}

std::int32_t GetCurrentWorld(const Player& player) {
    const auto& sequence = player.Tuning().decoration_world_sequence();
    if (sequence.empty()) throw std::runtime_error("The tuning names no decoration world");
    const auto& completed = player.Record().completed_decoration_worlds();
    // The order of the sequence decides, not the number completed: with the first and third of
    // three done, the second is current.
    const auto current = std::ranges::find_if(sequence, [&](const schema::DecorationWorldTuning& world) {
        return std::ranges::count(completed, world.task_world_etid()) == 0;
    });
    return (current == sequence.end() ? sequence[sequence.size() - 1] : *current).task_world_etid();
}

}
