/*
 * Chooses and fills the dialogs for an event. DisplayFor picks one by registration, start and
 * scope; the shared EventDialog::Show then sets texts and splash and keeps a countdown running,
 * and the derived dialogs add a leaderboard or the progress towards a prize. Render notices the
 * end of the event and passes it on once to OnEventOver.
 */
#include "social/events/event_dialogs.h"

#include <algorithm>

#include "commands/session/flag_commands.h"
#include "common/texts/number_text.h"
#include "player/player.h"
#include "player/saved_names.h"
#include "presentation/asset_manager.h"
#include "presentation/qml/qml_type.h"
#include "runtime/game_state.h"
#include "runtime/logging/logger.h"
#include "runtime/service_locator.h"
#include "schema/content/localization.pb.h"
#include "services/social/events/event_manager.h"
#include "ui/items/ui_utils.h"
#include "ui/texts/format.h"

namespace Zedoza::Game {

using namespace Services::Social;
using namespace std::chrono_literals;

static const Logger log("Zedoza.Game.EventDialog");

static const QmlType<EventDetailsDialog> detailsRegistered;
static const QmlType<SoloEventDetailsDialog> soloRegistered;
static const QmlType<EventNotRegisteredDialog> notRegisteredRegistered;

QCoro::Task<> EventDialog::DisplayFor(SharedEvent event) {
    // Comes before the question of scope, so a solo event without registration or start lands
    // here, too.
    if (!event->IsRegistered() || !event->HasStarted()) return EventNotRegisteredDialog::Display(event);
    if (event->configuration.scope.IsSolo()) return SoloEventDetailsDialog::Display(event);
    return EventDetailsDialog::Display(event);
}

bool EventDialog::WasSeenOver(const EventInstance& event) {
    return GameState::Player->GetFlag(SavedFlags::EventOverSeen(event.uniqueId)) > 0;
}

void EventDialog::Show(SharedEvent event) {
    // Has to be set first: everything below, and each later Render, reads the event through it.
    event_ = std::move(event);
    const EventPresentationConfiguration& presentation = event_->configuration.presentation;
    header_ = QLoc::alize(schema::Events, presentation.fullNameKey);
    rules_ = QLoc::alize(schema::Events, presentation.shortRulesKey);
    LoadSplash();
    KeepFresh([this] { Render(); }, 250ms);
}

void EventDialog::Render() {
    hasStarted_ = event_->HasStarted();
    // Counts down to the start at first, and to the end once the event runs.
    timeLeft_ = Format::Clock(hasStarted_ ? event_->TimeRemainingToEnd() : event_->TimeRemainingToStart());
    // Render comes again and again, but the exchange lets OnEventOver run only the first time.
    // Until the end, the short circuit leaves hasEnded_ untouched.
    if (event_->HasEnded() && !std::exchange(hasEnded_, true)) OnEventOver();
}

void EventDialog::OnEventOver() {
    // Replaces the rules that Show has set, so Show must fill them in before it starts the
    // refreshing.
    rules_ = QLoc::alize(schema::Events, "Event_EndBody", {{"tournamentName", header_.toStdString()}});
    if (!WasSeenOver(*event_)) SetFlagCommand::Send(SavedFlags::EventOverSeen(event_->uniqueId), 1);
}

void EventDialog::LoadSplash() {
    auto* splash = ServiceLocator::AssetManager->CreateAsset<EventSplashImage>(
        event_->configuration.presentation.splashPrefab);
    // Only the picture is missing then; the dialog goes on without it.
    if (!splash) return log.Error("Splash was missing event splash image component");
    splash->Render(*event_);
    UIUtils::SetParent(*splash, *splashImageContainer_);
}

QCoro::Task<> EventDetailsDialog::Display(SharedEvent event) {
    return ShowDialog<EventDetailsDialog>("UI/Events/EventDetailsDialog", std::move(event));
}

void EventDetailsDialog::Show(SharedEvent event) {
    // The event is passed as a copy, since it is still needed below.
    EventDialog::Show(event);
    leaderboard_->SetEvent(event);
    leaderboard_->Display();
    Stats::Count(StatsAction::event_dialog_shown, GetEventProperties(*event));
}

// The last one, if all are reached.
static const EventRewardTier& NextTier(const EventInstance& event) {
    const auto& tiers = event.configuration.rewards.prizeTiers;
    // Relies on tiers in rising order and on at least one being there. With thresholds 10, 50 and
    // 100, a score of 50 gives the tier of 100, as a threshold that is met counts as reached; so
    // does a score of 120, through back().
    const auto next = std::ranges::find_if(
        tiers, [&](const EventRewardTier& tier) { return event.Score() < tier.endThreshold; });
    return next == tiers.end() ? tiers.back() : *next;
}

QCoro::Task<> SoloEventDetailsDialog::Display(SharedEvent event, std::optional<EventRewardTier> reached) {
    return ShowDialog<SoloEventDetailsDialog>("UI/Events/SoloEventDetailsDialog", std::move(event),
                                              std::move(reached));
}

void SoloEventDetailsDialog::Show(SharedEvent event, std::optional<EventRewardTier> reached) {
    EventDialog::Show(event);
    Stats::Count(StatsAction::event_dialog_shown, GetEventProperties(*event));

    const auto& tiers = event->configuration.rewards.prizeTiers;
    // Must stand before NextTier, which cannot cope with an empty list.
    if (tiers.empty() || tiers.front().rewards.empty())
        return log.Error("Solo event ", event->uniqueId, " has no prize to show");
    // A caller may name a tier that has been reached; otherwise the one still ahead is shown.
    const EventRewardTier& tier = reached ? *reached : NextTier(*event);
    scoreIcon_ = ToQt(event->configuration.presentation.scoreIconPrefab);
    rewardIcon_ = ToQt(tier.iconPrefab);
    if (!tier.hideQuantity) rewardAmount_ = Format::Times(tier.rewards[0].grant_amount());
    // Keeps the text from passing the goal: a score of 120 for a threshold of 100 reads as 100 of
    // 100.
    const std::int64_t counted = std::min<std::int64_t>(event->Score(), tier.endThreshold);
    progressText_ = QLoc::alize("event_threshold_progress",
                                {{"curr", GroupedText(counted)}, {"max", GroupedText(tier.endThreshold)}});
    // The cast keeps the fraction, so 30 of 50 gives 0.6. A threshold of 0 counts as full and is
    // never divided by.
    progress_ = tier.endThreshold > 0 ? static_cast<qreal>(event->Score()) / tier.endThreshold : 1;
    isClaimed_ = event->HasClaimed(tier);
}

QCoro::Task<> EventNotRegisteredDialog::Display(SharedEvent event) {
    // DisplayFor also sends ended events here if the player was not registered; the task then
    // finishes without a dialog.
    if (event->HasEnded()) co_return;  // it would close at once
    co_await ShowDialog<EventNotRegisteredDialog>("UI/Events/EventNotRegisteredDialog", event);
}

}

#include "moc_event_dialogs.cpp"
