/*
 * Moves the player to a stage and carries out a prestige, which trades progress for scrolls. A
 * prestige first reads what it needs from the old progress, then resets waves and stages, coins,
 * the minimum merge level and the towers, and raises the prestige count last. Both commands write
 * straight into the player's record.
 */
#include "commands/battle/stage_commands.h"

#include <algorithm>

#include "content/templates/known_ets.h"
#include "player/grant_context.h"
#include "player/player.h"
#include "player/saved_names.h"
#include "player/stage_chain.h"
#include "runtime/logging/logger.h"
#include "runtime/logging/stats.h"
#include "schema/commands/battle_commands.pb.h"
#include "schema/content/entity_template.pb.h"
#include "schema/player/player.pb.h"

namespace Zedoza::Game {

PlayerCommand SetStageCommand::Create(std::int32_t etid) {
    schema::SetStageCommand command;
    command.set_stage_etid(etid);
    return PlayerCommand(command);
}

PlayerCommandResult SetStageCommand::ExecuteCommand(const schema::SetStageCommand& command,
                                                    const CommandContext& context) {
    constexpr Logger log("Zedoza.Game.SetStageCommand");
    log.Info("Executing set stage command.");
    const schema::EntityTemplate* stage = context.player.GetEntityTemplateById(command.stage_etid());
    // The template must exist and have a stage component, so that the record never gets another
    // kind of etid from here. A refusal is logged but still answers OK.
    if (!stage || !stage->components().has_stage()) {
        log.Error("There is no stage with the etid ", command.stage_etid());
        return OK();
    }
    schema::Player& record = context.player.Record();
    record.set_cur_wave_index(0);
    record.set_cur_stage_etid(command.stage_etid());
    // Decided on entry: completing the stage later doesn't change the flag here.
    record.set_revisits_stage(context.player.IsStageComplete(command.stage_etid()));
    return OK();
}

PlayerCommand PrestigeCommand::Create(bool prestige) {
    schema::PrestigeCommand command;
    command.set_prestige(prestige);
    return PlayerCommand(command);
}

namespace {

void ResetProgress(schema::Player& record) {
    record.set_boss_waves_defeated(0);
    // Wave indexes start at 0, so -1 means that none is complete; 0 would count the first wave as
    // done.
    record.set_last_completed_wave_index(-1);
    record.set_last_completed_extra_wave_index(-1);
    record.set_cur_stage_etid(KnownETs::FirstStageEtid);
    record.set_cur_wave_index(0);
    record.set_revisits_stage(false);
    record.set_extra_wave_counter(0);
    record.clear_waves_won_on_shorter_road();
    record.clear_completed_stages();
}

void TakeCoins(Player& player, DateTime time) {
    // Dividing by 100.0f keeps the fraction; whole numbers would give 0 for any percentage below
    // 100, and all coins would go. If 10 percent were kept, 1000 coins would be met with a grant
    // of about -900.
    constexpr float share = 1 - PrestigeCommand::PERCENT_COINS_TO_KEEP / 100.0f;
    const BigDouble taken = player.GetBigResourceValue(KnownETs::Coins) * BigDouble(share);
    player.GrantBigResource(KnownETs::Coins, -taken, time, GrantContextType::Prestige);
}

// The level is held in three places, and all go back together: the utility's upgrade level, the
// record's minimum and the card count. Without such a utility only the first is skipped.
void ResetMinMergeLevel(Player& player, DateTime time) {
    if (const schema::EntityTemplate* utility = player.GetUtilityByType(schema::MinMergeLevel))
        (*player.Record().mutable_upgrade_levels())[utility->entity_template_id()] = 1;
    player.Record().set_min_merge_level(1);
    player.SetCardCount(KnownETs::MinMergeLevel, 0, time, GrantContextType::Prestige);
}

void ResetTowers(Player& player) {
    schema::Player& record = player.Record();
    const std::vector<std::int32_t>& antiAir = player.GetTowersInClass(schema::AntiAir);
    // Locks the whole class, including towers the player doesn't have on the field.
    for (const std::int32_t etid : antiAir) (*record.mutable_unlocked_items())[etid] = false;

    // Goes backwards because RemoveTower shortens the list: going forwards, removing index 1 would
    // move the next tower to 1 and the loop would pass it by.
    for (int i = record.tower_states_size() - 1; i >= 0; --i) {
        schema::TowerState& tower = *record.mutable_tower_states(i);
        if (std::ranges::find(antiAir, tower.tower_etid()) == antiAir.end()) tower.set_merge_level(1);
        else player.RemoveTower(std::string(tower.tower_id()));
    }
    if (record.tower_states().empty()) player.CreateTower(1);  // the purse may hold too little for one
}

}

PlayerCommandResult PrestigeCommand::ExecuteCommand(const schema::PrestigeCommand& command,
                                                    const CommandContext& context) {
    Logger("Zedoza.Game.PrestigeCommand").Info("Executing PrestigeCommand.");
    Player& player = context.player;
    schema::Player& record = player.Record();
    // Set before the choice is looked at, so that declining also counts as having seen the prompt.
    player.SetCounter(SavedCounters::PrestigePromptSeen, 1);
    if (!command.prestige()) return OK();

    // Sent before the count goes up, so a first prestige reports tier 0.
    Stats::Count(StatsAction::prestige, StatsProp::prestige_tier, record.prestige_count());
    player.GrantResource(KnownETs::Scrolls, player.CalcPrestigeScrolls(), context.commandTime,
                         GrantContextType::Prestige);
    // Has to come before ResetProgress, which clears the completed waves and stages.
    record.set_last_prestige_wave(player.Stages().FurthestWaveNumber());
    ResetProgress(record);
    TakeCoins(player, context.commandTime);
    ResetMinMergeLevel(player, context.commandTime);
    ResetTowers(player);
    record.set_prestige_count(record.prestige_count() + 1);
    return OK();
}

}
