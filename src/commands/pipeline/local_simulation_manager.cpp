#include "commands/pipeline/local_simulation_manager.h"

#include <algorithm>
#include <utility>

#include "commands/pipeline/receipts.h"
#include "commands/saves/cloud_backup.h"
#include "commands/saves/save_lineage.h"
#include "commands/saves/save_state_manager.h"
#include "commands/saves/saved_copy.h"
#include "common/guid.h"
#include "common/texts/date_text.h"
#include "player/model_events.h"
#include "player/player.h"
#include "player/record_values.h"
#include "runtime/clock/game_time.h"
#include "runtime/clock/time_manager.h"
#include "runtime/configuration/application_version.h"
#include "runtime/configuration/environment.h"
#include "runtime/device/device_clock.h"
#include "runtime/device/real_time.h"
#include "runtime/logging/logger.h"
#include "runtime/service_locator.h"
#include "schema/player/player.pb.h"
#include "schema/services/storage.pb.h"

namespace Zedoza::Game {

static const Logger log("Zedoza.Game.LocalSimulationManager");

constexpr double SecondsBetweenSaves = 10;
constexpr double CloudPatience = 30;  // seconds
constexpr char FetchFailed[] = "Failed to fetch remote player data";

namespace {

// The cloud's when there is nothing to choose between them.
SavedCopy& Choose(SavedCopy& local, SavedCopy& remote) {
    if (!remote.record) return local;
    if (local.record && local.HasMorePlayThan(remote)) {
        log.Info("Using local state since we have a newer version ", local.lastModified, " ",
                 remote.lastModified);
        return local;
    }
    log.Info("Using remote state since it is up to date");
    return remote;
}

// Saves here and in the cloud carry times of the same clock, which developers can't shift.
DateTime SaveTime() {
    return ServiceLocator::Time ? ServiceLocator::Time->GetGameTime() : DeviceClock::Current().UtcNow();
}

}

LocalSimulationManager::LocalSimulationManager(std::shared_ptr<const IEntityTemplateProvider> templates,
                                               const std::filesystem::path& dataFolder)
    : templates_(std::move(templates)),
      saves_(dataFolder),
      queue_(std::make_shared<CommandQueue>([this](bool isForced) {
          isDirty_ = true;
          changedAt_ = SaveTime();
          SaveIfDue(isForced);
      })) {}

QCoro::Task<SimulationInitializationResult> LocalSimulationManager::Init(
    std::int64_t playerId, std::string applicationVersion, std::shared_ptr<ISaveStateManager> cloud,
    bool useLocalDataOnly) {
    const auto self = shared_from_this();
    playerId_ = playerId;
    run_ = NewGuid().substr(0, 8);
    applicationVersion_ = std::move(applicationVersion);
    const auto running = ApplicationVersion::Parse(applicationVersion_);
    SavedCopy local(PersistenceEnabled ? saves_.Read(playerId) : std::string(), running);

    std::string saveName, remoteBytes;
    if (!useLocalDataOnly) {
        saveName = Environment::Current->MainPlayerStateBlobName();
        // Mostly the device has all that it would fetch. Only a sound save may do without the cloud's.
        const bool isSound = local.record && local.record->id() == playerId;
        const SaveStateFetchResult fetched =
            co_await cloud->Fetch(saveName, isSound ? saves_.FindCloudVersion(*local.record) : std::string());
        remoteBytes = fetched.Bytes();
        if (!fetched.successful && remoteBytes.empty()) co_return {.errorMessage = FetchFailed};
        hasReadCloud_ = fetched.isUnchanged;
        BackUpTo(cloud, saveName, fetched);
    }

    SavedCopy remote(std::move(remoteBytes), running);
    // What came once may be anything. What comes again at a later start is all that the cloud still has.
    if (remote.IsUnreadable() && !saves_.PutAside(playerId, "cloud", remote.bytes))
        co_return {.errorMessage = FetchFailed};
    hasReadCloud_ |= remote.record != nullptr;
    if (local.IsUnreadable()) {
        saves_.PutAside(playerId, "device", local.bytes);
        // A start with the wrong key puts a sound save aside, and leaves one that only the wrong key reads.
        for (std::string& bytes : saves_.ReadPutAside(playerId))
            if (SavedCopy earlier(std::move(bytes), running);
                earlier.record && (!local.record || earlier.HasMorePlayThan(local)))
                local = std::move(earlier);
    }

    // Whichever has more play in it, only the newer game understands all that is in both.
    if (local.isFromNewerApplication || remote.isFromNewerApplication) co_return {.upgradeRequired = true};
    SavedCopy& chosen = Choose(local, remote);
    const SavedCopy& other = &chosen == &local ? remote : local;
    if (chosen.record && chosen.record->id() != playerId) co_return {.errorMessage = "Id Mismatch"};
    if (!chosen.unknown.empty()) {
        log.Error("The save holds what this version doesn't know: ", chosen.unknown);
        saves_.PutAside(playerId, &chosen == &local ? "device" : "cloud", chosen.bytes);
    }

    const bool isNew = !chosen.record;
    // The cloud may hold all that is left of a player. A new one doesn't take its place at once, and nobody
    // does before it is kept.
    if (remote.IsUnreadable() && (isNew || !co_await cloud->PutAside(saveName, remote.bytes)))
        backup_ = nullptr;
    Begin(isNew ? Player::Create(GameTime::Now(), playerId)
                : std::make_shared<Player>(std::move(chosen.record)));
    if (other.record && other.record->id() == playerId) PassOver(other);
    const bool isSaved = SaveAsActivePlayer();
    if (isNew && !isSaved) co_return {.errorMessage = "Failed to save back new player state"};
    co_return {.successful = true, .playerState = player_, .didCreateNewPlayer = isNew};
}

void LocalSimulationManager::BackUpTo(std::shared_ptr<ISaveStateManager> cloud, std::string saveName,
                                      const SaveStateFetchResult& held) {
    const auto takeOver = [weak = weak_from_this()](const SaveStateFetchResult& other) {
        const auto self = weak.lock();
        return self && self->TakeOver(other);
    };
    backup_ = std::make_shared<CloudBackup>(std::move(cloud), std::move(saveName), held, takeOver);
    backup_->OnTaken = [weak = weak_from_this()](const std::string& version) {
        const auto self = weak.lock();
        // What the device has refused since is in the cloud only.
        if (self && self->PersistenceEnabled && !self->isDeviceRefusingSaves_)
            self->saves_.NoteCloudVersion(version, self->player_->Record(), self->run_);
    };
}

// Two devices may both have played on from the same save. Until the kept one is written, all this can happen
// again.
void LocalSimulationManager::PassOver(const SavedCopy& other) {
    schema::Player& kept = player_->Record();
    if (SaveLineage::Holds(kept, *other.record)) return;
    log.Info("Keeping save ", kept.save_version(), ", putting ", other.record->save_version(), " aside");
    saves_.KeepReplaced(playerId_, other.bytes);
    Receipts::CarryOver(*other.record, *player_);
    SaveLineage::Absorb(kept, *other.record);
}

// Another device has saved since this one read the cloud. It keeps a copy of its own, but may be lost or
// wiped before it starts again, so what it has been paid is paid here, too.
bool LocalSimulationManager::TakeOver(const SaveStateFetchResult& other) {
    if (!backup_ || !PersistenceEnabled || !CanSave()) return false;
    if (other.successful && !other.state) return true;
    const SavedCopy copy(other.Bytes(), ApplicationVersion::Parse(applicationVersion_));
    if (!copy.record || copy.isFromNewerApplication || copy.record->id() != playerId_) return false;
    if (SaveLineage::Holds(player_->Record(), *copy.record)) return true;
    // A start that found nothing may have been misled. What another device has made of this run is no such
    // case.
    if (!hasReadCloud_ && !copy.record->save_runs().contains(run_)) return false;

    log.Info("Another device has saved meanwhile ", copy.record->save_version());
    try {
        saves_.KeepReplaced(playerId_, copy.bytes);
    } catch (const std::runtime_error& error) {  // from a full device, ours must reach the cloud all the more
        log.Error("Failed to keep the other device's save: ", error.what());
    }
    const std::vector<schema::ModelEvent> events = Receipts::CarryOver(*copy.record, *player_);
    Save(true);
    for (const schema::ModelEvent& event : events) player_->Events().Deliver(event);
    return true;
}

void LocalSimulationManager::Begin(std::shared_ptr<Player> player) {
    const DateTime now = GameTime::Now();
    const TimeSpan utcOffset = ToLocalTime(now) - now;
    player->Record().set_utc_offset_seconds(static_cast<std::int32_t>(ToSeconds(utcOffset)));
    player->Init(templates_, now);
    player_ = std::move(player);
    queue_->SetPlayer(player_);
}

QCoro::Task<PlayerCommandResult> LocalSimulationManager::Enqueue(PlayerCommand command) {
    if (HasOverslept()) Abandon();
    return queue_->Enqueue(std::move(command));
}

void LocalSimulationManager::Update() {
    if (HasOverslept()) Abandon();
    if (backup_) backup_->Begin();
    if (isDirty_ && CanSave()) SaveIfDue(false);
}

void LocalSimulationManager::Suspend() {
    log.Info("Application is pausing or quitting, forcing save back ", isDirty_);
    if (HasOverslept()) Abandon();
    if (CanSave()) Save(true);
    if (backup_) backup_->Begin();
    refusedSince_ = Never;  // the cloud can't answer while the game is away
}

void LocalSimulationManager::Abandon() {
    if (const auto backup = std::exchange(backup_, nullptr)) backup->Withdraw();
    if (isDirty_ && CanSave()) Save(false, changedAt_);
    PersistenceEnabled = false;
}

std::optional<bool> LocalSimulationManager::IsCloudTakingSaves() const {
    if (!backup_) return false;
    if (RealTime() - std::max(backup_->TakenAt(), refusedSince_) > CloudPatience) return false;
    return backup_->TakenAt() >= refusedSince_ ? std::optional(true) : std::nullopt;
}

QCoro::Task<bool> LocalSimulationManager::Reset() {
    if (playerId_ == 0) co_return false;  // the start failed before it knew whose save this is
    const std::shared_ptr<Player> old = player_;
    Begin(Player::Create(GameTime::Now(), playerId_));
    if (old) SaveLineage::Absorb(player_->Record(), old->Record());  // else the old one would come back
    if (SaveAsActivePlayer()) log.Info("Created a new player a new player id ", playerId_);
    co_return true;
}

void LocalSimulationManager::SaveIfDue(bool isForced) {
    if (isForced || RealTime() >= saveDueAt_) Save(isForced);
}

bool LocalSimulationManager::SaveAsActivePlayer() {
    const bool isNoted = !PersistenceEnabled || saves_.SetActivePlayer(playerId_);
    return Save(true) && isNoted;
}

bool LocalSimulationManager::Save(bool isForced) { return Save(isForced, SaveTime()); }

bool LocalSimulationManager::Save(bool isForced, DateTime time) {
    if (!PersistenceEnabled) return true;
    changedAt_ = time;
    saveDueAt_ = RealTime() + SecondsBetweenSaves;

    schema::Player& record = player_->Record();
    SaveLineage::CountSave(record, run_);
    *record.mutable_last_save_date() = ToTimestamp(time);

    schema::storage::SaveState state;
    state.set_application_version(applicationVersion_);
    *state.mutable_last_modified() = record.last_save_date();
    state.set_pay_load(PackPlayer(record));
    if (state.pay_load().empty()) return false;
    isDirty_ = !saves_.Write(playerId_, state.SerializeAsString());
    refusedSince_ = isDirty_ ? std::min(refusedSince_, RealTime()) : Never;
    isDeviceRefusingSaves_ = isDirty_;
    // What the device refuses is safe in the cloud only.
    if (backup_) backup_->Offer(state.pay_load(), isForced || isDeviceRefusingSaves_);
    if (backup_ && isDeviceRefusingSaves_) backup_->Begin();
    return !isDeviceRefusingSaves_;
}

}
