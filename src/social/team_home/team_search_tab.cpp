/*
 * Finds teams for a player without one: recommendations at first, then whatever they search for.
 * Each question clears the list and takes a new number, by which ShowAnswer knows an answer that
 * comes too late. Single rows change through ShowOffer, which listens to
 * TeamDialog::OnOfferChanged, so an attempt to join shows in the list whether it was made here or
 * in the info dialog.
 */
#include "social/team_home/team_search_tab.h"

#include "presentation/qml/qml_type.h"
#include "runtime/logging/logger.h"
#include "runtime/service_locator.h"
#include "services/social/profiles/profile_manager.h"
#include "social/team_home/team_info_dialog.h"
#include "social/teams/game_team_manager.h"
#include "social/teams/team_texts.h"
#include "ui/screen_guards.h"

namespace Zedoza::Game {

using namespace Services::Social;

static const Logger log("Zedoza.Game.TeamDialog");

static const QmlType<TeamSearchTab> registered;

// Counted after trimming, so two letters between spaces are still too short.
constexpr int MinTermLength = 3;

static bool IsInATeam() { return SocialProfiles().Me()->guildId > 0; }

static bool NeedsApproval(const TeamSummary& team) {
    return team.joinPolicy == TeamJoinPolicy::TeamPolicyApproval;
}

static QString OfferOf(const TeamSummary& team) {
    // The first match wins. A request that waits is shown as such even if the team has filled up
    // since; 20 members of 20 read as full only without one. The text is empty where joining is
    // ruled out for some other reason.
    if (ServiceLocator::Teams->CanJoinTeam(team)) return NeedsApproval(team) ? "ask" : "join";
    if (IsInATeam()) return {};
    if (team.isAwaiting) return "waiting";
    return team.teamMemberCount >= team.teamMemberCapacity ? "full" : "";
}

static TeamCellData RowOf(const TeamSummary& team) {
    return {team, ToQt(team.TeamNameWithoutSuffix()), ToQt(team.teamEmblem),
            TeamTexts::Capacity("guild_capacity_label_with_members", team.teamMemberCount,
                                team.teamMemberCapacity),
            OfferOf(team)};
}

void TeamSearchTab::Init(TabButton& button) {
    TeamHomeTab::Init(button);
    Keep(TeamDialog::OnOfferChanged.Subscribe(std::bind_front(&TeamSearchTab::ShowOffer, this)));
}

void TeamSearchTab::Display() {
    TeamHomeTab::Display();
    // The flag is set as the recommendations are asked for, so later openings keep the list and
    // only check the teams that have yet to answer. ShowAnswer takes the flag back if the
    // recommendations fail.
    if (IsInATeam()) Clear();
    else if (!std::exchange(hasFetchedRecommendations_, true)) Recommend();
    else ReloadWaitingOffers();
}

void TeamSearchTab::Clear(const QString& errorText) {
    // Makes an answer that is still on its way outdated, so that it can't fill the list after
    // this.
    ++questions_;
    results_.Populate({});
    showsRecommendations_ = false;
    errorText_ = errorText;
    SetLoading(false);
}

void TeamSearchTab::Recommend() {
    Clear();
    // Set after Clear, which resets it.
    showsRecommendations_ = true;
    ShowAnswer(ServiceLocator::Teams->Recommend());
}

void TeamSearchTab::OnSearchClicked(const QString& text) {
    const QString term = text.trimmed();
    if (term.isEmpty()) Clear(QLoc::alize("guild_search_error_empty"));
    else if (term.size() < MinTermLength) Clear(QLoc::alize("guild_search_error_too_short"));
    else Search(term.toStdString());
}

void TeamSearchTab::Search(const std::string& term) {
    log.Info("Searching for ", term);
    Clear();
    ShowAnswer(ServiceLocator::Teams->Search(term));
}

// Unless the player has asked for something else since.
ScreenTask TeamSearchTab::ShowAnswer(QCoro::Task<TeamSummaries> answer) {
    const int question = questions_;
    SetLoading(true);
    const TeamSummaries teams = co_await answer;
    // If this question was number 4 and the player has searched again, the counter is at 5. The
    // list and the loading state then belong to the newer question, so neither is touched.
    if (question != questions_) co_return;

    if (teams) {
        std::vector<TeamCellData> rows;
        std::ranges::transform(*teams, std::back_inserter(rows), RowOf);
        results_.Populate(std::move(rows));
    }
    if (!teams) errorText_ = QLoc::alize("guild_search_failed");
    else if (teams->empty()) errorText_ = QLoc::alize("guild_search_no_teams_found");
    // Failed recommendations are asked for again when the tab next opens; a failed search leaves
    // the flag alone.
    if (!teams && std::exchange(showsRecommendations_, false)) hasFetchedRecommendations_ = false;
    SetLoading(false);
}

void TeamSearchTab::OnTeamClicked(int index) {
    TaskExtensions::WrapErrors(TeamInfoDialog::Display(results_[index].summary, Home()));
}

ScreenTask TeamSearchTab::BeginJoinTeam(int index) {
    // A copy, as ShowOffer may replace or remove the row while the join is under way.
    const TeamSummary team = results_[index].summary;
    std::optional<ShownLoadingScreen> loading;
    // A request for approval shows as waiting at once, without a loading screen; if it fails, the
    // offer that JoinTeam raises corrects the row. Other teams keep the screen up until the join
    // has ended.
    if (NeedsApproval(team)) {
        TeamSummary asked = team;
        asked.isAwaiting = true;
        ShowOffer(asked);
    } else {
        loading.emplace(
            Loc::alize("guild_join_loading_screen", {{"teamName", team.TeamNameWithoutSuffix()}}));
    }
    co_await TeamDialog::JoinTeam(team, "search");
}

// A team that has declined the player offers itself again, and one that is no more goes.
ScreenTask TeamSearchTab::ReloadWaitingOffers() {
    std::vector<std::int64_t> asked;
    for (const TeamCellData& row : results_.Rows())
        if (row.summary.isAwaiting) asked.push_back(row.summary.teamId);
    if (asked.empty()) co_return;
    const TeamSummaries teams = co_await ServiceLocator::Teams->GetTeamSummaries(asked);
    // Without an answer the rows go on waiting, rather than being taken for teams that are gone.
    if (!teams) co_return;
    for (const std::int64_t teamId : asked) {
        const auto team = std::ranges::find(*teams, teamId, &TeamSummary::teamId);
        // A team missing from the answer is passed on with its id alone, and having no name makes
        // ShowOffer remove it. Raising the event also reaches an info dialog that shows the team.
        TeamDialog::OnOfferChanged.Raise(team == teams->end() ? TeamSummary{.teamId = teamId} : *team);
    }
}

void TeamSearchTab::ShowOffer(const TeamSummary& team) {
    for (int index = 0; index < results_.Count(); ++index) {
        if (results_[index].summary.teamId != team.teamId) continue;
        if (team.teamName.empty()) results_.Remove(index);
        else results_.Set(index, RowOf(team));
        // Stops at the first match, as a removal shifts the rows after it. A team that isn't
        // listed changes nothing.
        return;
    }
}

}

#include "moc_team_search_tab.cpp"
