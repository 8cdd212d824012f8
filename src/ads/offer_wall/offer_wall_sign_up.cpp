/*
 * Sends the player to the partner's offer wall and grants a reward for signing up, once. Progress
 * is held in the saved flag OfferWallStatus, which the flow raises to SignedUp and the check
 * raises to Rewarded. A second flag remembers whether the shop was the source, since the two
 * sources have different rewards. The dialog shows the reward and runs the flow; OfferWallCheck
 * can also be called by itself, and does nothing unless a sign-up awaits its reward.
 */
#include "ads/offer_wall/offer_wall_sign_up.h"

#include <QUrl>
#include <QUrlQuery>

#include "commands/economy/resource_commands.h"
#include "commands/session/flag_commands.h"
#include "common/texts/text.h"
#include "content/configuration/remote_configuration_manager.h"
#include "content/templates/entity_template.h"
#include "platform/addresses/address_opener.h"
#include "player/player.h"
#include "player/saved_names.h"
#include "presentation/qml/qml_type.h"
#include "runtime/game_state.h"
#include "runtime/logging/stats.h"
#include "runtime/network/backend.h"
#include "runtime/service_locator.h"
#include "schema/commands/player_command.pb.h"
#include "schema/content/entity_template.pb.h"
#include "ui/rewards/celebration_dialogs.h"
#include "ui/texts/format.h"

namespace Zedoza::Game {

using namespace std::chrono_literals;

namespace {

const QmlType<OfferWallSignUpDialog> registered;
const QmlType<OfferWallLobbyPill> pillRegistered;

// The values must rise in this order, as the flow tests for a status below SignedUp. Saved flags
// hold them, so they can't be renumbered freely.
constexpr std::int32_t SignedUp = 1, Rewarded = 2;

std::string PartnerLink() {
    const RemoteConfigurationManager& configuration = *ServiceLocator::RemoteConfiguration;
    QUrl link(ToQt(configuration.GetString("offerwall_link", BackendUrl("/OfferWall"))));
    // Starts from the parameters the configured link already has, so that adding the two below
    // doesn't drop them.
    QUrlQuery query(link);
    query.addQueryItem("campaign", ToQt(configuration.GetString("offerwall_campaign_android", "")));
    query.addQueryItem("sub1", ToQt(configuration.GetString("offerwall_sub1_android", "")));
    link.setQuery(query);
    return link.toEncoded().toStdString();
}

}

QCoro::Task<> OfferWallSignUpFlow(std::string source) {
    if (GameState::Player->GetFlag(SavedFlags::OfferWallStatus) <
        SignedUp) {  // signing up again earns nothing
        SetFlagCommand::Send(SavedFlags::OfferWallStatus, SignedUp);
        // Written only with the first sign-up, so opening the page again from elsewhere doesn't
        // change which reward is due.
        if (source == "shop") SetFlagCommand::Send(SavedFlags::OfferWallFromShop, 1);
    }
    AddressOpener::Current().OpenWebPage(PartnerLink());
    Stats::Count(StatsAction::offerwall_sign_up, StatsProp::source, source);
    co_await Delay(2s);
    co_await OfferWallCheck();
}

QCoro::Task<bool> OfferWallCheck() {
    const Player* player = GameState::Player.get();
    // Anything but SignedUp ends here: a player who hasn't signed up, and one already marked as
    // rewarded.
    if (!player || player->GetFlag(SavedFlags::OfferWallStatus) != SignedUp) co_return false;
    const schema::Grant& grant = player->GetFlag(SavedFlags::OfferWallFromShop) == 1
                                     ? player->Tuning().offerwall_sign_up_shop_reward()
                                     : player->Tuning().offerwall_sign_up_dialog_reward();
    // Sent before the wait for the grant, so that another check made in the meantime doesn't pay a
    // second time.
    SetFlagCommand::Send(SavedFlags::OfferWallStatus, Rewarded);
    const PlayerCommandResult granted = co_await PlayerCommand::Enqueue(OfferWallGrantCommand::Create(grant));
    if (!granted->successful()) co_return false;
    co_await SingleRewardCelebrationDialog::Display(grant, Loc::alize("offerwall_reward_message"), true);
    co_return true;
}

QCoro::Task<> OfferWallSignUpDialog::Display(std::string source) {
    return ShowDialog<OfferWallSignUpDialog>(
        {.AssetName = "UI/Dialogs/OfferWallSignUpDialog", .IsSystemDialog = true}, std::move(source));
}

void OfferWallSignUpDialog::Show(const std::string& source) {
    source_ = source;
    Stats::Count(StatsAction::offerwall_view_popup, StatsProp::type, std::string("cash"));
    const schema::Grant& grant = GameState::Player->Tuning().offerwall_sign_up_dialog_reward();
    reward_ = Reward::Of(grant);
    // Without a template for the subject the label stays empty. The amount is passed to the name
    // as well, which lets it agree with the number.
    if (const schema::EntityTemplate* subject = EntityTemplate::Get(grant.grant_subject_id()))
        rewardLabel_ = QLoc::alize("offerwall_reward_dialog",
                                   {{"amt", Text(grant.grant_amount())},
                                    {"name", Loc::GetFriendlyName(*subject, grant.grant_amount())}});
}

ScreenTask OfferWallSignUpDialog::SignUp() {
    const Action action = BeginAction();
    // No action means that the dialog can't start one now, as when a second tap comes during the
    // first.
    if (!action) co_return;
    // Returns only after the check and any celebration, so the dialog stays open behind them until
    // then.
    co_await OfferWallSignUpFlow(source_);
    Close();
}

}

#include "moc_offer_wall_sign_up.cpp"
