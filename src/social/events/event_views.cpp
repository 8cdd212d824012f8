/*
 * Fills the event parts of larger screens: an event's picture, its leaderboard and the team's
 * event tab. TeamEventView looks up the running or next team event, gives the running one to the
 * EventLeaderboardViews in its tabs, and ticks to notice when an event starts or ends. A
 * leaderboard view shows the board that is loaded, asks the service if needed and shows it again.
 * As its event may change during a wait, its coroutines compare their own copy with event_ before
 * they touch the rows.
 */
#include "social/events/event_views.h"

#include "presentation/qml/qml_type.h"
#include "runtime/clock/game_time.h"
#include "runtime/service_locator.h"
#include "schema/content/localization.pb.h"
#include "services/social/events/event_manager.h"
#include "services/social/profiles/profile_manager.h"
#include "social/events/team_event_manager.h"
#include "social/teams/game_team_manager.h"
#include "ui/dialogs/base_dialog.h"
#include "ui/texts/format.h"

namespace Zedoza::Game {

using namespace Services::Social;
using namespace std::chrono_literals;

static const QmlType<EventSplashImage> splashRegistered;
static const QmlType<EventLeaderboardView> leaderboardRegistered;
static const QmlType<TeamEventView> teamViewRegistered;

void EventSplashImage::Render(const EventInstance& event) {
    name_ = QLoc::alize(schema::Events, event.configuration.presentation.shortNameKey);
    emit changed();
}

// --- A board

static QCoro::Task<std::vector<StandingRow>> PlayerRows(EventLeaderboard board) {
    // The board is a copy in the coroutine's frame, so a reload that replaces the event's own
    // board during this wait does no harm to the loop below.
    co_await SocialProfiles().LoadPlayerProfiles(board.MemberIds());
    std::vector<StandingRow> rows;
    for (const auto& member : board.members) rows.push_back(StandingRow::OfPlayer(member));
    co_return rows;
}

static QCoro::Task<std::vector<StandingRow>> TeamRows(EventLeaderboard board) {
    const auto summaries = co_await ServiceLocator::Teams->GetTeamSummaries(board.MemberIds());
    // If the summaries fail to load, the list is empty and each row is built without its team, so
    // the scores still show.
    const auto teams = summaries.value_or(std::vector<TeamSummary>());
    std::vector<StandingRow> rows;
    for (const auto& member : board.members) {
        // On a board of teams, playerId holds the team's id.
        const auto team = std::ranges::find(teams, member.playerId, &TeamSummary::teamId);
        rows.push_back(StandingRow::OfTeam(member, team == teams.end() ? nullptr : &*team));
    }
    co_return rows;
}

void EventLeaderboardView::SetEvent(SharedEvent event) {
    // The old rows go when the event changes. Setting the same event again keeps them, so the list
    // doesn't flicker empty.
    if (std::exchange(event_, event) != event) rows_.Populate({});
}

void EventLeaderboardView::Display() {
    TabContent::Display();
    if (event_) LoadAndRenderLeaderboard();
}

const EventLeaderboard* EventLeaderboardView::Board() const {
    // Needs an event_; Display checks for one before it starts the loading.
    return ofTeams_ ? event_->TeamLeaderboard() : event_->Leaderboard();
}

ScreenTask EventLeaderboardView::LoadAndRenderLeaderboard() {
    const SharedEvent event = event_;
    emptyText_ =
        QLoc::alize(event->IsRegistered() ? "event_leaderboard_failed" : "event_leaderboard_not_joined");
    isLoading_ = Board() || event->IsRegistered();  // joining brings the board of players alone
    emit changed();
    if (!isLoading_) co_return;

    co_await RenderLeaderboard(event);
    // The rows that are loaded are already on screen here. The service is asked if there is no
    // board or it wants a reload, and the second render reads Board() anew.
    if (event == event_ && (!Board() || Board()->WantsReload())) {
        co_await event->manager.GetLeaderboardForEvent(event->uniqueId);
        co_await RenderLeaderboard(event);
    }
    isLoading_ = false;
    emit changed();
}

// Does nothing without a board, and once the view has moved on to another event.
ScreenTask EventLeaderboardView::RenderLeaderboard(SharedEvent event) {
    if (event != event_ || !Board()) co_return;
    std::vector<StandingRow> rows = co_await (ofTeams_ ? TeamRows : PlayerRows)(*Board());
    // Asked again, since SetEvent may have run while the names were loading; the rows would then
    // belong to the former event.
    if (event != event_) co_return;
    // Compares the pointers: prizes stand just on the board whose places win them, not on the
    // other tab's.
    if (Board() == event->PrizeLeaderboard())
        for (StandingRow& row : rows) row.AddPrize(event->configuration.rewards, "", false);
    rows_.Refresh(std::move(rows));
}

// --- The team's tab

// One of best scores goes before one of totals.
static SharedEvent FindTeamEvent(SharedEvent (*find)(EventType, EventActionType)) {
    const SharedEvent best = find(EventType::TeamEventBest, EventActionType::TeamEventBest);
    return best ? best : find(EventType::TeamEventTotal, EventActionType::TeamEventTotal);
}

void TeamEventView::Display() {
    TabContent::Display();
    Render();
    // The first display starts the timer, later ones don't add another. They tick once by hand, so
    // that the time left is right at once.
    if (!std::exchange(isTicking_, true)) return KeepFresh([this] { Tick(); }, 500ms);
    Tick();
    emit changed();
}

void TeamEventView::Render() {
    active_ = FindTeamEvent(TeamEventManager::TryGetActiveEvent);
    upcoming_ = FindTeamEvent(TeamEventManager::TryGetUpcomingEvent);
    phase_ = active_ ? "event" : upcoming_ ? "soon_event" : "no_event";
    // Without either event the former name and icon stay, and phase_ alone tells the layout that
    // there is nothing.
    if (const SharedEvent shown = active_ ? active_ : upcoming_) {
        name_ = QLoc::alize(schema::Events, shown->configuration.presentation.fullNameKey);
        icon_ = ToQt(shown->configuration.presentation.scoreIconPrefab);
    }
    if (!active_) return;

    const auto& team = active_->configuration.teamConfiguration;
    hasInterTeamTab_ = team && team->hasInterTeamLeaderboard;
    // The pages get their event before Init, because a leaderboard view that is displayed without
    // one loads nothing.
    for (const TabButton* tab : tabContainer_->TabButtons())
        if (auto* view = qobject_cast<EventLeaderboardView*>(tab->Contents)) view->SetEvent(active_);
    tabContainer_->Init();
}

void TeamEventView::Tick() {
    // Has to come before Render, which replaces active_ and with it the id to claim.
    if (active_ && active_->HasEnded())  // whoever watches learns at once what the team has won
        TaskExtensions::WrapErrors(
            TeamEventManager::ClaimTeamEvent(active_->uniqueId, BaseDialogParams::TopLayer));
    // With a running event its end counts, otherwise the start of the next one. Either makes
    // Render look both up again.
    if (active_ ? active_->HasEnded() : upcoming_ && upcoming_->HasStarted()) Render();
    if (!active_ && !upcoming_) return;
    timer_ = Format::TimeLeft((active_ ? active_->endsOn : upcoming_->startsOn) - GameTime::Now());
}

}

#include "moc_event_views.cpp"
