/*
 * Returns the battle commands' share of the command table, covering bags, boosters, offline coins,
 * power-ups, stages, towers, upgrades and waves. Each entry wraps one ExecuteCommand with On, and
 * the handler's first parameter tells which schema message it takes. Headers such as
 * ad_bag_command.h merely declare their message class, and battle_commands.pb.h defines it.
 */
#include "commands/battle/ad_bag_command.h"
#include "commands/battle/booster_commands.h"
#include "commands/battle/offline_coin_commands.h"
#include "commands/battle/power_up_commands.h"
#include "commands/battle/stage_commands.h"
#include "commands/battle/tower_commands.h"
#include "commands/battle/upgrade_commands.h"
#include "commands/battle/wave_commands.h"
#include "commands/pipeline/command_table.h"
#include "schema/commands/battle_commands.pb.h"

namespace Zedoza::Game {

CommandList ListBattleCommands() {
    // A new battle command needs its own entry here, since the list is written out by hand and
    // nothing adds handlers to it.
    return {
        On(AdBagCommand::ExecuteCommand),
        On(ActivateBoosterCommand::ExecuteCommand),
        On(SetHyperModeCommand::ExecuteCommand),
        On(GrantOfflineCoinsCommand::ExecuteCommand),
        On(SetOfflineTimestampCommand::ExecuteCommand),
        On(ActivatePowerUpCommand::ExecuteCommand),
        On(SetPowerUpSlotCommand::ExecuteCommand),
        On(SetStageCommand::ExecuteCommand),
        On(PrestigeCommand::ExecuteCommand),
        On(BuyTowerCommand::ExecuteCommand),
        On(MoveTowerCommand::ExecuteCommand),
        On(MergeTowersCommand::ExecuteCommand),
        On(SellTowerCommand::ExecuteCommand),
        On(SetActiveTowerCommand::ExecuteCommand),
        On(UpgradeLevelCommand::ExecuteCommand),
        On(UpgradeClassCommand::ExecuteCommand),
        On(EnemyKilledCommand::ExecuteCommand),
        On(WaveCompleteCommand::ExecuteCommand),
        On(WaveLostCommand::ExecuteCommand),
        On(ReplayBossWaveCommand::ExecuteCommand),
    };
}

}
