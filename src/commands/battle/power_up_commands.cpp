/*
 * Starts the cooldown of a used power-up and changes which power-up sits in which slot. The two
 * commands meet in the slots of the player's record: one writes a template id into a slot, the
 * other looks up the slot by that id to find the cooldown to set.
 */
#include "commands/battle/power_up_commands.h"

#include "player/player.h"
#include "player/progression.h"
#include "runtime/logging/logger.h"
#include "runtime/logging/stats.h"
#include "schema/commands/battle_commands.pb.h"
#include "schema/content/entity_template.pb.h"
#include "schema/player/player.pb.h"

namespace Zedoza::Game {

namespace {

// Takes two steps, because the power-up only says that it places a path effect; the kind of effect
// stands in a second template. If that template isn't found the answer is false, and the power-up
// keeps its plain cooldown.
bool IsTimeWarp(const Player& player, const schema::PowerUpComponent& powerUp) {
    if (powerUp.power_up_type() != schema::PowerUpTypePathEffect) return false;
    const schema::EntityTemplate* effect =
        player.GetEntityTemplateById(powerUp.path_effect().path_effect_etid());
    return effect && effect->components().path_effect().path_effect_type() == schema::PathEffectTypeTimeWarp;
}

// Only a time warp's cooldown changes with the wave and its upgrades.
float CalcCooldown(const Player& player, const schema::EntityTemplate& et) {
    const schema::PowerUpComponent& powerUp = et.components().power_up();
    // The test for an empty list must come before modifiers(0) is read below. Only that first
    // modifier shapes the cooldown.
    if (!IsTimeWarp(player, powerUp) || powerUp.modifiers().empty()) return powerUp.cooldown();
    const BigDouble seconds =
        Progression::CalcPowerUpStat(powerUp.modifiers(0), powerUp.cooldown(), player.CurWaveNumber(),
                                     player.GetUpgradeLevel(et.entity_template_id()));
    return static_cast<float>(seconds.ToDouble());
}

}

PlayerCommand ActivatePowerUpCommand::Create(std::int32_t powerUpEtid) {
    schema::ActivatePowerUpCommand command;
    command.set_power_up_etid(powerUpEtid);
    return PlayerCommand(command);
}

// The cooldown belongs to the slot, not to the power-up: its id is PowerUpSlotCooldownIdBegin plus
// the slot. If that began at 100, slot 2 would cool down under 102. SetPowerUpSlotCommand changes
// only the slot's etid and leaves a running cooldown alone.
PlayerCommandResult ActivatePowerUpCommand::ExecuteCommand(const schema::ActivatePowerUpCommand& command,
                                                           const CommandContext& context) {
    Logger("Zedoza.Game.ActivatePowerUpCommand").Info("Executing power up command.");
    Player& player = context.player;
    const schema::EntityTemplate* et = player.GetEntityTemplateById(command.power_up_etid());
    if (!et) return Error(Text("Power up etid does not exist, etid: ", command.power_up_etid()));

    // One that sits in no slot cools down under an id that no slot has.
    player.SetCooldown(Player::PowerUpSlotCooldownIdBegin + player.GetPowerUpSlot(command.power_up_etid()),
                       CalcCooldown(player, *et));
    // An unknown etid has returned by now, so it isn't counted as a use.
    Stats::Count(StatsAction::powerup_used, StatsProp::powerup_name,
                 et->components().power_up().display_name());
    return OK();
}

PlayerCommand SetPowerUpSlotCommand::Create(std::int32_t slotIndex, std::int32_t powerUpEtid) {
    schema::SetPowerUpSlotCommand command;
    command.set_slot_index(slotIndex);
    command.set_power_up_etid(powerUpEtid);
    return PlayerCommand(command);
}

PlayerCommandResult SetPowerUpSlotCommand::ExecuteCommand(const schema::SetPowerUpSlotCommand& command,
                                                          const CommandContext& context) {
    constexpr Logger log("Zedoza.Game.SetPowerUpSlotCommand");
    log.Info("Executing set power up slot command.");
    schema::Player& record = context.player.Record();
    // Slots aren't created here, so the index must already exist in the record. With three slots 0
    // to 2 pass, while -1 and 3 are logged, change nothing and still answer OK.
    if (command.slot_index() < 0 || command.slot_index() >= record.power_up_slot_states_size()) {
        log.Error("There is no power-up slot ", command.slot_index());
        return OK();
    }
    record.mutable_power_up_slot_states(command.slot_index())->set_power_up_etid(command.power_up_etid());
    return OK();
}

}
