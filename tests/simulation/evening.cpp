/*
 * Plays the game as a person might, wave after wave, and records how each went. PlayWave calls Act
 * until the player's wave event reports an end, while Watch, called on view updates, adds up time
 * and progress in the current bout. Between waves, unless the style is Idle, it claims gifts, buys
 * chests and spends what it can on upgrades. These go through player commands, mostly after asking
 * whether they are possible, so the order of visits decides what is affordable later.
 */
#include "simulation/evening.h"

#include <algorithm>
#include <stdexcept>

#include "commands/battle/power_up_commands.h"
#include "commands/battle/stage_commands.h"
#include "commands/battle/upgrade_commands.h"
#include "commands/economy/purchase_shop_item_command.h"
#include "commands/progression/reward_commands.h"
#include "common/texts/text.h"
#include "content/templates/entity_template_manager.h"
#include "content/templates/known_ets.h"
#include "player/features/daily_bonus_manager.h"
#include "player/model_events.h"
#include "schema/content/entity_template.pb.h"

namespace Zedoza::Game {

// Measured in simulated time, which Watch adds up, not in the time that the test takes.
constexpr double LongestWave = 300;  // seconds
constexpr int MostLosses = 12;       // without getting further

schema::Player Evening::NewSave(const EntityTemplateManager& templates, int seed) {
    const SampleGame game;  // for its clock
    const auto player = Player::Create(game.Now(), 7);
    // The seed is set before Init, so that anything Init draws from it already follows the seed.
    player->Record().set_global_rng_seed(seed);
    // The pointer shares no ownership: its owner is empty and only the address is set. The
    // templates must therefore outlive the player.
    player->Init({std::shared_ptr<void>(), &templates}, game.Now());
    player->AssertAllResourceInitialValues();
    return player->Record();
}

Evening::Evening(const EntityTemplateManager& templates, const schema::Player& save, Style style)
    : style_(style), newcomer_(finger_, style == Style::Steady ? 1.5 : 2.5) {
    game_.player = std::make_shared<Player>(std::make_unique<schema::Player>(save));
    game_.player->Init({std::shared_ptr<void>(), &templates}, game_.Now());
    game_.player->InitializeExperiments();
    // Both callbacks hold this object's address, so it must stay where it was built. They are
    // connected before Start, and the event is bound to the player that has just replaced the
    // sample one.
    game_.view.onUpdate = [this](const GameLoopState& state) { Watch(state); };
    waveUpdates_ = WaveUpdateModelEvent::Subscribe(*game_.player, [this](const auto& update) {
        hasEnded_ = true;
        bout_.isWon = update.completed();
    });
    game_.Start();
}

schema::Player Evening::Save() const { return game_.player->Record(); }

void Evening::SetHyperMode(float multiplier) {
    game_.player->SetHyperModeEnabled(true);
    game_.player->SetHyperModeMultiplier(multiplier);
}

Bout Evening::PlayWave() {
    const Player& player = *game_.player;
    // The wave is noted before playing, because the player's current wave may have changed by the
    // time the bout is returned.
    bout_ = {.wave = player.CurWaveNumber(), .isBoss = player.IsBossWave(player.Record().cur_wave_index())};
    hasEnded_ = false;
    while (!hasEnded_) {
        // Stops a wave that can neither be won nor lost from hanging the test.
        if (bout_.seconds > LongestWave) throw std::runtime_error(Text("Wave ", bout_.wave, " doesn't end"));
        Act();
    }

    // Lists the merge levels on the placements, such as "3 1 2". A placement without a tower finds
    // none and is left out.
    for (const auto& placement : player.Record().tower_placement_states())
        if (const schema::TowerState* tower = player.GetTowerStateById(placement.placed_tower_id()))
            bout_.towers += Text(bout_.towers.empty() ? "" : " ", tower->merge_level());
    // Noted before the visits below, so it shows what the wave left, not what shopping left.
    bout_.coins = player.GetBigResourceValue(KnownETs::Coins).ToDouble();

    if (player.IsStageComplete(player.Record().cur_stage_etid())) {
        // The next stage has to be set before the loop is set up again, so that the new battle
        // starts on it.
        PlayerCommand::Enqueue(SetStageCommand::Create(player.CurStage()->next_stage_etid()));
        game_.loop.SetupForSinglePlayer();
    }
    if (style_ != Style::Idle) {
        VisitVillage();
        VisitMenus();
    }
    return bout_;
}

bool Evening::PlayThrough(int lastWave, const std::function<void(const Bout&)>& onBout) {
    for (int furthestWave = 0, losses = 0; game_.player->CurWaveNumber() <= lastWave;) {
        const Bout bout = PlayWave();
        onBout(bout);
        // Only a wave beyond the furthest clears the count; winning an earlier one again doesn't.
        // If wave 8 is the furthest, losses on it and on waves before it add up, and the twelfth
        // gives up. Reaching wave 9 starts from 0, and a loss there counts as 1.
        if (bout.wave > furthestWave) losses = 0;
        furthestWave = std::max(furthestWave, bout.wave);
        if (!bout.isWon && ++losses == MostLosses) return false;
    }
    return true;
}

void Evening::Watch(const GameLoopState& state) {
    bout_.seconds += state.deltaTime;
    if (hasEnded_) return;
    const float pathLength = state.ActivePlayerInfo().pathInfo.pathLength;
    // The clamp keeps a running maximum: with 0.6 reached, an enemy at 0.4 leaves 0.6, and one
    // beyond the end counts as 1.
    for (const auto& enemy : state.activeEnemyInfos)
        bout_.furthest = std::clamp(enemy->pathDistanceMoved / pathLength, bout_.furthest, 1.0f);
}

void Evening::Act() {
    if (style_ == Style::Idle) {
        finger_.TapContinueButton();
        return game_.Step();
    }
    const double before = bout_.seconds;
    // A power-up comes first; the newcomer gets a turn only if none was fired. Firing alone takes
    // four steps, so the time spent is measured from the bout's clock instead of assumed.
    const bool hasMoved = FirePowerUp() || newcomer_.Act();
    bout_.moves += hasMoved;
    const bool isWatching = !hasMoved && game_.State().waveState == WaveState::Active;
    // Adds up the time without anything to do during an active wave. A move or an inactive wave
    // sets it back to 0, so longestWatch holds the longest unbroken stretch.
    watched_ = isWatching ? watched_ + bout_.seconds - before : 0;
    bout_.longestWatch = std::max(bout_.longestWatch, watched_);
}

// Seeds, shelf and belt first, then whatever else is affordable; every free slot gets a power-up.
void Evening::VisitMenus() {
    const Player& player = *game_.player;
    // The order of the tags is the order of spending. Each item is upgraded until the player
    // can't, which ends only because a command has taken effect by the time CanUpgrade is asked
    // again.
    for (const schema::EntityTag tag : {schema::TowerUtilities, schema::Tower, schema::PowerUp})
        for (const schema::EntityTemplate* item : player.GetEntityTemplatesByTag(tag))
            while (player.CanUpgrade(item->entity_template_id()))
                PlayerCommand::Enqueue(UpgradeLevelCommand::Create(item->entity_template_id()));

    for (const schema::EntityTemplate* powerUp : player.GetEntityTemplatesByTag(schema::PowerUp)) {
        const std::int32_t etid = powerUp->entity_template_id();
        // An empty slot is checked for first, since the next line looks up the slot that holds 0,
        // the mark of an empty one.
        if (player.IsUnlocked(etid) && !player.IsPowerUpActive(etid) && player.HasEmptyPowerUpSlot())
            PlayerCommand::Enqueue(SetPowerUpSlotCommand::Create(player.GetPowerUpSlot(0), etid));
    }
}

// Takes what is given away there, and buys chests for the gems.
void Evening::VisitVillage() {
    const Player& player = *game_.player;
    if (!player.IsFeatureUnlocked(KnownETs::TowerMenuFeature)) return;
    const auto find = [&](const char* name) { return player.GetEntityTemplateByNameThisIsExpensive(name); };
    if (const std::int32_t welcome = find("e_welcome_gift")->entity_template_id();
        ClaimSingleTimeRewardCommand::CanClaim(player, welcome))
        PlayerCommand::Enqueue(ClaimSingleTimeRewardCommand::Create(welcome));
    // Each bonus is paired with the index of its free reward. Its state is updated before the
    // claim is checked, so the check sees the current one.
    for (const auto& [bonus, reward] : {std::pair(KnownETs::MainDailyBonusEtid, 0),
                                        {KnownETs::DailyBonusRvLadder, DailyBonusManager::FreeRewardIndex}}) {
        if (!DailyBonusManager::HasClaimableFreeReward(player, bonus, game_.Now())) continue;
        PlayerCommand::Enqueue(UpdateDailyBonusStateCommand::Create(bonus));
        if (ClaimDailyBonusCommand::CanClaim(player, bonus, reward))
            PlayerCommand::Enqueue(ClaimDailyBonusCommand::Create(bonus, nullptr, reward));
    }
    if (AcknowledgeLevelUpCommand::CanAcknowledge(player, KnownETs::FeaturePlayerLevel))
        PlayerCommand::Enqueue(AcknowledgeLevelUpCommand::Create(KnownETs::FeaturePlayerLevel));

    // Goes through the catalogue once, so each entry is bought at most once a visit, and skips the
    // one that goes by AdChestId.
    for (const schema::ShopItem& chest : find("e_chest_catalog")->components().shop_catalog().contents())
        if (chest.item_id() != PurchaseShopItemCommand::AdChestId &&
            PurchaseShopItemCommand::CanPurchase(player, chest, KnownETs::MainShopEtid))
            PlayerCommand::Enqueue(PurchaseShopItemCommand::Create(chest, KnownETs::MainShopEtid));
}

// At the foremost enemy, once it is half-way through.
bool Evening::FirePowerUp() {
    const auto& enemies = game_.State().activeEnemyInfos;
    const auto foremost = std::ranges::max_element(enemies, {}, &EnemyInfo::pathDistanceMoved);
    const float halfWay = game_.State().ActivePlayerInfo().pathInfo.pathLength / 2;
    // With no enemies there is no foremost one, so the end is tested before it is read. On a path
    // of 2000 the power-up waits until 1000.
    if (foremost == enemies.end() || (*foremost)->pathDistanceMoved < halfWay) return false;

    // Copied now, because the steps below change the list of enemies and the iterator may no
    // longer be valid.
    const Vector2 target = (*foremost)->position;
    const auto& belt = game_.player->Record().power_up_slot_states();
    for (int slot = 0; slot < belt.size(); ++slot) {
        const std::int32_t etid = belt[slot].power_up_etid();
        if (etid == 0 || game_.player->IsCooldownActive(Player::PowerUpSlotCooldownIdBegin + slot)) continue;
        // The event chooses the power-up and the step lets the battle take it in before the tap
        // sets the target. Only one is fired per call; empty and cooling slots are passed over.
        game_.loop.SendEvent(GameEvents::TogglePowerUp{etid});
        game_.Step();
        game_.Tap(target);
        return true;
    }
    return false;
}

void Evening::Prestige() {
    PlayerCommand::Enqueue(PrestigeCommand::Create(true));
    // The battle is set up again after the command, so that it starts from the player's new state.
    // Then each class gets at most one upgrade, in this order.
    game_.loop.SetupForSinglePlayer();
    for (const schema::TowerClass towerClass : {schema::Normal, schema::LongRange, schema::Poison})
        if (UpgradeClassCommand::CanUpgrade(*game_.player, towerClass, game_.Now()))
            PlayerCommand::Enqueue(UpgradeClassCommand::Create(towerClass));
}

}
