#include "battle/screen/offline_coins_dialog.h"

#include "player/player.h"
#include "presentation/qml/qml_type.h"
#include "presentation/sound_manager.h"
#include "runtime/game_state.h"
#include "runtime/service_locator.h"
#include "schema/content/localization.pb.h"
#include "ui/texts/format.h"

namespace Zedoza::Game {

static const QmlType<OfflineCoinsDialog> registered;

QCoro::Task<> OfflineCoinsDialog::Display(BigDouble offlineCoins) {
    return ShowDialog<OfflineCoinsDialog>("UI/GameScene/OfflineCoinsDialog", offlineCoins);
}

void OfflineCoinsDialog::Show(const BigDouble& offlineCoins) {
    message_ = QLoc::alize(schema::Embedded, GameState::Player->IsSubscriptionActive()
                                                 ? "offlinecoinsdialog_messagetext_subscriber"
                                                 : "offlinecoinsdialog_messagetext");
    coins_ = Format::Short(offlineCoins);
}

void OfflineCoinsDialog::OnClosing() {
    if (const auto sound = ServiceLocator::Sound) sound->PlayClip("OfflineCoinsCollected");
}

}

#include "moc_offline_coins_dialog.cpp"
