/*
 * Tells the player what was earned offline and offers the same sum once more for a video. Display
 * opens the dialog and hands the amount to Show, which fills in the texts and decides whether
 * doubling is on offer. StartDoubleCoinsFlow then plays the video, enqueues the grant if it paid
 * out, and closes the dialog.
 */
#include "battle/screen/offline_coins_dialog.h"

#include "ads/display/ad_presenters.h"
#include "commands/battle/offline_coin_commands.h"
#include "common/numbers/integer.h"
#include "content/templates/known_ets.h"
#include "player/player.h"
#include "player/rules/subscriptions.h"
#include "presentation/qml/qml_type.h"
#include "presentation/sound_manager.h"
#include "runtime/clock/game_time.h"
#include "runtime/game_state.h"
#include "runtime/logging/stats.h"
#include "runtime/service_locator.h"
#include "schema/content/localization.pb.h"
#include "ui/texts/format.h"

namespace Zedoza::Game {

static const QmlType<OfflineCoinsDialog> registered;

QCoro::Task<> OfflineCoinsDialog::Display(BigDouble offlineCoins) {
    return ShowDialog<OfflineCoinsDialog>("UI/GameScene/OfflineCoinsDialog", offlineCoins);
}

void OfflineCoinsDialog::Show(const BigDouble& offlineCoins) {
    const Player& player = *GameState::Player;
    message_ = QLoc::alize(schema::Embedded, HasPaidTimeLeft(player, GameTime::Now())
                                                 ? "offlinecoinsdialog_messagetext_subscriber"
                                                 : "offlinecoinsdialog_messagetext");
    coins_ = Format::Short(offlineCoins);
    // The bonus equals the sum itself, so 500 coins are shown as 1000 after doubling, and the
    // video grants the other 500.
    bonusCoins_ = offlineCoins;
    doubleCoins_ = Format::Short(offlineCoins + bonusCoins_);
    canDouble_ = !player.HasFullPurse();
}

ScreenTask OfflineCoinsDialog::StartDoubleCoinsFlow() {
    const Action action = BeginAction();
    if (!action) co_return;
    // The 32-bit amount goes to the video call alone; the grant below takes the BigDouble as it
    // is.
    if (co_await WatchVideo("offline_coins", Stats::PhylumOfflineCoins,
                            GameState::Player->GetEntityTemplateName(KnownETs::Coins),
                            ToInteger<std::int32_t>(bonusCoins_.ToDouble())))
        co_await PlayerCommand::Enqueue(GrantOfflineCoinsCommand::Create(bonusCoins_, true));
    // Reached whether or not the video paid out, so the dialog closes either way.
    co_await SpawnRewardedVideo::Closed();
    Close();
}

void OfflineCoinsDialog::OnClosing() {
    if (const auto sound = ServiceLocator::Sound) sound->PlayClip("OfflineCoinsCollected");
}

}

#include "moc_offline_coins_dialog.cpp"
