/*
 * Carries out the player's actions on towers: buy, move, merge, sell and switch the active tower
 * of a class. The Create methods pack a request into a schema message, and ExecuteCommand applies
 * it to the record of context.player. A tower and its slot point at each other, the tower by index
 * and the slot by tower id, so a move has to write both sides. Refused moves, merges and sales are
 * logged and answered with OK before anything has changed.
 */
#include "commands/battle/tower_commands.h"

#include "content/templates/known_ets.h"
#include "player/grant_context.h"
#include "player/model_events.h"
#include "player/player.h"
#include "player/progression.h"
#include "runtime/logging/logger.h"
#include "runtime/logging/stats.h"
#include "schema/commands/battle_commands.pb.h"
#include "schema/player/player.pb.h"

namespace Zedoza::Game {

namespace {

// A cell of the merge board or a placement beside the path.
struct Slot {
    std::int32_t index;
    bool isOnMergeBoard;
};

// A board cell other than -1 wins. Otherwise the placement index is taken unchecked, so the result
// has to pass HasSlot before it serves as an index.
Slot GetSlot(const schema::TowerState& tower) {
    if (tower.mb_cell_index() != -1) return {tower.mb_cell_index(), true};
    return {tower.tower_placement_index(), false};
}

// With 5 placements the indices 0 to 4 pass, while -1 and 5 fail. PlacedTowerId relies on this, as
// it does no check of its own.
bool HasSlot(const schema::Player& record, Slot slot) {
    const int count =
        slot.isOnMergeBoard ? record.mb_cell_states_size() : record.tower_placement_states_size();
    return slot.index >= 0 && slot.index < count;
}

std::string& PlacedTowerId(schema::Player& record, Slot slot) {
    return slot.isOnMergeBoard
               ? *record.mutable_mb_cell_states(slot.index)->mutable_placed_tower_id()
               : *record.mutable_tower_placement_states(slot.index)->mutable_placed_tower_id();
}

// Writes both directions of the link and sets the index of the other kind to -1, so that GetSlot
// finds just one place. The slot that the tower leaves is not cleared here: the caller has to
// refill or empty it.
void MoveTowerTo(schema::Player& record, Slot slot, schema::TowerState& tower) {
    PlacedTowerId(record, slot) = tower.tower_id();
    tower.set_mb_cell_index(slot.isOnMergeBoard ? slot.index : -1);
    tower.set_tower_placement_index(slot.isOnMergeBoard ? -1 : slot.index);
}

}

PlayerCommand BuyTowerCommand::Create() { return PlayerCommand(schema::BuyTowerCommand()); }

// Having exactly the price is enough. The null check comes first because the price is worked out
// from *stage.
bool BuyTowerCommand::CanBuy(const Player& player) {
    const schema::StageComponent* stage = player.CurStage();
    return stage && !player.IsMergeBoardFull() &&
           Progression::CalcTowerCost(*stage, player.CurWaveNumber()) <=
               player.GetBigResourceValue(KnownETs::Coins);
}

PlayerCommandResult BuyTowerCommand::ExecuteCommand(const schema::BuyTowerCommand&,
                                                    const CommandContext& context) {
    Logger("Zedoza.Game.BuyTowerCommand").Info("Executing buy tower command.");
    Player& player = context.player;
    const schema::StageComponent* stage = player.CurStage();
    if (!stage) return Error("Failed to get current stage");

    if (CanBuy(player)) {
        const BigDouble cost = Progression::CalcTowerCost(*stage, player.CurWaveNumber());
        player.GrantBigResource(KnownETs::Coins, -cost, context.commandTime, GrantContextType::BuyTower);
        player.CreateTower(0);
    }
    BuyTowerModelEvent::Raise(player);
    return OK();
}

PlayerCommand MoveTowerCommand::Create(std::string towerId, std::int32_t toIndex, bool onMergeBoard) {
    schema::MoveTowerCommand command;
    command.set_tower_id(std::move(towerId));
    command.set_index(toIndex);
    command.set_on_merge_board(onMergeBoard);
    return PlayerCommand(command);
}

PlayerCommandResult MoveTowerCommand::ExecuteCommand(const schema::MoveTowerCommand& command,
                                                     const CommandContext& context) {
    constexpr Logger log("Zedoza.Game.MoveTowerCommand");
    log.Info("Executing move tower command.");
    Player& player = context.player;
    schema::Player& record = player.Record();
    schema::TowerState* tower = player.GetTowerStateById(command.tower_id());
    const Slot target{command.index(), command.on_merge_board()};
    // The tower's own slot is checked too, because it is about to be emptied or given to the
    // occupant.
    if (!tower || !HasSlot(record, GetSlot(*tower)) || !HasSlot(record, target)) {
        log.Error("The tower ", command.tower_id(), " can't move to the slot ", target.index);
        return OK();
    }

    const Slot origin = GetSlot(*tower);
    // An id that belongs to no tower counts as a free slot. Otherwise the two swap: if A in cell 2
    // goes to cell 5, where B stands, B is written to cell 2 first and then A to cell 5. A move
    // onto its own slot finds the tower itself here and changes nothing.
    if (schema::TowerState* occupant = player.GetTowerStateById(PlacedTowerId(record, target))) {
        MoveTowerTo(record, origin, *occupant);
    } else {
        Stats::Count(StatsAction::tower_placed, StatsProp::type,
                     player.GetEntityTemplateName(tower->tower_etid()), StatsProp::level,
                     tower->merge_level());
        // Nobody takes the old slot, so without this it would still name a tower that stands
        // elsewhere.
        PlacedTowerId(record, origin).clear();
    }
    MoveTowerTo(record, target, *tower);
    MoveTowerModelEvent::Raise(player);
    return OK();
}

PlayerCommand MergeTowersCommand::Create(std::string tower1Id, std::string tower2Id) {
    schema::MergeTowersCommand command;
    command.set_tower1id(std::move(tower1Id));
    command.set_tower2id(std::move(tower2Id));
    return PlayerCommand(command);
}

bool MergeTowersCommand::CanMerge(const Player& player, std::string_view tower1Id,
                                  std::string_view tower2Id) {
    const schema::TowerState* tower1 = player.GetTowerStateById(tower1Id);
    const schema::TowerState* tower2 = player.GetTowerStateById(tower2Id);
    // Comparing the pointers keeps a tower from merging with itself when both ids are the same.
    // Two towers of level 3 with one etid fit, a 3 and a 4 don't.
    return tower1 && tower2 && tower1 != tower2 && tower1->tower_etid() == tower2->tower_etid() &&
           tower1->merge_level() == tower2->merge_level();
}

PlayerCommandResult MergeTowersCommand::ExecuteCommand(const schema::MergeTowersCommand& command,
                                                       const CommandContext& context) {
    constexpr Logger log("Zedoza.Game.MergeTowersCommand");
    log.Info("Executing merge towers command.");
    Player& player = context.player;
    if (!CanMerge(player, command.tower1id(), command.tower2id())) {
        log.Error("The towers ", command.tower1id(), " and ", command.tower2id(), " can't merge");
        return OK();
    }
    schema::TowerState& stays = *player.GetTowerStateById(command.tower1id());
    // Two towers of level 3 leave one of level 4 in the first tower's slot. The reference is not
    // used after RemoveTower has changed the towers.
    stays.set_merge_level(stays.merge_level() + 1);
    player.RemoveTower(command.tower2id());
    MergeTowersModelEvent::Raise(player);
    return OK();
}

PlayerCommand SellTowerCommand::Create(std::string towerId) {
    schema::SellTowerCommand command;
    command.set_tower_id(std::move(towerId));
    return PlayerCommand(command);
}

bool SellTowerCommand::CanSell(const Player& player) {
    const schema::StageComponent* stage = player.CurStage();
    if (!stage) return false;
    const std::int32_t wave = player.CurWaveNumber();
    // With one tower left, 30 coins, a sale worth 20 and a cost of 50 the sale is allowed; with 29
    // coins it is not.
    return player.Record().tower_states_size() > 1 ||
           player.GetBigResourceValue(KnownETs::Coins) + Progression::CalcSellAmount(*stage, wave) >=
               Progression::CalcTowerCost(*stage, wave);
}

PlayerCommandResult SellTowerCommand::ExecuteCommand(const schema::SellTowerCommand& command,
                                                     const CommandContext& context) {
    constexpr Logger log("Zedoza.Game.SellTowerCommand");
    log.Info("Executing sell tower command.");
    Player& player = context.player;
    // CanSell knows nothing of the particular tower, so its id is checked apart. CanSell also
    // ensures the stage that the payment below dereferences.
    if (!CanSell(player) || !player.GetTowerStateById(command.tower_id())) {
        log.Error("The tower ", command.tower_id(), " can't be sold");
        return OK();
    }
    player.RemoveTower(command.tower_id());
    player.GrantBigResource(KnownETs::Coins,
                            Progression::CalcSellAmount(*player.CurStage(), player.CurWaveNumber()),
                            context.commandTime, GrantContextType::SellTower);
    return OK();
}

PlayerCommand SetActiveTowerCommand::Create(schema::TowerClass towerClass, std::int32_t index) {
    schema::SetActiveTowerCommand command;
    command.set_tower_class(towerClass);
    command.set_index(index);
    return PlayerCommand(command);
}

PlayerCommandResult SetActiveTowerCommand::ExecuteCommand(const schema::SetActiveTowerCommand& command,
                                                          const CommandContext& context) {
    constexpr Logger log("Zedoza.Game.SetActiveTowerCommand");
    log.Info("Executing set active tower command.");
    Player& player = context.player;
    const std::int32_t newEtid = player.GetTowerEtid(command.tower_class(), command.index());
    if (newEtid == 0) {
        log.Error("The class has no tower with the index ", command.index());
        return OK();
    }
    // Has to be read before SetActiveTower changes the answer, since the loop finds the towers to
    // switch by their old etid. They keep their slot and merge level.
    const std::int32_t oldEtid = player.GetActiveTowerEtid(command.tower_class());
    player.SetActiveTower(command.tower_class(), command.index());
    for (schema::TowerState& tower : *player.Record().mutable_tower_states())
        if (tower.tower_etid() == oldEtid) tower.set_tower_etid(newEtid);
    return OK();
}

}
