/*
 * Shows the ladder of league boosters and sells the next step for a video or for coins. While the
 * dialog is open, Render builds the rows again and again from the save and the tuning, so the
 * dialog keeps no state of its own about what is active. A tap goes to Buy, which checks the tier
 * once more and then starts a video, pays in coins or opens the shop. Both ways of paying end in
 * Activate, which sends the command.
 */
#include "social/leagues/league_booster_dialog.h"

#include "ads/display/ad_presenters.h"
#include "analytics/adjust_manager.h"
#include "commands/social/league_commands.h"
#include "content/templates/components.h"
#include "content/templates/known_ets.h"
#include "player/player.h"
#include "player/record_values.h"
#include "player/saved_names.h"
#include "presentation/qml/qml_type.h"
#include "runtime/clock/game_time.h"
#include "runtime/game_state.h"
#include "runtime/logging/logger.h"
#include "runtime/service_locator.h"
#include "schema/content/entity_template.pb.h"
#include "schema/player/player.pb.h"
#include "shop/dialog/shop_dialog.h"
#include "ui/texts/format.h"

namespace Zedoza::Game {

using namespace std::chrono_literals;

namespace {

const Logger log("Zedoza.Game.LeagueBoosterDialog");

const QmlType<LeagueBoosterDialog> registered;

const schema::ComponentSet& Tuning() {
    return ComponentsOf(*GameState::Player, KnownETs::FeatureLeaguesBooster);
}

int NextTier() { return ActivateLeagueBoosterCommand::GetNextTierIndex(*GameState::Player, GameTime::Now()); }

// Whoever refuses adverts pays in coins.
bool IsForVideo(const schema::LeagueBooster& tier) {
    return tier.can_activate_rv() && !GameState::Player->CheckFlag(SavedFlags::RefusesAdverts);
}

// With next at 2, tier 0 is "Inactive", 1 "Active", 2 "Buy" and 3 "Lock". With next at 0 no
// booster runs, and no tier is "Active".
const char* PhaseOf(int tier, int next) {
    if (tier > next) return "Lock";
    if (tier == next) return "Buy";
    return tier == next - 1 ? "Active" : "Inactive";
}

QString DurationText(std::chrono::seconds duration) {
    // The division drops the remainder: 45 minutes stay "45", but 90 minutes become 1 with the
    // unit "hour".
    const auto amount = duration < 1h ? duration / 1min : duration / 1h;
    const char* unit = duration < 1h ? "minutes" : duration < 2h ? "hour" : "hours";
    return QString::number(amount) + ' ' + QLoc::alize(unit);
}

QCoro::Task<> Activate(bool didWatchVideo) {
    // Asked right before the command is made, as a video may have taken long enough for the
    // running booster to end. A refusal passes without a message.
    if (ActivateLeagueBoosterCommand::CanActivate(*GameState::Player, didWatchVideo))
        co_await PlayerCommand::Enqueue(ActivateLeagueBoosterCommand::Create(didWatchVideo));
}

// Not the dialog's own task: a watched video pays whatever becomes of the dialog.
QCoro::Task<> BuyByVideo() {
    const VideoAdDisplayResult result =
        co_await SpawnRewardedVideo::Spawn({true, "league_booster"}, "powerup upsell");
    if (result.ShouldReward) {
        // Logged before Activate, so a fully watched video counts even if the booster can't be
        // activated any more.
        ServiceLocator::Adjust->LogEvent(AdjustManager::GetEventKey("league_booster"));
        co_await Activate(true);
    } else {
        co_await SpawnRewardedVideo::TellIfCutShort(result);
    }
}

}

QCoro::Task<> LeagueBoosterDialog::Display() {
    // Without the component, protobuf would hand out an empty default, and the ladder would have
    // no rows.
    if (Tuning().has_league_booster())
        co_await ShowDialog<LeagueBoosterDialog>("UI/Leagues/LeagueBoosterDialog");
    else log.Error("league booster tuning null");
}

void LeagueBoosterDialog::Show() {
    KeepFresh([this] { Render(); }, 500ms);
}

void LeagueBoosterDialog::Render() {
    // The save holds a single expiration, so all rows get the same time. It is negative once the
    // booster is over.
    const TimeSpan left =
        ToDateTime(GameState::Player->Record().league_booster().expiration()) - GameTime::Now();
    std::vector<LeagueBoosterTier> rows;
    // Trails one tier behind, as it is updated after the row is built: with tiers of 20 and 50
    // percent, the first locked text names 0 and the second 20.
    std::int32_t percentBelow = 0;
    for (const schema::LeagueBooster& tier : Tuning().league_booster().tiers()) {
        // The row isn't in the list yet, so the size is this tier's own index.
        rows.push_back({
            .phase = PhaseOf(static_cast<int>(rows.size()), NextTier()),
            .percent = Format::Percent(tier.multiplier_percent() / 100.0),
            .duration = DurationText(std::chrono::seconds(tier.duration_seconds())),
            .price = IsForVideo(tier) ? Price::Video() : Price::Resource(KnownETs::Coins, tier.coin_cost()),
            .lockedText = QLoc::alize("LeagueBoostLocked", {{"boost", std::to_string(percentBelow)}}),
            .timeLeft = Format::Clock(left),
        });
        percentBelow = tier.multiplier_percent();
    }
    tiers_.Refresh(std::move(rows));
}

ScreenTask LeagueBoosterDialog::Buy(int index) {
    const Action action = BeginAction();
    if (!action || index != NextTier()) co_return;  // the one below may have run out this moment
    const schema::LeagueBooster& tier = Tuning().league_booster().tiers(index);
    // A tier that goes by video is never charged in coins here. If coins are short, the shop opens
    // and the purchase isn't resumed; it takes another tap.
    if (IsForVideo(tier)) co_await BuyByVideo();
    else if (GameState::Player->GetCoins(GameTime::Now()) >= tier.coin_cost()) co_await Activate(false);
    else co_await ShopDialog::Display(ShoppingContext::Coins);
}

}

#include "moc_league_booster_dialog.cpp"
