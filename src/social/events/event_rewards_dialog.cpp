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
    return ShowDialog<EventRewardsDialog>("UI/Events/EventRewardsDialog", eventId);
}

void EventRewardsDialog::Show(std::int64_t eventId) {
    hidden_.emplace(*this);
    TaskExtensions::WrapErrors(Claim(this, eventId));
}

// Goes on without the dialog: what the service has granted is paid, also after the back key.
QCoro::Task<> EventRewardsDialog::Claim(QPointer<EventRewardsDialog> dialog, std::int64_t eventId) {
    const EventCompletionResult claim = co_await ServiceLocator::Events->Service().BeginClaimEvent(eventId);
    const bool isOpen = dialog && !dialog->IsClosed();
    if (isOpen && claim.rewardTier) co_return dialog->Present(claim);

    if (claim.successful) GameEventManager::PayFinalReward(claim);
    else log.Error("Automatically closing since we failed to load event rewards");
    if (isOpen) dialog->Close();
}

void EventRewardsDialog::Present(EventCompletionResult claim) {
    const EventRewardTier& tier = *claim.rewardTier;
    const std::string name =
        Loc::alize(schema::Events, claim.eventInfo->configuration.presentation.fullNameKey);
    body_ = QLoc::alize(schema::Events, claim.rank == 0 ? "Event_RewardsBodyFirst" : "Event_RewardsBody",
                        {{"placeNum", GroupedText(std::int64_t{claim.rank} + 1)}, {"tournamentName", name}});
    hasReward_ = !tier.rewards.empty();
    buttonText_ =
        QLoc::alize(schema::Events, hasReward_ ? "Event_RewardsButtonCollect" : "Event_RewardsButtonOk");
    if (hasReward_) reward_ = Reward::Of(tier.rewards[0]);
    if (!tier.iconPrefab.empty()) reward_.icon = ToQt(tier.iconPrefab);
    claim_ = std::move(claim);

    isLoaded_ = true;
    hidden_.reset();
    ServiceLocator::UI->ToggleBlurBackground(true, true);
    ServiceLocator::Sound->PlayClip("DailyPuzzleCollect");
    emit changed();
}

void EventRewardsDialog::OnClosing() {
    if (!claim_) return;
    ServiceLocator::Sound->PlayClip("CashRegister");
    ServiceLocator::UI->ToggleBlurBackground(false, true);
    GameEventManager::PayFinalReward(*claim_);
}

}

#include "moc_event_rewards_dialog.cpp"
