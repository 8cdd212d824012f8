/*
 * Shows a leaderboard dialog with a tab for friends and one for the top players of the world. Show
 * picks the first tab, and from then on a change of tab decides what is loaded. Friends are drawn
 * from what is already known and again after a reload, while the global board is fetched once and
 * asked for again only if that failed. Connecting to Facebook leads back to the friends tab, and
 * the button at the end opens the dialog on the progression board.
 */
#include "social/leaderboards/leaderboard_dialog.h"

#include "presentation/qml/qml_type.h"
#include "runtime/logging/logger.h"
#include "runtime/service_locator.h"
#include "runtime/texts/loc.h"
#include "services/social/leagues/leaderboard_manager.h"
#include "services/social/profiles/friend_manager.h"
#include "services/social/social_manager.h"
#include "services/social/social_network_manager.h"
#include "social/leaderboards/game_leaderboard_manager.h"
#include "social/profile/connect_facebook.h"
#include "social/team_home/player_details_dialog.h"
#include "ui/dialogs/alert_dialog.h"
#include "ui/screen_guards.h"

namespace Zedoza::Game {

using namespace Services::Social;
using TaskExtensions::WrapErrors;

namespace {

const Logger log("Zedoza.Game.LeaderboardDialog");

const QmlType<LeaderboardDialog> dialogRegistered;
const QmlType<LeaderboardHudButton> buttonRegistered;

constexpr std::int32_t TopPlayers = 100;

const PlayerProfiles& Friends() { return ServiceLocator::Social->Friends()->GetAllFriends(); }

FacebookBindings& Facebook() { return ServiceLocator::Social->SocialNetworks()->Facebook(); }

// The local player is ranked among the friends, so the list has that row even without friends.
std::vector<LeaderboardRow> RankFriends() {
    std::vector<LeaderboardRow> rows{{ShownProfile::Mine(), ShownProfile::MyScore()}};
    for (const auto& [playerId, profile] : Friends())
        rows.push_back({ShownProfile(profile), profile->Smarts()});
    // The highest score comes first, and of equal scores the higher player id, which keeps the
    // order stable. Scores of 50, 30 and 30 get the places 1, 2 and 3: a tie shares no place.
    std::ranges::sort(rows, std::greater(),
                      [](const LeaderboardRow& row) { return std::pair(row.score, row.profile.PlayerId()); });
    for (int place = 0; LeaderboardRow & row : rows) row.place = ++place;
    // Added after the numbering, so this empty last row gets no place.
    rows.emplace_back();
    return rows;
}

// Both texts come from one key: "fb_connect_success" reads "fb_connect_success_title" and
// "fb_connect_success_body".
QCoro::Task<bool> Alert(const std::string& key) {
    return AlertDialog::Display(Loc::alize(key + "_title"), Loc::alize(key + "_body"), {}, true);
}

}

QCoro::Task<> LeaderboardDialog::Display(std::string leaderboardName) {
    return ShowDialog<LeaderboardDialog>("UI/Dialogs/LeaderboardDialog", std::move(leaderboardName));
}

void LeaderboardDialog::Show(const std::string& leaderboardName) {
    leaderboardName_ = leaderboardName;
    // Connected before Init, so that a change of tab made by Init is already heard.
    connect(tabButtons_, &TabContainer::activeTabChanged, this, &LeaderboardDialog::OnActiveTabChanged);
    tabButtons_->Init(Friends().empty() ? "Global" : "Friends");
}

void LeaderboardDialog::OnActiveTabChanged() {
    if (tabButtons_->ActiveTabName() == "Friends") RenderFriendsTab();
    else if (!std::exchange(hasFetchedGlobal_, true)) BeginRenderGlobalLeaderboard();
}

ScreenTask LeaderboardDialog::BeginRenderGlobalLeaderboard() {
    // Lives until the coroutine ends, and so covers the whole wait for the board.
    const ShownLoadingScreen loading(*this, Loc::alize("leaderboard_loading_title"),
                                     Loc::alize("leaderboard_loading_body"));
    const LeaderboardResults results = co_await ServiceLocator::Social->Leaderboards()->QueryTop(
        {.leaderboardName = leaderboardName_, .querySize = TopPlayers});
    std::vector<LeaderboardRow> rows;
    for (const LeaderboardRecord& record : results.value_or(std::vector<LeaderboardRecord>())) {
        // A record without a profile is skipped, but the others keep their places: if position 1
        // is missing, the list reads 1, 3.
        if (record.loadedProfile)
            rows.push_back({ShownProfile(record.loadedProfile), record.score, record.position + 1});
        else log.Error("Loaded profile was null");
    }
    globalRows_.Populate(std::move(rows));
    // Set after a failed query too, with an empty list.
    isGlobalLoaded_ = true;
    hasFetchedGlobal_ = results.has_value();  // else the tab asks again
    emit changed();
}

ScreenTask LeaderboardDialog::RenderFriendsTab() {
    // Offline the tab is left as it was.
    if (ServiceLocator::Social->IsOffline()) co_return;
    // Shows the friends known so far at once, so the player needn't wait for the reload.
    ShowFriends();
    if (Friends().empty()) co_return;
    co_await ServiceLocator::Social->Friends()->Reload();
    ShowFriends();
}

void LeaderboardDialog::ShowFriends() {
    // Having friends comes first: whoever has some sees them, connected to Facebook or not.
    friendsState_ = !Friends().empty()         ? "friends"
                    : Facebook().IsConnected() ? "no_friends"
                                               : "not_connected";
    friendRows_.Refresh(RankFriends());
    emit changed();
}

ScreenTask LeaderboardDialog::BeginFacebookConnect() {
    const Action action = BeginAction();
    if (!action) co_return;
    // The dialog may be gone when this is called, so the callback holds a guarded pointer, which
    // is then null.
    const FacebookConnectResult result = co_await ConnectFacebook([self = QPointer(this)] {
        if (self) self->RenderFriendsTab();
    });
    if (!result.playerApproved) co_return log.Info("Player refused facebook connect");
    if (!result.successful) co_return;
    // The tab is drawn again after the wait for the alert. A refusal or a failure has returned
    // before and shows no alert here.
    co_await Alert(result.requiresConfirm ? "fb_connect_confirm" : "fb_connect_success");
    RenderFriendsTab();
}

void LeaderboardDialog::OnInviteClicked() const {
    WrapErrors(Facebook().PromptInvite(Loc::alize("fb_invite_copy")));
}

void LeaderboardDialog::OnProfileClicked(const ShownProfile& profile) const {
    if (profile.IsKnown()) WrapErrors(PlayerDetailsDialog::Display(profile.Source()));
}

void LeaderboardHudButton::OnClicked() const {
    WrapErrors(LeaderboardDialog::Display(GameLeaderboardManager::ProgressionScoreBoard));
}

}

#include "moc_leaderboard_dialog.cpp"
