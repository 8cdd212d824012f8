/*
 * Creates and executes the commands that note in the player's record which adverts were loaded,
 * seen or forced, and what they earned. Create fills a message and ExecuteCommand applies it to
 * the player in the context, adding to counters, setting time stamps or passing the values on to
 * the rules for advert revenue and feedback. These commands pay nothing and refuse nothing: each
 * execution here answers OK. Most of them add to what is there, so executing one twice counts
 * twice.
 */
#include "commands/ads/ad_tracking_commands.h"

#include "content/templates/known_ets.h"
#include "player/features/ad_tuning.h"
#include "player/player.h"
#include "player/record_values.h"
#include "player/rules/spending.h"
#include "player/saved_names.h"
#include "runtime/game_state.h"
#include "runtime/logging/logger.h"
#include "runtime/tasks/tasks.h"
#include "schema/commands/ad_commands.pb.h"
#include "schema/player/player.pb.h"

namespace Zedoza::Game {

PlayerCommand LogAdRevenueCommand::Create(std::string categoryName, float observedCpm, bool isHighCpm) {
    schema::LogAdRevenueCommand command;
    command.set_category_name(std::move(categoryName));
    command.set_observed_cpm(observedCpm);
    command.set_is_high_cpm(isHighCpm);
    return PlayerCommand(command);
}

PlayerCommandResult LogAdRevenueCommand::ExecuteCommand(const schema::LogAdRevenueCommand& command,
                                                        const CommandContext& context) {
    RecordAdRevenue(context.player, command.category_name(), command.observed_cpm(), context.commandTime,
                    command.is_high_cpm());
    return OK();
}

void LogAdRevenueCommand::Record(std::string categoryName, float observedCpm, bool isHighCpm) {
    // Revenue reported while there is no player is dropped. Otherwise the command is queued, and
    // the caller neither waits for it nor gets a result.
    if (GameState::Player)
        TaskExtensions::WrapErrors(
            PlayerCommand::Enqueue(Create(std::move(categoryName), observedCpm, isHighCpm)));
}

PlayerCommand LogHighCPMCommand::Create(bool isRewardedVideo) {
    schema::LogHighCPMCommand command;
    command.set_is_rv(isRewardedVideo);
    return PlayerCommand(command);
}

PlayerCommandResult LogHighCPMCommand::ExecuteCommand(const schema::LogHighCPMCommand& command,
                                                      const CommandContext& context) {
    schema::Player& record = context.player.Record();
    // Rewarded videos and the other adverts have separate counters, and each command raises
    // exactly one of them.
    if (command.is_rv()) record.set_high_cpm_rv_load_count(record.high_cpm_rv_load_count() + 1);
    else record.set_high_cpm_itt_load_count(record.high_cpm_itt_load_count() + 1);
    return OK();
}

PlayerCommand LogIttQualityCommand::Create(bool isSuccess) {
    schema::LogIttQualityCommand command;
    command.set_load_success(isSuccess);
    return PlayerCommand(command);
}

PlayerCommandResult LogIttQualityCommand::ExecuteCommand(const schema::LogIttQualityCommand& command,
                                                         const CommandContext& context) {
    // Failed loads are passed on as well as successful ones; the flag tells them apart.
    LogIttFeedback(context.player, command.load_success());
    return OK();
}

PlayerCommand LogRewardedVideoSeenCommand::Create(std::string source) {
    schema::LogRewardedVideoSeenCommand command;
    command.set_source(std::move(source));
    return PlayerCommand(command);
}

PlayerCommandResult LogRewardedVideoSeenCommand::ExecuteCommand(const schema::LogRewardedVideoSeenCommand&,
                                                                const CommandContext& context) {
    schema::PlayerHistory& history = *context.player.Record().mutable_player_history();
    // The source travels in the command but plays no part in the count.
    history.set_rvs_seen(history.rvs_seen() + 1);
    return OK();
}

PlayerCommand MarkAdIdRecordedCommand::Create() { return PlayerCommand(schema::MarkAdIdRecordedCommand()); }

PlayerCommandResult MarkAdIdRecordedCommand::ExecuteCommand(const schema::MarkAdIdRecordedCommand&,
                                                            const CommandContext& context) {
    // Set to 1 and not raised, so a repeated command leaves the same value.
    context.player.SetCounter(SavedCounters::AdIdLogged, 1);
    return OK();
}

PlayerCommand RecordForcedInterstitialViewedCommand::Create(std::string placementId,
                                                            std::int32_t entityTemplateId) {
    schema::RecordForcedInterstitialViewedCommand command;
    command.set_placement_id(std::move(placementId));
    command.set_entity_template_id(entityTemplateId);
    // The step count is taken from the current player when the command is created, so a player
    // must exist by then. Execution stores this number and doesn't count again, so steps made in
    // between don't shift it.
    command.set_ads_step_count(GameAdTuning::GetSteps(*GameState::Player));
    return PlayerCommand(command);
}

PlayerCommandResult RecordForcedInterstitialViewedCommand::ExecuteCommand(
    const schema::RecordForcedInterstitialViewedCommand& command, const CommandContext& context) {
    Logger("Zedoza.Game.RecordForcedInterstitialViewedCommand")
        .Info("Recording player viewed a forced interstitial ", command.placement_id());
    schema::Player& record = context.player.Record();
    // One time serves for the presentation and the advert stamps below, so that they agree.
    const DateTime batchTime = context.player.CommandTime;
    // Done for whichever template was shown, before adverts and prompts part ways.
    RecordForcedPresentation(context.player, command.entity_template_id(), batchTime);

    // The two kinds of advert keep separate step counts and time stamps, so forcing one doesn't
    // move the other's. Only this kind has a daily count: with 4 so far it becomes 5, while an
    // advert of the other kind leaves it at 4.
    if (command.entity_template_id() == KnownETs::InterstitialAdEtid) {
        record.set_ads_last_forced_step_count(command.ads_step_count());
        *record.mutable_ads_last_forced_timestamp() = ToTimestamp(batchTime);
        record.set_ads_daily_interstitial_count(record.ads_daily_interstitial_count() + 1);
    } else if (command.entity_template_id() == KnownETs::HighCpmInterstitialAdEtid) {
        record.set_highcpm_ads_last_forced_step_count(command.ads_step_count());
        *record.mutable_highcpm_ads_last_forced_timestamp() = ToTimestamp(batchTime);
    } else {
        // Leaves before the history below, so a prompt has its presentation recorded but doesn't
        // raise the number of interstitials seen.
        return OK();  // a prompt, not an advert
    }
    schema::PlayerHistory& history = *record.mutable_player_history();
    // Both kinds of advert arrive here and share this total.
    history.set_forced_interstitials_seen(history.forced_interstitials_seen() + 1);
    return OK();
}

PlayerCommand RecordXPromoImpressionCommand::Create(std::int64_t xpromoId) {
    schema::RecordXPromoImpressionCommand command;
    command.set_xpromo_id(xpromoId);
    return PlayerCommand(command);
}

// Keeps one entry for each promotion, the time of its latest impression in Unix seconds. The first
// impression creates the entry and later ones overwrite it, so the map tells when a promotion was
// last seen but not how often.
PlayerCommandResult RecordXPromoImpressionCommand::ExecuteCommand(
    const schema::RecordXPromoImpressionCommand& command, const CommandContext& context) {
    Logger("Zedoza.Game.RecordXPromoImpressionCommand")
        .Info("Recording player viewed an xpromo ", command.xpromo_id());
    (*context.player.Record().mutable_xpromo_cooldown())[command.xpromo_id()] =
        context.player.CommandTime.UnixSeconds();
    return OK();
}

}
