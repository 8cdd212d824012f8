/*
 * Feeds dialogs with fixed sample prices and rewards, so that they can be seen without reaching
 * them in play. The handlers start a dialog and return without using its answer.
 */
#include "devtools/panel/sample_screens.h"

#include "ads/rewards/w2e_prompt_dialog.h"
#include "content/templates/known_ets.h"
#include "player/player.h"
#include "progression/reveals/reward_reveal_dialog.h"
#include "prompts/opt_in/push_notification_prompt_dialog.h"
#include "runtime/clock/game_time.h"
#include "runtime/game_state.h"
#include "runtime/service_locator.h"
#include "schema/content/grant.pb.h"
#include "services/social/social_manager.h"
#include "social/profile/profile_picture_upload.h"
#include "ui/dialogs/confirm_spend_dialog.h"

namespace Zedoza::Game {

using Panel = DeveloperSettingsDialog;
using TaskExtensions::WrapErrors;

void OnConfirmSpendClicked(Panel&) {
    constexpr std::int32_t Cost = 5000;  // "Add Coins" and "Zero Coins" show both colours
    // Only the balance is real. The comparison includes the price itself, so 5000 coins are enough
    // and 4999 are not.
    const bool canAfford = GameState::Player->GetCoins(GameTime::Now()) >= Cost;
    WrapErrors(ConfirmSpendDialog::Display("Sample Price", "No coins are taken.", Cost, canAfford, "Cancel"));
}

void OnChestRevealClicked(Panel&) {
    GrantList grants = MakeResourceGrants(KnownETs::PremiumCurrency, 25);
    // Appends to the list, so the premium currency stays first and the coins follow.
    grants.MergeFrom(MakeResourceGrants(KnownETs::Coins, 1500));
    WrapErrors(ChestOpenedDialogEC::Display(grants));
}

void OnVideoPromptClicked(Panel&) {
    // The prompt takes one grant and not a list, hence the first element.
    WrapErrors(W2EPromptDialog::Display(MakeResourceGrants(KnownETs::Coins, 250)[0]));
}

void OnReminderPromptClicked(Panel&) {
    if (ServiceLocator::Social->PushNotifs()) WrapErrors(PushNotificationPromptDialog::Display());
}

void OnNoisePictureClicked(Panel&) { WrapErrors(ProfilePictureUploadWidget::ProcessAndUploadEditor()); }

}
