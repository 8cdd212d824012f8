/*
 * Returns the advert commands' share of the command table, with one entry for each handler. An
 * entry is built from the handler function alone, whose first parameter names the schema message
 * it takes. The claim of an XPromo reward is the one entry made by PaysOnce, which also gets a
 * function that looks at the player and the message.
 */
#include "commands/ads/ad_reward_commands.h"
#include "commands/ads/ad_tracking_commands.h"
#include "commands/ads/rewarded_play_commands.h"
#include "commands/pipeline/command_table.h"
#include "schema/commands/ad_commands.pb.h"
#include "schema/commands/progression_commands.pb.h"

namespace Zedoza::Game {

CommandList ListAdCommands() {
    return {
        On(ClaimAdLadderRewardCommand::ExecuteCommand),
        On(ClaimW2EPromptReward::ExecuteCommand),
        PaysOnce(ClaimXPromoRewardCommand::ExecuteCommand,
                 [](const Player& player, const auto& gift) {
                     // The answer of CanClaim is turned round: a player who may still claim this
                     // id gives false.
                     return !ClaimXPromoRewardCommand::CanClaim(player, gift.xpromo_id());
                 }),
        On(ClaimScratchCardCommand::ExecuteCommand),
        On(LogAdRevenueCommand::ExecuteCommand),
        On(LogHighCPMCommand::ExecuteCommand),
        On(LogIttQualityCommand::ExecuteCommand),
        On(LogRewardedVideoSeenCommand::ExecuteCommand),
        On(MarkAdIdRecordedCommand::ExecuteCommand),
        On(RecordForcedInterstitialViewedCommand::ExecuteCommand),
        On(RecordXPromoImpressionCommand::ExecuteCommand),
        On(RewardedAppInitCommand::ExecuteCommand),
        On(RewardedAppDetailsCommand::ExecuteCommand),
        On(RewardedAppOfferCelebratedCommand::ExecuteCommand),
        On(RewardedInitProgressiveLtvCommand::ExecuteCommand),
        On(RewardedIncrementProgressiveLtvCommand::ExecuteCommand),
        On(TrackAccumulatedLtvCommand::ExecuteCommand),
    };
}

}
