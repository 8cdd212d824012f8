#pragma once

#include <cstdint>
#include <optional>

#include "commands/pipeline/player_command.h"
#include "common/date_time.h"

namespace schema {
class ClaimNextProgressiveIapRewardsCommand;
class FillPiggyBankCommand;
class MarkLTOCompleteCommand;
class ResetPiggyBankCommand;
class ResetPiggyBankReminderCommand;
class StartLTOCommand;
}

namespace Zedoza::Game {

// Starts a limited-time offer, or starts it again.
struct StartLTOCommand {
    static PlayerCommand Create(std::int32_t offerEtid);
    [[nodiscard]] static bool CanStart(const Player& player, std::int32_t offerEtid);
    static PlayerCommandResult ExecuteCommand(const schema::StartLTOCommand& command,
                                              const CommandContext& context);
};

// Its product was bought, whether or not the offer still ran. A purchase does so by itself.
struct MarkLTOCompleteCommand {
    static PlayerCommand Create(std::int32_t offerEtid);
    [[nodiscard]] static bool CanComplete(const Player& player, std::int32_t offerEtid);
    static PlayerCommandResult ExecuteCommand(const schema::MarkLTOCompleteCommand& command,
                                              const CommandContext& context);
};

// Takes the progressive offer's next step, if there is one. A step that is sold was paid by its purchase. The
// step is the one that was next when it was offered: the window may close during its video.
struct ClaimNextProgressiveIapRewardsCommand {
    static PlayerCommand Create(std::optional<DateTime> offeredOn = {});
    [[nodiscard]] static bool CanClaim(const Player& player);
    static PlayerCommandResult ExecuteCommand(const schema::ClaimNextProgressiveIapRewardsCommand& command,
                                              const CommandContext& context);
};

// Up to the bank's capacity.
struct FillPiggyBankCommand {
    static PlayerCommand Create(std::int32_t amount);
    static PlayerCommandResult ExecuteCommand(const schema::FillPiggyBankCommand& command,
                                              const CommandContext& context);
};

// The next bank chooses its template anew. Waits for developers' tools: a purchase does so by itself.
struct ResetPiggyBankCommand {
    static PlayerCommand Create();
    static PlayerCommandResult ExecuteCommand(const schema::ResetPiggyBankCommand& command,
                                              const CommandContext& context);
};

// The player was reminded of the bank.
struct ResetPiggyBankReminderCommand {
    static PlayerCommand Create();
    static PlayerCommandResult ExecuteCommand(const schema::ResetPiggyBankReminderCommand& command,
                                              const CommandContext& context);
};

}
