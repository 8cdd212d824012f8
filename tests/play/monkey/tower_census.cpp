#include "play/monkey/tower_census.h"

#include <algorithm>
#include <stdexcept>

#include "common/texts/text.h"
#include "player/player.h"
#include "runtime/game_state.h"
#include "runtime/service_locator.h"
#include "runtime/tasks/view_event_bus.h"
#include "schema/player/player.pb.h"
#include "simulation/state/game_loop_state.h"

namespace Zedoza::Game {

[[noreturn]] static void Miss(const std::string& tower, std::string_view how) {
    throw std::runtime_error(Text("A tower is lost, ", tower, ": ", how));
}

static bool IsInItsSlot(const schema::Player& record, const schema::TowerState& tower) {
    const auto holdsIt = [&](const auto& row, int index) {
        return index >= 0 && index < row.size() && row[index].placed_tower_id() == tower.tower_id();
    };
    return holdsIt(record.mb_cell_states(), tower.mb_cell_index()) !=
           holdsIt(record.tower_placement_states(), tower.tower_placement_index());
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
    std::map<std::string, std::int32_t> now;
    for (const schema::TowerState& tower : record.tower_states()) {
        if (!IsInItsSlot(record, tower)) Miss(tower.tower_id(), "no slot holds it");
        now[tower.tower_id()] = tower.merge_level();
    }

    const auto before = std::exchange(levels_, now);
    auto commands = std::exchange(commands_, {});
    const bool isAnotherPlayer = std::exchange(playerId_, record.id()) != record.id();
    if (isAnotherPlayer && std::exchange(MayStartOver, false)) return;
    const bool hasStarted = player_.lock() != GameState::Player;
    player_ = GameState::Player;
    if (hasStarted && std::exchange(isEitherSave_, false)) return;
    if (commands["Prestige"] > 0) return;
    int mayGo = commands["MergeTowers"] + commands["SellTower"];
    for (const auto& [tower, level] : before) {
        if (!now.contains(tower) && mayGo-- <= 0) Miss(tower, "it was neither merged nor sold");
        if (now.contains(tower) && now[tower] < level) Miss(tower, "its level has fallen");
    }
}

void TowerCensus::FindAllOnBoard(const GameLoopState& battle) {
    for (const schema::TowerState& tower : GameState::Player->Record().tower_states())
        if (std::ranges::none_of(battle.activeTowerInfos,
                                 [&](const auto& shown) { return shown->towerId == tower.tower_id(); }))
            Miss(tower.tower_id(), "it isn't on the board");
}

}
