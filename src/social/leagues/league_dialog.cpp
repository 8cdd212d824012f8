/*
 * Shows the standings of the running season and the button that leads to them. Render runs again
 * and again while the dialog is open: it sets the header texts and starts BeginLoad when the
 * seasons have changed or a new board follows an outage. BeginLoad refreshes the board if needed,
 * hands over to the rewards dialog if a season has ended meanwhile, and otherwise fills rows_ by
 * way of LoadLeagueStandings. What it leaves in seasons_, isCutOff_ and boardLoadedOn_ decides
 * whether a later Render loads again. The button puts the tutorial and an unclaimed reward before
 * the dialog.
 */
#include "social/leagues/league_dialog.h"

#include <cmath>

#include "commands/rules/feature.h"
#include "content/templates/known_ets.h"
#include "presentation/qml/qml_type.h"
#include "runtime/logging/logger.h"
#include "runtime/logging/stats.h"
#include "runtime/service_locator.h"
#include "services/social/profiles/profile_manager.h"
#include "social/leagues/game_league_manager.h"
#include "social/leagues/league_booster_dialog.h"
#include "social/leagues/league_info_dialogs.h"
#include "social/leagues/league_season_dialogs.h"
#include "ui/texts/format.h"

namespace Zedoza::Game {

using namespace Services::Social;
using namespace std::chrono_literals;
using TaskExtensions::WrapErrors;

static const Logger log("Zedoza.Game.LeagueDialog");

constexpr int RowsAboveMine = 3;

static const QmlType<LeagueDialog> dialogRegistered;
static const QmlType<LeagueHudButton> buttonRegistered;

// With 10 players, 3 promoted and 4 staying, the lines go in before the rows at 7 and 3. The lower
// one is inserted first, as the upper one would shift its index. If nobody stands below the safe
// ranks, there is no demotion line.
static void AddLines(std::vector<StandingRow>& rows, const LeagueTier& tier) {
    const std::int64_t players = std::ssize(rows), promoted = tier.promotionCount;
    const std::int64_t safe = promoted + tier.stayCount;
    if (safe >= 0 && safe < players) rows.insert(rows.begin() + safe, {.kind = "demotion"});
    // A group no larger than the number who stay gets no promotion line: 4 players with a
    // stayCount of 4 have none.
    if (promoted > 0 && promoted <= players && players > tier.stayCount)
        rows.insert(rows.begin() + promoted, {.kind = "promotion"});
}

// The board is taken by value, so the rows come from one state of it even if the service replaces
// its own while profiles load.
QCoro::Task<std::vector<StandingRow>> LoadLeagueStandings(BaseDialog* waiting, EventLeaderboard board,
                                                          const LeagueTier* tier) {
    const std::vector<std::int64_t> ids = board.MemberIds();
    std::optional<ShownLoadingScreen> loading;
    const auto isKnown = [](std::int64_t id) { return SocialProfiles().HasPlayerProfileCached(id); };
    // With all profiles cached, the loading screen would only flash up, so it is left out.
    if (waiting && !std::ranges::all_of(ids, isKnown)) loading.emplace(*waiting);
    co_await SocialProfiles().LoadPlayerProfiles(ids);

    std::vector<StandingRow> rows;
    for (const EventLeaderboardMember& member : board.members) {
        rows.push_back(StandingRow::OfPlayer(member));
        if (tier) rows.back().AddPrize(tier->rewardStructure, "UI/Leagues/Icons/", true);
    }
    if (tier) AddLines(rows, *tier);
    co_return rows;
}

QString LeagueName(const std::string& tierId) { return QLoc::alize("LeagueName_" + tierId); }

static QString RemainingTimeText() {
    const TimeSpan left = ServiceLocator::Leagues->TimeTillNextLeague();
    return left > 0s ? Format::Clock(left) : QLoc::alize("league_soon");
}

// Without a board this is the default, which is also what boardLoadedOn_ starts with.
static DateTime BoardLoadedOn() {
    const auto& board = ServiceLocator::Leagues->Service().LeagueLeaderboard;
    return board ? board->loadedOn : DateTime();
}

// One known name besides the player's own is enough. Without other players it is false too, and
// BeginLoad then goes on watching for a newer board.
static bool HasOthersNames(const std::vector<StandingRow>& rows) {
    return std::ranges::any_of(rows, [](const auto& row) { return !row.isMine && row.profile.IsKnown(); });
}

// --- The dialog

QCoro::Task<> LeagueDialog::Display(std::string source) {
    return ShowDialog<LeagueDialog>("UI/Leagues/LeagueDialog", std::move(source));
}

void LeagueDialog::Show(const std::string& source) {
    Stats::Count(StatsAction::leagues_view_main_dialog, StatsProp::source, source);
    // Set before the first Render, as ShowSeasonsEnd compares rewards with it.
    openedIn_ = Seasons::Now().players;
    KeepFresh([this] { Render(); }, 500ms);
}

LeagueDialog::Seasons LeagueDialog::Seasons::Now() {
    const LeagueManager& leagues = ServiceLocator::Leagues->Service();
    return {leagues.CurrentSeason(), leagues.PlayerSeason()};
}

void LeagueDialog::Render() {
    GameLeagueManager& leagues = *ServiceLocator::Leagues;
    // Without this the manager stops reloading the board after two seconds.
    leagues.NoteBoardInSight();
    const bool hasNews = isCutOff_ && BoardLoadedOn() != boardLoadedOn_;
    // A season that ends under another page waits, or that page would be left over.
    const Seasons seasons = Seasons::Now();
    // The exchange stores the new seasons at once, so the next Render doesn't start the same load
    // again. The old value tells BeginLoad whether it is the same season again. Under another page
    // nothing is exchanged, so the change is still found later.
    if ((seasons_ != seasons || hasNews) && !IsCovered(*this))
        BeginLoad(std::exchange(seasons_, seasons) == seasons);
    const LeagueTier* tier = leagues.CurrentTier();
    tierId_ = tier ? ToQt(tier->id) : QString();
    tierName_ = tier ? LeagueName(tier->id) : QString();
    hasBooster_ = Feature::IsUnlocked(KnownETs::FeatureLeaguesBooster);
    remainingTime_ = RemainingTimeText();
    const TimeSpan left = leagues.TimeTillNextLeague();
    if (left > 0s) remainingTime_ = QLoc::alize("event_ends_in", {{"time", remainingTime_.toStdString()}});
    const double daysLeft = ToSeconds(left) / ToSeconds(24h);
    // Counts the days of a week that have passed: 6.5 days left give 0, and 2.25 give 4. The clamp
    // holds the index at 0 with more than a week left and at 6 after the end.
    dayIndex_ = static_cast<int>(std::clamp(std::floor(static_cast<float>(7 - daysLeft)), 0.f, 6.f));
}

ScreenTask LeagueDialog::BeginLoad(bool isAgain) {
    GameLeagueManager& leagues = *ServiceLocator::Leagues;
    // A reference to the service's own member, so after the refresh below it shows the new board.
    const auto& board = leagues.Service().LeagueLeaderboard;
    std::optional<ShownLoadingScreen> loading;
    bool isOfLastSeason = seasons_.players < seasons_.current;
    // Cleared before anything is awaited, or a Render in the meantime would take the same news for
    // a reason to load again.
    isCutOff_ = false;
    bool isCutOff = false;
    if (!board || board->WantsReload() || isOfLastSeason) {
        loading.emplace(*this);
        isCutOff = !co_await leagues.RefreshLeaderboard();
        if (!isCutOff) isOfLastSeason = false;
        // Read again because the refresh may have moved the player into the new season; otherwise
        // the next Render would see a difference and load once more.
        seasons_ = Seasons::Now();
    }
    if (ShowSeasonsEnd()) co_return;
    if (isOfLastSeason) {
        rows_.Populate({});  // until the manager's next refresh leads the player into the new one
    } else if (board) {
        if (!leagues.CurrentTier()) log.Error("Failed to find current tier");
        const bool isBeingRead = isAgain && rows_.Count() > 0;  // and may have been scrolled
        // While the rows are being read, no loading screen covers them, and below they are
        // refreshed in place without a jump to the player's row.
        std::vector<StandingRow> rows =
            co_await LoadLeagueStandings(isBeingRead ? nullptr : this, *board, leagues.CurrentTier());
        // Even after a successful refresh, missing names count as an outage, so the next board
        // leads to another load.
        isCutOff |= !HasOthersNames(rows);
        // Taken before the rows are moved away, and after the lines went in, so it is an index
        // into the list as shown.
        const auto mine = std::ranges::find(rows, true, &StandingRow::isMine) - rows.begin();
        if (isBeingRead) {
            rows_.Refresh(std::move(rows));
        } else {
            rows_.Populate(std::move(rows));
            // The player's row at index 10 puts 7 on top, with three rows above their own; near
            // the top, the list starts at 0.
            rows_.SnapToCell(std::max<int>(0, mine - RowsAboveMine));
        }
    }
    isLoaded_ = true;
    isCutOff_ = isCutOff;
    // From here on only a board with another loading time is news.
    boardLoadedOn_ = BoardLoadedOn();
    emit changed();
}

// Whoever watches a season end learns at once how it ended for them. That leads on to the new one.
bool LeagueDialog::ShowSeasonsEnd() {
    const auto reward = ServiceLocator::Leagues->GetFirstUnclaimedReward();
    // If the dialog was opened in season 5, an unclaimed reward of season 4 doesn't interrupt it,
    // but one of season 5 does. The dialog may also have been closed while the board was loading.
    if (!reward || reward->season < openedIn_ || IsClosed()) return false;
    WrapErrors(LeagueRewardsDialog::Display(*reward));
    Close();
    return true;
}

void LeagueDialog::OnDivisionsInfoClicked() const { WrapErrors(LeagueDivisionsDialog::Display()); }

void LeagueDialog::OnPointsInfoClicked() const { WrapErrors(LeagueActionsDialog::Display()); }

void LeagueDialog::OnLeaguesTutorialClicked() const { WrapErrors(LeagueTutorialDialog::Display()); }

void LeagueDialog::OnBoosterClicked() const { WrapErrors(LeagueBoosterDialog::Display()); }

// --- The button

bool LeagueHudButton::CanShow() const { return ServiceLocator::Leagues->IsTakingPart(); }

void LeagueHudButton::Render() {
    GameLeagueManager& leagues = *ServiceLocator::Leagues;
    leagues.NoteBoardInSight();
    position_ = leagues.Position() < 1 ? QString() : Format::Number(leagues.Position());
    remainingTime_ = RemainingTimeText();
    // Calls for attention until the tutorial has been shown, and again whenever a reward waits.
    isCalling_ = !LeagueTutorialDialog::WasShown() || leagues.GetFirstUnclaimedReward();
    BaseHUDButton::Render();
}

ScreenTask LeagueHudButton::BeginRenderLeagues() {
    const Action action = BeginAction();
    if (!action) co_return;
    // Kept from before the tutorial, as showing it may change the answer, and the source below
    // depends on it.
    const bool isFirstTime = !LeagueTutorialDialog::WasShown();
    if (isFirstTime) co_await LeagueTutorialDialog::Display();

    // Asked only after the tutorial. A waiting reward is shown instead of the league dialog.
    if (const auto reward = ServiceLocator::Leagues->GetFirstUnclaimedReward())
        co_await LeagueRewardsDialog::Display(*reward);
    else co_await LeagueDialog::Display(isFirstTime ? "tutorial" : "lobby_pill");
}

}

#include "moc_league_dialog.cpp"
