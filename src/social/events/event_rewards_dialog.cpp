/*
 * Claims the final prize of an ended event, pays it and shows it. The Display that takes an id
 * asks the service, has GameEventManager queue the payment, and hands the result to the other
 * Display, which opens the dialog; Show then fills in the texts and the reward.
 */
#include "social/events/event_rewards_dialog.h"

#include "common/texts/number_text.h"
#include "presentation/qml/qml_type.h"
#include "presentation/sound_manager.h"
#include "runtime/logging/logger.h"
#include "runtime/service_locator.h"
#include "schema/content/localization.pb.h"
#include "social/events/game_event_manager.h"
#include "ui/texts/format.h"
#include "ui/ui_manager.h"

namespace Zedoza::Game {

using namespace Services::Social;

static const Logger log("Zedoza.Game.EventRewardsDialog");

static const QmlType<EventRewardsDialog> registered;

QCoro::Task<> EventRewardsDialog::Display(std::int64_t eventId) {
    EventCompletionResult claim = co_await ServiceLocator::Events->Service().BeginClaimEvent(eventId);
    if (!claim.successful) co_return log.Error("Failed to load event rewards");
    // Paid before the dialog opens, so the prize doesn't depend on how that is closed. It also has
    // to come before the move below.
    GameEventManager::PayFinalReward(claim);
    // Without a tier the claim is still recorded, but no dialog follows.
    if (claim.rewardTier) co_await Display(std::move(claim));
}

QCoro::Task<> EventRewardsDialog::Display(EventCompletionResult claim, int dialogLayer) {
    return ShowDialog<EventRewardsDialog>(
        {.AssetName = "UI/Events/EventRewardsDialog", .DialogLayer = dialogLayer}, std::move(claim));
}

void EventRewardsDialog::Show(const EventCompletionResult& claim) {
    // Dereferenced unchecked: whoever opens the dialog must pass a claim that has a tier.
    const EventRewardTier& tier = *claim.rewardTier;
    const EventConfiguration& configuration = claim.eventInfo->configuration;
    const std::string name = Loc::alize(schema::Events, configuration.presentation.fullNameKey);
    const std::string key = configuration.scope.IsTeamEvent() ? "Event_TeamRewardsBody" : "Event_RewardsBody";
    // rank counts from 0: rank 0 takes the "First" text, and rank 4 reads as place 5.
    body_ = QLoc::alize(schema::Events, claim.rank == 0 ? key + "First" : key,
                        {{"placeNum", GroupedText(std::int64_t{claim.rank} + 1)}, {"tournamentName", name}});
    hasReward_ = !tier.rewards.empty();
    buttonText_ =
        QLoc::alize(schema::Events, hasReward_ ? "Event_RewardsButtonCollect" : "Event_RewardsButtonOk");
    if (hasReward_) reward_ = Reward::Of(tier.rewards[0]);
    // After Reward::Of, whose result would otherwise overwrite the tier's own icon.
    if (!tier.iconPrefab.empty()) reward_.icon = ToQt(tier.iconPrefab);
    ServiceLocator::UI->ToggleBlurBackground(true, true);
    ServiceLocator::Sound->PlayClip("DailyPuzzleCollect");
}

void EventRewardsDialog::OnClosing() {
    ServiceLocator::Sound->PlayClip("CashRegister");
    // Undoes the blur that Show turned on.
    ServiceLocator::UI->ToggleBlurBackground(false, true);
}

}

#include "moc_event_rewards_dialog.cpp"
