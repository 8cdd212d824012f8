#pragma once

#include <cstdint>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

#include "common/date_time.h"
#include "common/numbers/big_double.h"
#include "common/subscription.h"
#include "content/entity_template_provider.h"
#include "content/requirement_value.h"

namespace schema {
class AdTuningComponent;
class AssetRef;
class EntityInstance;
class GeneralConfigComponent;
class GlobalTuningComponent;
class LTOState;
class ModelEvent;
class Player;
class ResourceComponent;
class StageComponent;
class TowerState;
class TowerUtilitiesComponent;
class UpgradeCostComponent;
class WaveConfig;
enum Booster : int;
enum TowerClass : int;
enum TowerUtilityType : int;
}

namespace Zedoza::Game {

class ExperimentManager;
struct GrantResult;
struct GrantContext;
class LootTableManager;
class ModelEventBus;
class RandomManager;
class StageChain;

// What the next level of a tower, class or power-up takes.
struct UpgradeCost {
    const schema::UpgradeCostComponent* costComponent;
    std::int32_t towerCards;
    std::int32_t upgradeCurrency;
};

// One player: the saved record, the tables that content adds to it, and the operations on both.
// Only player commands change the record; everything else reads. What concerns only purchases, subscriptions,
// chests or levels stands in rules/.
class Player final : public IEntityTemplateProvider, public IGetRequirementsValue {
public:
    static constexpr std::int64_t FirstEntityId = 1000;
    static constexpr std::int32_t PowerUpSlotCooldownIdBegin = 100;
    static constexpr std::int32_t BoosterChainAmt = 10;

    // --- Life cycle (player.cpp)
    static std::shared_ptr<Player> Create(DateTime now, std::int64_t id);
    explicit Player(std::unique_ptr<schema::Player> record);
    ~Player() override;

    // Binds the player to its content. No battle operation runs before it.
    void Init(std::shared_ptr<const IEntityTemplateProvider> templates, DateTime now);
    void BeginSession();
    void AssertAllResourceInitialValues();  // of those that every player starts with

    const schema::Player& Record() const { return *record_; }
    schema::Player& Record() { return *record_; }
    std::int64_t Id() const;

    DateTime CommandTime;  // of the batch that is running; set by the pipeline
    Subscribers<bool> SubscriptionStatusChanged;
    Subscribers<bool> GratisStatusChanged;

    ModelEventBus& Events() { return *events_; }
    RandomManager& Random() { return *random_; }
    LootTableManager Loot();

    std::int32_t PlayerLevel() const;
    std::int64_t SecondsSinceInstall() const;

    // --- Content (player.cpp)
    const schema::EntityTemplate* GetEntityTemplateById(std::int32_t etid) const override;
    const schema::EntityTemplate* GetEntityTemplateByNameThisIsExpensive(
        std::string_view name) const override;
    bool EntityTemplateExists(std::string_view name) const override;
    std::vector<const schema::EntityTemplate*> GetEntityTemplatesByTag(
        schema::EntityTag tag, bool includeAbstract = false) const override;
    std::string GetEntityTemplateName(std::int32_t etid) const override;
    // Waits for things that are owned one by one.
    schema::EntityInstance CreateEntityInstance(std::int32_t etid);
    // All defaults where the content lacks them.
    const schema::GeneralConfigComponent& GeneralConfig() const;
    const schema::GlobalTuningComponent& Tuning() const;
    // Waits for adverts that go by this tuning.
    const schema::AdTuningComponent& ForcedInterstitialTuning() const;
    const schema::AdTuningComponent& AdBarTuning() const;

    // --- Requirement values (operations/requirements.cpp)
    std::int32_t GetCurrentRequirementsValue(const schema::Requirement& requirement,
                                             DateTime time) const override;
    bool IsFeatureUnlocked(std::int32_t featureEtid) const;  // and visible; a missing feature is locked

    // --- Experiments (operations/experiments.cpp)
    void InitializeExperiments();
    ExperimentManager* Experiments() const;
    std::int32_t GetExperimentVariant(std::string_view experiment, std::int32_t defaultVariant) const;

    // --- Named maps (operations/maps.cpp). An absent counter is 0, an absent timestamp the smallest date.
    std::int32_t GetCounterValue(std::string_view name) const;
    void SetCounter(std::string_view name, std::int32_t value);
    std::int32_t IncrementCounter(std::string_view name, std::int32_t amount);
    std::int32_t GetFlag(std::string_view name, std::int32_t defaultValue = 0) const;
    bool CheckFlag(std::string_view name, bool defaultValue = false, std::int32_t threshold = 0) const;
    DateTime GetTimestamp(std::string_view name) const;
    void SetTimestamp(std::string_view name, DateTime time);
    std::optional<DateTime> TryGetTimerDateTime(std::string_view name) const;  // client_timers
    bool IsUXScriptComplete(std::int32_t etid) const;
    void MarkUXScriptComplete(std::int32_t etid);
    bool HasClaimedSingleTimeReward(std::int32_t etid) const;
    void MarkSingleRewardClaimed(std::int32_t etid);

    // --- Stages and waves (operations/stages.cpp)
    void SetupGame();
    const StageChain& Stages() const { return *stages_; }
    const schema::StageComponent* CurStage() const;
    std::int32_t CurStageIndex() const;  // 1-based position in the stage chain, 0 off the chain
    bool IsMapEnabled() const;           // waits for rules about the map
    std::int32_t GetWaveNumberFromWaveIndexAndExtraWaveIndex(std::int32_t waveIndex,
                                                             std::int32_t extraWaveIndex) const;
    std::int32_t GetWaveNumberFromWaveIndex(std::int32_t waveIndex) const;
    std::int32_t CurWaveNumber() const;
    // The highest that the player ever stood at: no lost wave, trip on the map or prestige lowers it.
    std::int32_t HighestWaveNumber() const;
    std::string CurWaveString() const;
    // Waves before the stage, and with it.
    struct WaveNumbers {
        std::int32_t start = 0, end = 0;
    };
    WaveNumbers GetCurStageWaveNumbers() const;
    WaveNumbers GetStageWaveNumbers(std::int32_t stageEtid) const;
    const schema::WaveConfig* GetWaveConfig(std::int32_t waveIndex) const;
    bool IsBossWave(std::int32_t waveIndex) const;  // true outside the stage, too
    bool IsStageComplete(std::int32_t stageEtid) const;
    bool LostBossWave() const;
    std::int32_t CalcPrestigeScrolls() const;
    void ProgressWaves(std::int32_t waveNumber);  // developers' jump, as if all earlier waves had been won

    // --- Towers, merge board and placements (operations/towers.cpp)
    std::vector<const schema::EntityTemplate*> GetAllTowers() const;
    // The common one first, then by rarity.
    const std::vector<std::int32_t>& GetTowersInClass(schema::TowerClass towerClass) const;
    std::int32_t GetTowerEtid(schema::TowerClass towerClass, std::int32_t index) const;
    std::int32_t GetTowerIndexInClass(std::int32_t towerEtid) const;
    std::int32_t GetActiveTowerIndex(schema::TowerClass towerClass) const;
    std::int32_t GetActiveTowerEtid(schema::TowerClass towerClass) const;
    void SetActiveTower(schema::TowerClass towerClass, std::int32_t index);
    const schema::TowerState* GetTowerStateById(std::string_view towerId) const;
    schema::TowerState* GetTowerStateById(std::string_view towerId);
    std::int32_t GetHighestTowerMergeLevel() const;
    bool IsMergeBoardFull() const;
    std::int32_t GetMaxMergeBoardSlots() const;  // cells of the current stage, whoever owns them
    std::int32_t GetMaxTowerPlacements() const;  // likewise beside its path
    // A new tower of a random active class on a random free cell; none when the board is full.
    // Merge level 0 stands for the player's least.
    schema::TowerState* CreateTower(std::int32_t mergeLevel);
    std::int32_t GetRandomTowerEtid();
    std::string GetUniqueTowerId();
    bool PlaceTowerOnMergeBoard(schema::TowerState& tower, std::int32_t cellIndex);
    std::int32_t GetRandomEmptyMergeBoardCell();
    schema::TowerState& AddTowerState(schema::TowerState tower);
    void RemoveTower(std::string_view towerId);
    void ClearMBTowers();
    void ClearPlacedTowers();
    void ClearTowers();
    const schema::EntityTemplate* GetUtilityByType(schema::TowerUtilityType type) const;
    void SetTowerPresets(schema::TowerClass leftClass, std::int32_t leftRarity, schema::TowerClass rightClass,
                         std::int32_t rightRarity);

    // --- Upgrades of towers, power-ups and utilities, cards, unlocks, stars (operations/upgrades.cpp)
    std::int32_t GetUpgradeLevel(std::int32_t etid) const;
    bool IsMaxUpgradeLevel(std::int32_t etid) const;
    const schema::UpgradeCostComponent& GetExperimentUpgradeCost(const schema::EntityTemplate& item) const;
    std::optional<UpgradeCost> GetUpgradeCost(std::int32_t etid) const;
    [[nodiscard]] bool CanUpgrade(std::int32_t etid) const;
    bool SpendUpgradeCosts(std::int32_t etid);  // false, and nothing spent, unless CanUpgrade
    void IncreaseUpgradeLevel(std::int32_t etid);
    std::int32_t GetLinkedEtid(std::int32_t etid) const;
    const schema::AssetRef* GetCardAssetRef(const schema::EntityTemplate& item) const;
    std::string GetCardIconPath(const schema::EntityTemplate& item) const;  // empty without one
    void SetCardCount(std::int32_t etid, std::int32_t value, DateTime time, const GrantContext& context);
    bool IsUnlocked(std::int32_t etid) const;
    void UnlockItem(std::int32_t etid);
    void UnlockClass(schema::TowerClass towerClass);
    bool IsTowerClassUnlocked(schema::TowerClass towerClass) const;
    std::int32_t GetNumUnlockedTowers() const;  // waits for an enemy power that grows with it
    void CheckForUnlockedTowers();
    void CheckForUnlockedPowerUps();
    std::int32_t GetTowerClassStars(schema::TowerClass towerClass) const;
    std::int32_t GetTowerClassUpgradeCost(schema::TowerClass towerClass) const;
    std::int32_t IncTowerClassStars(schema::TowerClass towerClass);

    // --- Cooldowns, boosters, power-up slots, hyper mode (operations/cooldowns.cpp)
    bool IsCooldownActive(std::int32_t id) const;
    bool WasCooldownActive(std::int32_t id, DateTime time) const;
    DateTime GetCooldown(std::int32_t id) const;  // its end; now without one
    void SetCooldown(std::int32_t id, float seconds);
    void IncCooldown(std::int32_t id, float seconds);
    bool HasEmptyPowerUpSlot() const;
    bool IsPowerUpActive(std::int32_t powerUpEtid) const;
    std::int32_t GetPowerUpSlot(std::int32_t powerUpEtid) const;
    bool IsSubscriptionActive() const;  // which keeps every booster on
    bool IsBoosterActive(schema::Booster booster) const;
    bool WasBoosterActive(schema::Booster booster, DateTime time) const;
    DateTime GetBoosterCooldown(schema::Booster booster) const;
    TimeSpan GetBoosterRemainingDuration(schema::Booster booster) const;
    float GetBoosterDuration(schema::Booster booster) const;  // seconds of one stack
    std::int32_t GetBoosterStacks(schema::Booster booster) const;
    std::int32_t GetBoosterActiveStacks(schema::Booster booster) const;
    [[nodiscard]] bool CanActiveBooster(schema::Booster booster) const;
    void ActivateBooster(schema::Booster booster);
    float GetHyperModeMultiplier() const { return isHyperModeEnabled_ ? hyperModeMultiplier_ : 1; }
    void SetHyperModeMultiplier(float multiplier) { hyperModeMultiplier_ = multiplier; }
    void SetHyperModeEnabled(bool isOn) { isHyperModeEnabled_ = isOn; }
    bool IsHyperModeEnabled() const { return isHyperModeEnabled_; }
    void ToggleHyperModeDebug() { isHyperModeDebugEnabled_ = !isHyperModeDebugEnabled_; }
    bool IsAutoMergeEnabled() const;
    // Everything else that plays by itself runs only in the developers' hyper mode.
    bool IsFullAutomationEnabled() const { return isHyperModeEnabled_ && isHyperModeDebugEnabled_; }

    // --- Wallet (operations/wallet.cpp)
    const schema::ResourceComponent* TryGetResourceComponent(std::int32_t etid) const;
    // Whole units, expiring ones on request; a big resource answers its whole part within 32 bits.
    std::int32_t GetResourceValue(std::int32_t etid, DateTime time, bool includeExpiring) const;
    BigDouble GetBigResourceValue(std::int32_t etid) const;
    bool HasFullPurse() const;  // further coins are lost
    // Both answer the new amount. A negative amount is spent.
    BigDouble GrantResource(std::int32_t etid, const BigDouble& amount, DateTime time,
                            const GrantContext& context);
    BigDouble GrantBigResource(std::int32_t etid, const BigDouble& amount, DateTime time,
                               const GrantContext& context);
    std::int32_t SetResourceValue(std::int32_t etid, std::int64_t value, DateTime time,
                                  const GrantContext& context);
    std::int32_t GetExpiringResourceValue(std::int32_t etid, DateTime time) const;
    void GrantExpiringResource(std::int32_t etid, std::int32_t amount, TimeSpan lifetime, DateTime time,
                               const GrantContext& context);
    void GrantDiscount(std::int32_t etid, std::int32_t percentage, TimeSpan lifetime, DateTime time);
    std::int32_t GetRegeneratingResourceMaxValue(std::int32_t etid) const;
    std::int32_t GetCoins(DateTime time) const;
    std::int32_t GetCash(DateTime time) const;
    const schema::LTOState* TryGetLtoStateMatchingIAPEtid(std::int32_t iapEtid) const;

    // --- Chests (operations/chests.cpp)
    // Answers what was in it.
    GrantResult OpenChest(std::int32_t chestEtid, DateTime time, const GrantContext& context);

private:
    // The session's own player, whose subscription and experiments count for a duel's simulated players, too.
    const Player& LocalPlayer() const;

    void RaiseResourceChanged(std::int32_t etid, std::int32_t change);
    void RaiseMinMergeLevel();

    // Once the server's clock has run ahead, a save holds dates for which the player would wait as long.
    // Forgets those that lie further ahead than their rules ever set them: what they held back is due.
    void ForgetFutureDates(DateTime now);

    void SetupTowers();
    void BuildFirstBoard();

    // Makes a loaded save fit the content it meets (operations/content_changes.cpp).
    void FitToContent();
    void FitStanding();
    void FitActiveTowers();
    void PayBackLostTowers();
    bool HasTemplate(schema::EntityTag tag, std::int32_t etid) const;

    void SpendOnUpgrades();
    void ReplaceTowers();

    std::vector<std::int32_t> GetFreeMergeBoardCells() const;
    void IndexTowerStates();
    void PlacePresetTower(std::int32_t towerEtid, std::int32_t placementIndex, std::int32_t mergeLevel);

    std::unique_ptr<schema::Player> record_;
    std::shared_ptr<const IEntityTemplateProvider> templates_;
    std::unique_ptr<ModelEventBus> events_;
    std::unique_ptr<RandomManager> random_;
    std::unique_ptr<ExperimentManager> experiments_;

    // Built from content by SetupGame.
    std::map<schema::TowerClass, std::vector<std::int32_t>> allTowers_;
    std::unordered_map<std::string, int> towerPositions_;  // in the record's tower_states
    std::unique_ptr<const StageChain> stages_;

    bool isHyperModeEnabled_ = false;
    bool isHyperModeDebugEnabled_ = false;
    float hyperModeMultiplier_ = 1;
};

}
