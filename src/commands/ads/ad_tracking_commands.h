#pragma once

#include <cstdint>
#include <string>

#include "commands/pipeline/player_command.h"

namespace schema {
class LogAdRevenueCommand;
class LogHighCPMCommand;
class LogIttQualityCommand;
class LogRewardedVideoSeenCommand;
class MarkAdIdRecordedCommand;
class RecordForcedInterstitialViewedCommand;
class RecordXPromoImpressionCommand;
}

namespace Zedoza::Game {

// An advert has paid. The category is "itt", "rv" or "banner".
struct LogAdRevenueCommand {
    static PlayerCommand Create(std::string categoryName, float observedCpm, bool isHighCpm);
    static PlayerCommandResult ExecuteCommand(const schema::LogAdRevenueCommand& command,
                                              const CommandContext& context);

    // Enqueues it, unless there is no player yet.
    static void Record(std::string categoryName, float observedCpm, bool isHighCpm);
};

// A well-paying advert was loaded.
struct LogHighCPMCommand {
    static PlayerCommand Create(bool isRewardedVideo);
    static PlayerCommandResult ExecuteCommand(const schema::LogHighCPMCommand& command,
                                              const CommandContext& context);
};

// An interstitial was loaded, or failed to.
struct LogIttQualityCommand {
    static PlayerCommand Create(bool isSuccess);
    static PlayerCommandResult ExecuteCommand(const schema::LogIttQualityCommand& command,
                                              const CommandContext& context);
};

struct LogRewardedVideoSeenCommand {
    static PlayerCommand Create(std::string source);
    static PlayerCommandResult ExecuteCommand(const schema::LogRewardedVideoSeenCommand& command,
                                              const CommandContext& context);
};

// Waits for a partner that wants the advertising id once.
struct MarkAdIdRecordedCommand {
    static PlayerCommand Create();
    static PlayerCommandResult ExecuteCommand(const schema::MarkAdIdRecordedCommand& command,
                                              const CommandContext& context);
};

// An advert or a prompt of the template was shown unasked; the wait for the next begins.
struct RecordForcedInterstitialViewedCommand {
    static PlayerCommand Create(std::string placementId, std::int32_t entityTemplateId);
    static PlayerCommandResult ExecuteCommand(const schema::RecordForcedInterstitialViewedCommand& command,
                                              const CommandContext& context);
};

struct RecordXPromoImpressionCommand {
    static PlayerCommand Create(std::int64_t xpromoId);
    static PlayerCommandResult ExecuteCommand(const schema::RecordXPromoImpressionCommand& command,
                                              const CommandContext& context);
};

}
