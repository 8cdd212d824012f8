/*
 * Fills one list from the player's own profile: those they follow, or those who follow them,
 * depending on the tab. Changing the tab or a follow ends in RefreshUI, which draws from cached
 * profiles, loads the listed ones and draws again. The player's own profile must be there before
 * the dialog is shown, since both lists are read from it.
 */
#include "devtools/services/debug_followers_dialog.h"

#include <algorithm>

#include "devtools/ask_for_number.h"
#include "presentation/qml/qml_type.h"
#include "services/social/profiles/profile_manager.h"
#include "ui/texts/format.h"

namespace Zedoza::Game {

static const QmlType<DebugFollowersDialog> registered;

static DebugFollowersListItem Describe(std::int64_t playerId, bool isFollowingTab) {
    const auto& me = *SocialProfiles().Me();
    const bool isFollowed = std::ranges::count(me.followingPlayerIds, playerId) > 0;
    const bool isFollower = std::ranges::count(me.followerPlayerIds, playerId) > 0;
    // Each tab tells the other direction, as its own is plain from being on the list.
    const char* const relation =
        isFollowingTab ? (isFollower ? "player does follow you back" : "player does not follow you back")
                       : (isFollowed ? "you follow this player" : "you do not follow this player");
    return {.playerId = QString::number(playerId),
            .profile = ShownProfile::Cached(playerId),
            .relation = relation,
            .isFollowed = isFollowed};
}

QCoro::Task<> DebugFollowersDialog::Display() {
    return ShowDialog<DebugFollowersDialog>(
        {.AssetName = "UI/Dialogs/Friends/DebugFollowersDialog", .IsSystemDialog = true});
}

// Returns a copy, so a follow changed during a load can't alter the ids being loaded.
std::vector<std::int64_t> DebugFollowersDialog::ListedIds() const {
    return isFollowingTabActive_ ? SocialProfiles().Me()->followingPlayerIds
                                 : SocialProfiles().Me()->followerPlayerIds;
}

void DebugFollowersDialog::SelectTab(bool isFollowingTab) {
    isFollowingTabActive_ = isFollowingTab;
    RefreshUI();
}

// The ids at once, their names when they have come.
ScreenTask DebugFollowersDialog::RefreshUI() {
    Render();
    co_await SocialProfiles().LoadPlayerProfiles(ListedIds());
    // Reads the ids afresh, so if the tab was changed during the load, the tab now active is
    // drawn.
    Render();
}

void DebugFollowersDialog::Render() {
    std::vector<DebugFollowersListItem> items;
    for (const std::int64_t playerId : ListedIds())
        items.push_back(Describe(playerId, isFollowingTabActive_));
    count_ = items.size();
    players_.Refresh(std::move(items));
    emit changed();
}

ScreenTask DebugFollowersDialog::AddFollowing() {
    // The optional is tested and not the number, so an entered 0 would still be sent.
    if (const auto playerId = co_await AskForNumber<std::int64_t>()) SetFollowing(true, *playerId);
}

ScreenTask DebugFollowersDialog::SetFollowing(bool isFollowing, std::int64_t playerId) {
    // Awaited before the refresh, which would otherwise draw the old list.
    co_await SocialProfiles().UpdateFollowingStatus(isFollowing, playerId, false);
    RefreshUI();
}

}

#include "moc_debug_followers_dialog.cpp"
