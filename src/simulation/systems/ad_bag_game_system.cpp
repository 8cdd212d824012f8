/*
 * Rolls for a bag when an enemy dies, drops it near that enemy and turns a tap close to it into
 * AdBagSelected. A bag leaves when its time is up, when bags are no longer offered, or when the
 * model event says it was opened. Each of these only marks it, and Finally does the clearing, so
 * the list can be walked meanwhile.
 */
#include "simulation/systems/ad_bag_game_system.h"

#include <algorithm>

#include "commands/battle/ad_bag_command.h"
#include "content/templates/known_ets.h"
#include "player/model_events.h"
#include "player/player.h"
#include "player/random_manager.h"
#include "runtime/device/real_time.h"
#include "schema/content/battle_config.pb.h"
#include "schema/player/player.pb.h"

namespace Zedoza::Game {

constexpr float MaxTapMovement = 35;   // board units, as far as a finger rolls on a phone
constexpr float TapRadius = 80;        // board units
constexpr double TapInterval = 1;      // seconds
constexpr float OffsetToOrigin = -50;  // board units

void AdBagGameSystem::Initialize(GameLoopState& state) {
    TouchGameSystem::Initialize(state);
    adBagOpened_ = AdBagModelEvent::Subscribe(
        *state.localPlayer,
        [this](const schema::AdBagModelEvent& event) { OnAdBagOpened(event.ad_bag_id()); });
}

void AdBagGameSystem::Update() {
    CheckForInput();
    // The time is lowered inside the condition, once per step: a bag with 0.02 seconds left is
    // marked after a step of 0.03.
    for (const auto& bag : State().adBagInfos)
        if (Check(*bag) && ((bag->timeLeft -= DeltaTime()) <= 0 || !AreBagsOffered())) bag->MarkForRemove();
}

void AdBagGameSystem::OnEvent(const GameEvent& event) {
    if (const auto* died = std::get_if<GameEvents::EnemyDied>(&event)) RollForAdBag(*died->enemy);
}

// No longer, once the player has said no to adverts.
bool AdBagGameSystem::AreBagsOffered() const {
    return State().localPlayer->IsFeatureUnlocked(KnownETs::AdBagFeature);
}

// Further along the path bags are likelier.
void AdBagGameSystem::RollForAdBag(const EnemyInfo& enemy) {
    const schema::GeneralConfigComponent& config = *State().generalConfig;
    // Bags already marked still count until the step ends. With the board full, no number is drawn
    // from the player's dice.
    if (std::ssize(State().adBagInfos) >= config.ad_bag_max()) return;
    const float pathLength = State().GetPlayerInfo(enemy.playerId).pathInfo.pathLength;
    const float progress = pathLength > 0 ? std::clamp(enemy.pathDistanceMoved / pathLength, 0.0f, 1.0f) : 0;
    // With shares of 0 and 0.5, an enemy halfway along has a chance of 0.25. The roll comes in
    // hundredths from 0 to 1, so 0 to 24 win, and a chance of 0 never does.
    const float chance =
        config.ad_bag_min_chance() + progress * (config.ad_bag_max_chance() - config.ad_bag_min_chance());
    const float roll = State().ActivePlayer().Random().RollInclusive(0, 100) / 100.0f;
    if (chance > roll) SpawnAdBag(enemy);
}

void AdBagGameSystem::SpawnAdBag(const EnemyInfo& enemy) {
    // Asked after the roll, so the chance roll is drawn whether or not bags are offered.
    if (!AreBagsOffered()) return;
    const AdBagType type = GetRandomAdBagType();
    const BigDouble amount = RollAmount(type, enemy);
    // Covers an enemy without a coin reward, whose coin bag would be empty.
    if (amount <= 0) return;

    auto bag = std::make_shared<AdBagInfo>();
    bag->playerId = State().ActivePlayerId();
    bag->id = State().nextAdBagId++;
    bag->type = type;
    bag->amount = amount;
    bag->timeLeft = State().generalConfig->ad_bag_duration();
    // Shifts the bag towards the origin: an enemy at (300, 400) leaves it at (270, 360).
    bag->position = enemy.position + Normalized(enemy.position) * OffsetToOrigin;
    State().adBagInfos.push_back(std::move(bag));
}

AdBagType AdBagGameSystem::GetRandomAdBagType() const {
    const Player& player = State().ActivePlayer();
    // With a minimum merge level of 5 and an allowed difference of 6 this is 11, so a best tower
    // of level 12 rules merge levels out.
    const std::int32_t reachable = player.Record().min_merge_level() +
                                   State().generalConfig->ad_bag_merge_level_max_diff_from_best_tower();
    std::vector types{AdBagType::Coins, AdBagType::MergeLevel, AdBagType::UpgradeCurrency};
    // Merge levels go to one of the player's towers, and not when the best is far ahead.
    if (player.Record().tower_states().empty() || reachable < player.GetHighestTowerMergeLevel())
        std::erase(types, AdBagType::MergeLevel);
    if (player.HasFullPurse()) std::erase(types, AdBagType::Coins);
    // UpgradeCurrency is never erased, so there is at least one type to pick.
    return types[RollExclusive(0, std::ssize(types))];
}

BigDouble AdBagGameSystem::RollAmount(AdBagType type, const EnemyInfo& enemy) {
    const schema::GeneralConfigComponent& config = *State().generalConfig;
    const auto roll = [&](auto min, auto max) {
        // Runs from 0 to 1, both included; a maximum below the minimum yields the minimum.
        const double part = static_cast<double>(amountDice_()) / std::mt19937::max();
        return min + part * std::max<double>(0, max - min);
    };
    const auto rollWhole = [&](std::int32_t min, std::int32_t max) {
        // Both ends can come up. The distribution requires a range that is not reversed, hence the
        // inner max.
        return std::uniform_int_distribution(min, std::max(min, max))(amountDice_);
    };
    switch (type) {
        case AdBagType::Coins:
            return enemy.coinReward * roll(config.ad_bag_coin_min(), config.ad_bag_coin_max());
        case AdBagType::MergeLevel: return rollWhole(config.ad_bag_tower_min(), config.ad_bag_tower_max());
        case AdBagType::UpgradeCurrency:
            return rollWhole(config.ad_bag_upgrade_min(), config.ad_bag_upgrade_max());
    }
    return 0;
}

void AdBagGameSystem::OnPointerDown(const Touch& touch) {
    downPosition_ = touch.beganAt;
    // Settled when the finger lands, so arming or using a power-up before it lifts does not change
    // the answer.
    isTap_ = !State().activePowerUp;  // else the finger aims
}

void AdBagGameSystem::OnPointerUp(Vector2 position) {
    // The check for an empty list also guards the search below, whose result is dereferenced at
    // once.
    if (!isTap_ || Distance(downPosition_, position) > MaxTapMovement || State().adBagInfos.empty()) return;
    const AdBagInfo& bag = **std::ranges::min_element(
        State().adBagInfos, {}, [&](const auto& info) { return Distance(info->position, position); });
    const double now = RealTime();
    // The first tap always passes the interval, as lastTapTime_ starts at minus infinity. A miss
    // leaves that time alone and so does not delay the next try. The clock is real time, so hyper
    // mode does not shorten the wait.
    if (Distance(bag.position, position) >= TapRadius || now - lastTapTime_ <= TapInterval) return;
    lastTapTime_ = now;
    SendGameEvent(GameEvents::AdBagSelected{bag.type, bag.id});
}

void AdBagGameSystem::OnAdBagOpened(std::int32_t adBagId) {
    const auto& bags = State().adBagInfos;
    const auto bag = std::ranges::find(bags, adBagId, &AdBagInfo::id);
    // The bag may have run out before the event came, and then there is nothing to mark.
    if (bag != bags.end()) (*bag)->MarkForRemove();
}

}
