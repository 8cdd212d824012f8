#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "commands/pipeline/player_command.h"

namespace schema {
class ProfilePictureReportedCommand;
class RecordRequestClaimedCommand;
class RecordRequestClickedCommand;
class RecordTeamCreatedCommand;
class TeamEventBeginCommand;
class TeamEventCleanupCommand;
}

namespace Zedoza::Game {

// Takes the price of a team that the service has created: ask CanPay before it does.
struct RecordTeamCreatedCommand {
    static PlayerCommand Create();
    [[nodiscard]] static bool CanPay(const Player& player);
    static PlayerCommandResult ExecuteCommand(const schema::RecordTeamCreatedCommand& command,
                                              const CommandContext& context);
};

// Whether the player has had their reward for an answered help request: for help given, the other one is who
// asked; for help received, who gave it.
bool HasHelpPaid(const Player& player, const std::string& requestId, std::int64_t otherPlayer);

// The two sides of an answered help request. Each pays what the teams service has signed, once, and answers
// the grants; anything else is logged and pays nothing.
struct RecordRequestClickedCommand {
    static PlayerCommand Create(std::string requestId, std::string clickerPayload, std::int64_t owningPlayer,
                                std::string signature);
    static PlayerCommandResult ExecuteCommand(const schema::RecordRequestClickedCommand& command,
                                              const CommandContext& context);
};

struct RecordRequestClaimedCommand {
    static PlayerCommand Create(std::string requestId, std::string receiverPayload,
                                std::int64_t clickedPlayer, std::string signature);
    static PlayerCommandResult ExecuteCommand(const schema::RecordRequestClaimedCommand& command,
                                              const CommandContext& context);
};

struct ProfilePictureReportedCommand {
    static PlayerCommand Create(std::int64_t playerId);
    static PlayerCommandResult ExecuteCommand(const schema::ProfilePictureReportedCommand& command,
                                              const CommandContext& context);
};

// The player takes part in a team event from now on.
struct TeamEventBeginCommand {
    static PlayerCommand Create(std::int64_t eventId);
    static PlayerCommandResult ExecuteCommand(const schema::TeamEventBeginCommand& command,
                                              const CommandContext& context);
};

// Forgets team events that were claimed or are gone.
struct TeamEventCleanupCommand {
    static PlayerCommand Create(const std::vector<std::int64_t>& eventIds);
    static PlayerCommand Create(std::int64_t eventId) { return Create(std::vector{eventId}); }
    static PlayerCommandResult ExecuteCommand(const schema::TeamEventCleanupCommand& command,
                                              const CommandContext& context);
};

}
