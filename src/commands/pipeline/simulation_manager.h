#pragma once

#include <QCoroTask>
#include <cstdint>
#include <functional>
#include <memory>
#include <optional>
#include <string>

#include "commands/pipeline/player_command.h"

namespace Zedoza::Game {

class ISaveStateManager;

struct SimulationInitializationResult {
    bool successful = false;
    std::shared_ptr<Player> playerState;
    bool upgradeRequired = false;  // the save comes from a newer application
    bool didCreateNewPlayer = false;
    std::string errorMessage;
};

// Owns a player: loads it, runs its commands and saves it.
class ISimulationManager {
public:
    virtual ~ISimulationManager() = default;

    virtual QCoro::Task<SimulationInitializationResult> Init(std::int64_t playerId,
                                                             std::string applicationVersion,
                                                             std::shared_ptr<ISaveStateManager> cloud,
                                                             bool useLocalDataOnly) = 0;
    virtual QCoro::Task<PlayerCommandResult> Enqueue(PlayerCommand command) = 0;

    // Every frame: saves what has changed once a save is due.
    virtual void Update() {}
    // The application goes to the background or ends: saves now.
    virtual void Suspend() = 0;
    // The player has been away so long that another device may have played on. What was played here stays on
    // the device, dated as of then, and nothing more is saved: the next start chooses between the copies.
    virtual void Abandon() {}
    virtual bool IsDeviceRefusingSaves() const { return false; }
    // Asked where the device refuses them. None until the cloud has had its time.
    virtual std::optional<bool> IsCloudTakingSaves() const { return {}; }
    // Replaces the player by a new one.
    virtual QCoro::Task<bool> Reset() = 0;

    bool PersistenceEnabled = true;  // without it nothing is saved
    // Asked before each command and save. Yes abandons the player, so a restart must follow.
    static inline std::function<bool()> HasOverslept = [] { return false; };
};

}
