/*
 * Passes questions and reports between the player's rules and the services of the run. The getters
 * return an empty value while their service or user is absent. Reports are forwarded as they come
 * and nothing is remembered here, so a purchase that is told twice is also logged twice.
 */
#include "core/client_surroundings.h"

#include "ads/rewarded_play/rewarded_play_manager.h"
#include "analytics/adjust_manager.h"
#include "analytics/analytics_manager.h"
#include "player/player.h"
#include "runtime/game_state.h"
#include "runtime/service_locator.h"
#include "schema/content/entity_template.pb.h"
#include "social/leagues/game_league_manager.h"

namespace Zedoza::Game {

PlayerSurroundings::Attribution ClientSurroundings::GetAttribution() const {
    const auto& adjust = ServiceLocator::Adjust;
    if (!adjust) return {};
    return {adjust->InstallNetwork(), adjust->InstallCampaign(), adjust->IsIncentivized(),
            adjust->IsPartnerNetworkIncentivized(), adjust->GetCPIPennies()};
}

std::string ClientSurroundings::GetLeagueTierName() const {
    const LeagueTier* tier = ServiceLocator::Leagues ? ServiceLocator::Leagues->CurrentTier() : nullptr;
    return tier ? tier->id : "";
}

std::optional<std::int32_t> ClientSurroundings::GetRewardedUserVariant(const std::string& experiment) const {
    const RewardedUser* user = RewardedPlayManager::CurrentUser();
    // No value means that there is no rewarded user, which differs from a variant of 0.
    return user ? std::optional(user->GetExperimentVariant(experiment, 0)) : std::nullopt;
}

void ClientSurroundings::OnResourceChanged(std::int32_t etid, const BigDouble& value, const BigDouble& change,
                                           const GrantContext& context, bool isExpiring) {
    if (ServiceLocator::Analytics)
        ServiceLocator::Analytics->LogResourceChanged(etid, value, change, context, isExpiring);
}

void ClientSurroundings::OnSubscriptionPurchased(const schema::EntityTemplate& product) {
    // The product's name is looked up through the player, so without one nothing is logged.
    if (!GameState::Player) return;
    const std::string name = GameState::Player->GetEntityTemplateName(product.entity_template_id());
    const std::int32_t pennies = product.components().iap().msrp_pennies();
    // Dividing by 100.0 keeps the cents: 499 pennies are 4.99, where whole numbers would give 4.
    ServiceLocator::Analytics->LogRevenue(name, pennies / 100.0, 1);
    ServiceLocator::Adjust->LogSubscriptionRevenue(pennies / 100.0, "USD");
    Stats::Count(StatsAction::subscription_estimated_spend, StatsProp::entity_template_name, name,
                 StatsProp::usd_pennies, pennies);
}

void ClientSurroundings::OnAdRevenue(double, const std::string&, int halfDollarsCrossed) {
    if (halfDollarsCrossed <= 0) return;
    // One report may cross several steps: with 3 crossed, the milestone is sent and counted three
    // times.
    for (int half = 0; half < halfDollarsCrossed; ++half) {
        ServiceLocator::Adjust->LogEvent(AdjustEvent::ad_rev_milestone);
        Stats::Count(StatsAction::ad_rev_milestone);
    }
    // Asked once per report, after the loop; the count follows only if Adjust's call returns true.
    if (ServiceLocator::Adjust->LogEventOnce(AdjustEvent::ad_rev_50_cents_unique))
        Stats::Count(StatsAction::ad_rev_50_cents_unique);
}

}
