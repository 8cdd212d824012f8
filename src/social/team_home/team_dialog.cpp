/*
 * Runs the team's home: fills in what it shows of the player's team, carries out requests to join,
 * and counts coins up as they fly in. Show notes the id of the team at hand and subscribes to the
 * team manager. News with the same id refreshes the open tab in place, while another id, or none,
 * closes this home and opens a new one. JoinTeam needs no home, and tells other views how a team
 * now offers itself through OnOfferChanged.
 */
#include "social/team_home/team_dialog.h"

#include "commands/rules/feature.h"
#include "content/templates/known_ets.h"
#include "player/player.h"
#include "presentation/qml/qml_type.h"
#include "presentation/sound_manager.h"
#include "runtime/game_state.h"
#include "runtime/service_locator.h"
#include "runtime/tasks/patience.h"
#include "services/social/profiles/profile_manager.h"
#include "shop/dialog/shop_dialog.h"
#include "social/team_home/create_edit_team_dialog.h"
#include "social/team_home/team_info_dialog.h"
#include "social/teams/game_chat_manager.h"
#include "social/teams/game_team_manager.h"
#include "social/teams/team_texts.h"
#include "ui/rewards/fly_outs.h"
#include "ui/rewards/fly_up_text.h"

namespace Zedoza::Game {

using namespace Services::Social;
using namespace std::chrono_literals;
using TaskExtensions::WrapErrors;

static const QmlType<TeamDialog> registered;

constexpr char TabNameSearch[] = "Search";
constexpr char TabNameChat[] = "ChatTab";

// With 0 for no team, news of no team matches a home that had none, and nothing is reopened.
static std::int64_t IdOf(const std::shared_ptr<Team>& team) { return team ? team->teamId : 0; }

static void Welcome(std::string_view key, const std::string& teamName) {
    ServiceLocator::Sound->PlayClip("LevelComplete");
    WrapErrors(FlyUpText::PlayGeneric(Loc::alize(key, {{"guildName", teamName}}), {}, true));
}

// Answers the team as it is by now.
static QCoro::Task<TeamSummary> TellOfFailedJoin(TeamSummary team) {
    // No answer and an empty one differ: without an answer in five seconds the message stays
    // generic and the team goes back as it came, while an empty list means that the team is gone.
    const TeamSummaries now =
        co_await AnswerWithin(5s, ServiceLocator::Teams->GetTeamSummaries({team.teamId}), std::nullopt);
    // Taken before the team is replaced below by one that has only an id, so that the message can
    // still name it.
    const Substitutions name{{"teamName", team.TeamNameWithoutSuffix()}};
    std::string_view key = "guild_join_error_generic";
    if (now && now->empty()) {
        key = "guild_join_error_gone";
        team = {.teamId = team.teamId};
    } else if (now) {
        team = now->front();
        if (team.teamMemberCount >= team.teamMemberCapacity) key = "guild_join_error_full";
    }
    TeamTexts::TellOfFailure(key, name, [] { return !ServiceLocator::Teams->MyTeam(); });
    co_return team;
}

QCoro::Task<bool> TeamDialog::Display() { return ShowDialog<TeamDialog>("UI/Dialogs/TeamsDialog"); }

void TeamDialog::Show() {
    SetAnswer(true);
    const auto team = ServiceLocator::Teams->MyTeam();
    teamId_ = IdOf(team);
    hasTeam_ = teamId_ != 0;
    if (team) WrapErrors(SocialProfiles().ReloadPlayerProfiles(team->MemberIds()));
    hasEvents_ = hasTeam_ && Feature::IsUnlocked(KnownETs::FeatureEvents);
    hasChat_ = hasTeam_ && ServiceLocator::Chat->Enabled();
    if (hasChat_) teamChat_->Begin();
    Keep(ServiceLocator::Teams->OnCurrentTeamUpdated.Subscribe(
        std::bind_front(&TeamDialog::OnCurrentTeamUpdated, this)));
    SyncCoinsNow();
    Keep(ShopDialog::OnShopClosed.Subscribe(std::bind_front(&TeamDialog::SyncCoinsNow, this)));
    // Connected before Init, so that a tab change which Init makes already reaches RenderTeam.
    connect(tabButtons_, &TabContainer::activeTabChanged, this, &TeamDialog::RenderTeam);
    tabButtons_->Init(hasChat_ ? TabNameChat : TabNameSearch);
}

void TeamDialog::RenderTeam() {
    isOfficer_ = ServiceLocator::Teams->CurrentPlayerIsAtLeastOfficer();
    isLeader_ = ServiceLocator::Teams->CurrentPlayerIsLeader();
    // Without a team the last values stay. OnCurrentTeamUpdated still needs the old name to say
    // which team the player is out of.
    if (const auto team = ServiceLocator::Teams->MyTeam()) {
        teamName_ = ToQt(team->TeamNameWithoutSuffix());
        emblem_ = ToQt(team->emblem);
        memberCount_ =
            TeamTexts::Capacity("guild_capacity_label_with_members", team->roster.size(), team->maxCapacity);
        pendingRequests_ = team->pendingRequests.size();
    }
    emit changed();
}

void TeamDialog::OnCurrentTeamUpdated(const std::shared_ptr<Team>& team) {
    if (IdOf(team) == teamId_) return ReloadTeam();
    // Worked out before Reopen, which closes this dialog and would make the last test fail. A
    // player who is leaving by their own choice gets no alert.
    const bool wasPutOut = hasTeam_ && !team && !ServiceLocator::Teams->IsLeaving() && !IsClosed();
    Reopen();
    if (wasPutOut)
        WrapErrors(AlertDialog::Display(
            Loc::alize("guild_home_header"),
            Loc::alize("guild_left_body", {{"teamName", teamName_.toStdString()}}), {}, true));
}

void TeamDialog::ReloadTeam() {
    // The cast gives null for a tab of another type, which is passed over; the home's own fields
    // are rendered either way.
    if (auto* tab = qobject_cast<TeamHomeTab*>(tabButtons_->ActiveTab()->Contents)) tab->OnTeamChanged();
    RenderTeam();
}

// In the same place: what lies above this one that isn't the team's stays there.
void TeamDialog::Reopen() {
    // Both the manager's news and OnTeamUpdated lead here. A home that is closed already opens no
    // second one.
    if (IsClosed()) return;
    // Emitted before closing, so that the info dialogs opened from this home close with it.
    emit replaced();
    Close();
    WrapErrors(ShowDialog<TeamDialog>(
        {.AssetName = BaseParameters.AssetName, .DialogLayer = BaseParameters.DialogLayer}));
}

void TeamDialog::OnInfoClicked() {
    if (const auto team = ServiceLocator::Teams->MyTeam()) WrapErrors(TeamInfoDialog::Display(team, this));
}

void TeamDialog::CreateTeamClicked() { WrapErrors(CreateEditTeamDialog::Display(this, nullptr)); }

void TeamDialog::OnNewTeamCreated(const std::string& teamName) { Welcome("guild_create_splash", teamName); }

// False: the player has only asked to join.
static bool WelcomeIfIn(const TeamSummary& team) {
    if (SocialProfiles().Me()->guildId <= 0) return false;
    Welcome("guild_join_splash", team.TeamNameWithoutSuffix());
    return true;
}

QCoro::Task<bool> TeamDialog::JoinTeam(TeamSummary team, std::string source) {
    // Handles a yes that comes after the patience has run out, when the wait below has already
    // ended with false. The team is captured by copy, as this coroutine may be over by then.
    const auto onLate = [team](bool isAccepted) {
        if (isAccepted) WelcomeIfIn(team);
    };
    const bool isAccepted =
        co_await AnswerWithin(ServicePatience, ServiceLocator::Teams->JoinTeam(team, source), false, onLate);
    if (isAccepted && WelcomeIfIn(team)) co_return true;
    // A yes without membership means that the team has still to approve, so the offer shows as
    // waiting. After a refusal the team is as the service describes it now, which corrects rows
    // that showed it otherwise.
    if (isAccepted) team.isAwaiting = true;
    else team = co_await TellOfFailedJoin(team);
    OnOfferChanged.Raise(team);
    co_return false;
}

QString TeamDialog::CoinCount() const { return Format::Amount(KnownETs::Coins, coinSyncAmount_); }

void TeamDialog::SyncCoinsNow() {
    // Brings the counter back to the wallet, whatever the flying coins have added to it.
    coinSyncAmount_ = GameState::Player->GetBigResourceValue(KnownETs::Coins);
    emit changed();
}

ScreenTask TeamDialog::SpawnCoinDoober(QPointer<QQuickItem> origin, int index) {
    // Spreads the coins out: index 0 starts at once, index 3 after 300 ms. The item may be gone
    // after the wait, hence the second test; the coin is counted even then.
    if (origin) co_await Delay(index * 100ms);
    if (origin) co_await Doober::Spawn(*origin, *coinDooberTarget_);
    coinSyncAmount_ += 1;
    emit changed();
    emit coinReceived();
}

void TeamDialog::OnCoinsClick() { WrapErrors(ShopDialog::Display(ShoppingContext::PremiumCurrency)); }

void TeamHomeTab::SetLoading(bool isLoading) {
    isLoading_ = isLoading;
    emit changed();
}

}

#include "moc_team_dialog.cpp"
