#pragma once

#include <filesystem>
#include <limits>

#include "commands/pipeline/command_queue.h"
#include "commands/pipeline/simulation_manager.h"
#include "commands/saves/save_folder.h"
#include "common/date_time.h"

namespace Zedoza::Game {

class CloudBackup;
class IEntityTemplateProvider;
struct SavedCopy;
struct SaveStateFetchResult;

// Runs a player on this device. Its save lies in a file and, as a copy, in the cloud.
class LocalSimulationManager final : public ISimulationManager,
                                     public std::enable_shared_from_this<LocalSimulationManager> {
public:
    LocalSimulationManager(std::shared_ptr<const IEntityTemplateProvider> templates,
                           const std::filesystem::path& dataFolder);

    QCoro::Task<SimulationInitializationResult> Init(std::int64_t playerId, std::string applicationVersion,
                                                     std::shared_ptr<ISaveStateManager> cloud,
                                                     bool useLocalDataOnly) override;
    QCoro::Task<PlayerCommandResult> Enqueue(PlayerCommand command) override;
    void Update() override;
    void Suspend() override;
    void Abandon() override;
    bool IsDeviceRefusingSaves() const override { return isDeviceRefusingSaves_; }
    std::optional<bool> IsCloudTakingSaves() const override;
    QCoro::Task<bool> Reset() override;

private:
    void BackUpTo(std::shared_ptr<ISaveStateManager> cloud, std::string saveName,
                  const SaveStateFetchResult& held);
    void Begin(std::shared_ptr<Player> player);
    void PassOver(const SavedCopy& other);
    [[nodiscard]] bool TakeOver(const SaveStateFetchResult& other);
    [[nodiscard]] bool CanSave() const { return player_ && !queue_->HasPanicked(); }
    void SaveIfDue(bool isForced);
    bool Save(bool isForced);
    bool Save(bool isForced, DateTime time);
    bool SaveAsActivePlayer();

    std::shared_ptr<const IEntityTemplateProvider> templates_;
    SaveFolder saves_;
    std::shared_ptr<CommandQueue> queue_;
    std::shared_ptr<CloudBackup> backup_;  // none when only local data counts
    bool hasReadCloud_ = false;            // at the start; else it may only have mislaid the save
    std::shared_ptr<Player> player_;
    std::int64_t playerId_ = 0;
    std::string applicationVersion_;
    std::string run_;  // its name in the saves
    bool isDirty_ = false;
    DateTime changedAt_;  // or saved
    bool isDeviceRefusingSaves_ = false;
    static constexpr double Never = std::numeric_limits<double>::max();
    double refusedSince_ = Never;  // seconds since start, as is the next
    double saveDueAt_ = 0;
};

}
