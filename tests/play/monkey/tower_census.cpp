/*
 * Compares the towers in the player's record with those of the previous count, and throws when one
 * has gone or fallen without a command that explains it. Commands are gathered from the event bus
 * between counts and used up by the next one. A separate check compares the record with what the
 * battle shows.
 */
#include "play/monkey/tower_census.h"

#include <algorithm>
#include <stdexcept>

#include "common/texts/text.h"
#include "player/player.h"
#include "runtime/game_state.h"
#include "runtime/service_locator.h"
#include "runtime/tasks/view_event_bus.h"
#include "schema/content/entity_template.pb.h"
#include "schema/player/player.pb.h"
#include "simulation/state/game_loop_state.h"

namespace Zedoza::Game {

[[noreturn]] static void Miss(const std::string& tower, std::string_view how) {
    throw std::runtime_error(Text("A tower is lost, ", tower, ": ", how));
}

// Exactly one of the two places must hold the tower: neither is wrong, and so are both at once. An
// index outside its row, such as -1, means that it isn't there.
static bool IsInItsSlot(const schema::Player& record, const schema::TowerState& tower) {
    const auto holdsIt = [&](const auto& row, int index) {
        return index >= 0 && index < row.size() && row[index].placed_tower_id() == tower.tower_id();
    };
    return holdsIt(record.mb_cell_states(), tower.mb_cell_index()) !=
           holdsIt(record.tower_placement_states(), tower.tower_placement_index());
}

KnownTowers ListTowers(const schema::Player& record) {
    KnownTowers towers;
    for (const schema::TowerState& tower : record.tower_states())
        towers[tower.tower_id()] = {.kind = tower.tower_etid(), .level = tower.merge_level()};
    return towers;
}

void ForgetWhatContentLacks(KnownTowers& towers) {
    const auto kinds = GameState::Player->GetEntityTemplatesByTag(schema::Tower);
    std::erase_if(towers, [&](const auto& tower) {
        return std::ranges::count(kinds, tower.second.kind, &schema::EntityTemplate::entity_template_id) == 0;
    });
}

void TowerCensus::ListenToCommands() {
    const std::shared_ptr<ViewEventBus> bus = ServiceLocator::ViewEvents;
    if (!bus || bus == bus_.lock()) return;
    bus_ = bus;
    listening_ = bus->Subscribe(schema::ViewEvent::kCommandEnqueued, [this](const schema::ViewEvent& event) {
        ++commands_[event.command_enqueued().command_name()];
    });
}

void TowerCensus::Count() {
    ListenToCommands();
    if (!GameState::Player) return;
    const schema::Player& record = GameState::Player->Record();
    for (const schema::TowerState& tower : record.tower_states())
        if (!IsInItsSlot(record, tower)) Miss(tower.tower_id(), "no slot holds it");

    // Taken over before the comparison, so that a vanished tower is reported once and the next
    // count starts from what is there.
    const KnownTowers now = ListTowers(record);
    KnownTowers before = std::exchange(towers_, now);
    auto commands = std::exchange(commands_, {});
    const bool isAnotherPlayer = std::exchange(playerId_, record.id()) != record.id();
    // The id is compared first, so the permission stays until the player really changes.
    if (isAnotherPlayer && std::exchange(MayStartOver, false)) return;
    // A new Player object means a start, even with the same id.
    const bool hasStarted = player_.lock() != GameState::Player;
    player_ = GameState::Player;
    if (hasStarted && std::exchange(isEitherSave_, false)) return;
    if (hasStarted) ForgetWhatContentLacks(before);
    if (commands["Prestige"] > 0) return;
    // A budget, not a match by id: with one merge and one sale two towers may go, from 2 to 1 to
    // 0, and a third throws. It is lowered just for a missing tower.
    int mayGo = commands["MergeTowers"] + commands["SellTower"];
    for (const auto& [tower, known] : before) {
        if (!now.contains(tower) && mayGo-- <= 0) Miss(tower, "it was neither merged nor sold");
        if (now.contains(tower) && now.at(tower).level < known.level) Miss(tower, "its level has fallen");
    }
}

void TowerCensus::FindAllOnBoard(const GameLoopState& battle) {
    for (const schema::TowerState& tower : GameState::Player->Record().tower_states())
        if (std::ranges::none_of(battle.activeTowerInfos,
                                 [&](const auto& shown) { return shown->towerId == tower.tower_id(); }))
            Miss(tower.tower_id(), "it isn't on the board");
}

}
