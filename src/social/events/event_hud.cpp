/*
 * Shows the player's events on the main screen: a row of buttons, and a counter that collects
 * points. The row's Render takes the running, ended and upcoming events from GameEventManager,
 * keeps as many as fit in entries_ and builds a button for each, which then refreshes itself.
 * While the player is free it also starts HandOutRewards, a coroutine that claims one kind of
 * prize per run. The counter keeps syncScore_ behind the event's real score, and doobers close the
 * gap as they land.
 */
#include "social/events/event_hud.h"

#include <functional>
#include <ranges>

#include "presentation/asset_manager.h"
#include "presentation/qml/qml_type.h"
#include "runtime/logging/logger.h"
#include "runtime/service_locator.h"
#include "schema/content/localization.pb.h"
#include "simulation/game_loop_manager.h"
#include "social/events/event_dialogs.h"
#include "social/events/event_rewards_dialog.h"
#include "social/events/game_event_manager.h"
#include "social/events/team_event_manager.h"
#include "social/teams/game_team_manager.h"
#include "ui/items/ui_utils.h"
#include "ui/rewards/fly_outs.h"
#include "ui/scenes/scene_bindings.h"
#include "ui/texts/format.h"
#include "ui/tutorial/ux_script_manager.h"
#include "ui/ui_manager.h"

namespace Zedoza::Game {

using namespace std::chrono_literals;

static const Logger log("Zedoza.Game.SimpleEventHUD");

static const QmlType<EventHUDButton> buttonRegistered;
static const QmlType<SimpleEventHUD> hudRegistered;
static const QmlType<EventHUDScore> scoreRegistered;

// --- One button

// Whoever has left the team they took part with scores nothing there.
static bool CanScore(const SharedEvent& event) {
    return !event->configuration.scope.IsTeamEvent() ||
           (ServiceLocator::Teams && ServiceLocator::Teams->MyTeam());
}

// event_ has to be set before KeepFresh gets the callback, since Render dereferences it without a
// check.
void EventHUDButton::Init(SharedEvent event) {
    event_ = std::move(event);
    name_ = QLoc::alize(schema::Events, event_->configuration.presentation.shortNameKey);
    KeepFresh([this] { Render(); }, 200ms);
}

void EventHUDButton::Render() {
    phase_ = !event_->HasStarted() ? "soon" : event_->HasEnded() ? "over" : "active";
    timeLeft_ = Format::Clock(event_->TimeRemainingToEnd());
    const auto& tiers = event_->configuration.rewards.prizeTiers;
    // The last tier stands for the whole event: the button counts as claimed once that one is. The
    // check for an empty list has to come before back().
    hasClaimed_ = event_->configuration.scope.IsSolo() && !tiers.empty() && event_->HasClaimed(tiers.back());
    const auto* board = event_->IsRegistered() && CanScore(event_) ? event_->PrizeLeaderboard() : nullptr;
    // Positions count from 0, so the leader's 0 becomes place 1. A position of -1 becomes 0, like
    // a missing board, and leaves the text empty.
    const int place = board ? board->GetMyPosition() + 1 : 0;
    position_ = place > 0 ? Format::Number(place) : QString();
}

void EventHUDButton::OnClick() const { TaskExtensions::WrapErrors(EventDialog::DisplayFor(event_)); }

// --- The row

static bool IsPlayerFree() {
    const UIManager& ui = *ServiceLocator::UI;
    return !ui.IsDialogOpen() && !ui.IsLoadingScene() && !UXScriptManager::IsScriptRunning();
}

void SimpleEventHUD::Render() {
    const GameEventManager& events = *ServiceLocator::Events;
    // Goes first, so that the places it frees can be filled in the same pass.
    Remove([](const EventInstance& event) { return event.HasEnded() && !event.IsRegistered(); });
    for (const SharedEvent& event : events.GetActiveEvents()) {
        // Just a newcomer may push others out. Without the check, a full row would lose entries
        // for an event that it already shows.
        if (!Has(event)) PruneEvents();
        Add(event);
    }
    // Ended and upcoming events get no pruning, so they take what places the running ones have
    // left.
    for (const SharedEvent& event : events.GetEndedEvents())
        if (event->IsRegistered() && !EventDialog::WasSeenOver(*event)) Add(event);
    for (const SharedEvent& event : events.GetUpcomingEvents())
        if (!IsRunning(event->templateName)) Add(event);

    // An entry without a button doesn't count, so a row of nothing but missing layouts stays
    // hidden.
    setVisible(std::ranges::any_of(entries_, &Entry::button));
    if (IsPlayerFree()) HandOutRewards();
}

bool SimpleEventHUD::Has(const SharedEvent& event) const {
    // Compares the shared pointers, so this finds the same instance and not an equal id.
    return std::ranges::count(entries_, event, &Entry::event) > 0;
}

bool SimpleEventHUD::IsRunning(const std::string& templateName) const {
    return std::ranges::any_of(entries_, [&](const Entry& entry) {
        return entry.event->IsRunning() && entry.event->templateName == templateName;
    });
}

void SimpleEventHUD::Add(const SharedEvent& event) {
    if (IsFull() || Has(event)) return;
    auto* button = ServiceLocator::AssetManager->CreateAsset<EventHUDButton>(
        event->configuration.presentation.hudIconPrefab);
    // The entry is stored even if its button is null. Has then finds it on the next pass, so the
    // layout isn't tried and logged again each time, but it does take up a place.
    entries_.push_back({event, button});
    if (!button) return log.Error("Building event button for ", event->uniqueId, " - ", event->templateName);
    button->Init(event);
    UIUtils::SetParent(*button, *eventLayoutGroup_, false);
}

// Makes room for a running event, at the cost of those that matter least.
void SimpleEventHUD::PruneEvents() {
    // The order matters: events to come go before ended ones, and a running one is not touched.
    // With maxEvents 2, one upcoming and one ended event, the first stage makes room and the ended
    // one stays.
    constexpr bool (*Stages[])(const EventInstance&) = {
        [](const EventInstance& event) { return !event.HasStarted(); },
        [](const EventInstance& event) { return event.HasEnded(); },
    };
    for (const auto mayGo : Stages)
        if (IsFull()) Remove(mayGo);
}

void SimpleEventHUD::Remove(bool (*mayGo)(const EventInstance&)) {
    std::erase_if(entries_, [&](const Entry& entry) {
        if (!mayGo(*entry.event)) return false;
        if (entry.button) {
            // Hidden at once, because deleteLater destroys the button when control is back in the
            // event loop.
            entry.button->setVisible(false);
            entry.button->deleteLater();
        }
        return true;
    });
}

std::optional<std::int64_t> SimpleEventHUD::TakeClaimableEvent(bool isTeamEvent) {
    // insert reports true for a new id alone, so each event is tried once in the life of this HUD,
    // whether the claim works or not.
    for (const std::int64_t id : ServiceLocator::Events->CheckForClaimableEvents(isTeamEvent))
        if (claimsTried_.insert(id).second) return id;
    return {};
}

ScreenTask SimpleEventHUD::HandOutRewards() {
    // Render calls this again and again while the player is free; without an Action the call ends
    // here. The Action lives in the coroutine's frame and is thus held until the last dialog is
    // done.
    const Action action = BeginAction();
    if (!action) co_return;
    // A final prize ends the run. The next one, and the thresholds below, wait for a later Render.
    if (const auto id = TakeClaimableEvent(false)) co_return co_await EventRewardsDialog::Display(*id);
    if (const auto id = TakeClaimableEvent(true)) {
        co_await TeamEventManager::ClaimTeamEvent(*id);
        co_return;
    }

    // These prizes are already paid when the call returns. Another dialog may have opened during
    // the wait for the service, hence the loop before anything is shown.
    const auto claimed = co_await ServiceLocator::Events->CheckForClaimableThresholdRewards();
    while (!IsPlayerFree()) co_await NextFrame();
    for (const auto& [event, tier] : claimed | std::views::values)
        if (tier.hideQuantity) co_await SoloEventDetailsDialog::Display(event, tier);
}

// --- The score

constexpr std::int64_t MostDoobers = 8;  // at a time: the last of them brings the rest of the points
constexpr auto DooberGap = 90ms;

SharedEvent EventHUDScore::FindRelevantEvent() const {
    EventList running = ServiceLocator::Events->GetActiveEvents();
    std::erase_if(running, std::not_fn(CanScore));
    // A joined event wins over one that merely comes first in the list. Without a joined one, the
    // first running event serves, unless the layout waits for registration.
    const auto joined = std::ranges::find_if(running, &EventInstance::IsRegistered);
    if (joined != running.end()) return *joined;
    return running.empty() || waitsForRegistration_ ? nullptr : running.front();
}

bool EventHUDScore::CanShow() const {
    // Render dereferences event_, so it relies on there being an event to find. One that has ended
    // is kept, and the counter then says that it is over.
    return levelType_ != LevelType::DailyLevelType && (event_ || FindRelevantEvent());
}

void EventHUDScore::Render() {
    // While doobers fly, the event must stay: each landing is counted against event_ and
    // syncScore_.
    const bool canMoveOn = !event_ || (event_->HasEnded() && doobersUnderWay_ == 0);
    if (const SharedEvent next = canMoveOn ? FindRelevantEvent() : nullptr) {
        event_ = next;
        icon_ = ToQt(event_->configuration.presentation.scoreIconPrefab);
        // Starts level with the score, so that points from before don't fly in.
        syncScore_ = event_->Score();
    }
    // Nobody would see them under a dialog, a panel or the reward that follows a won wave's pause.
    if (doobersUnderWay_ == 0 && IsPlayerFree() && !ServiceLocator::GameLoopManager->IsGamePaused()) {
        // With 100 shown and a score of 103, three doobers fly. With a score of 130 there are
        // eight: seven bring the text to 107, and the last sets it to 130. A score that has
        // dropped gives 0 and is taken over at once.
        const std::int64_t gain = std::int64_t{event_->Score()} - syncScore_;
        const int count = static_cast<int>(std::clamp<std::int64_t>(gain, 0, MostDoobers));
        if (count == 0) syncScore_ = event_->Score();
        // Set before the first is sent, as each landing counts down from the full number.
        doobersUnderWay_ = count;
        for (int index = 0; index < count; ++index) SendScoreDoober(index);
    }
    ShowAmount();
    BaseHUDButton::Render();
}

// From the middle of the screen. Its point counts also where the event names a layout that we don't have.
ScreenTask EventHUDScore::SendScoreDoober(int index) {
    // Spreads them out: the first leaves without a delay, the eighth after 630 ms.
    co_await Delay(index * DooberGap);
    try {
        QQuickItem& canvas = *SceneBindings::Instance()->HUDCanvas;  // under a dialog that opens meanwhile
        Doober* doober = co_await Doober::Spawn(canvas, *this, false,
                                                event_->configuration.presentation.scoreDooberPrefab);
        UIUtils::SetParent(*doober, canvas);
        doober->setProperty("icon", icon_);
        co_await doober->Play();
    } catch (const std::runtime_error& error) {
        log.Error(error.what());
    }
    // Stands outside the try, so that a doober that failed is counted as well. Otherwise
    // doobersUnderWay_ would not get back to 0, and the counter would neither send more nor move
    // on to another event.
    ReceiveSingleScoreDoober();
}

void EventHUDScore::ReceiveSingleScoreDoober() {
    // The last one reads the live score, which also covers points that were won while they flew.
    syncScore_ = --doobersUnderWay_ > 0 ? syncScore_ + 1 : event_->Score();
    ShowAmount();
    emit changed();
    emit scored();
}

void EventHUDScore::ShowAmount() {
    amount_ = event_->HasEnded() ? QLoc::alize("event_over") : Format::Number(syncScore_);
}

void EventHUDScore::OnClicked() const {
    // Before the first Render there may be no event, and a click then does nothing.
    if (event_) TaskExtensions::WrapErrors(EventDialog::DisplayFor(event_));
}

}

#include "moc_event_hud.cpp"
