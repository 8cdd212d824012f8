/*
 * Keeps the player's own profile and a cache of other players' profiles, and hands out pictures
 * and the signed addresses they are stored under. Replies can overtake each other, so a request
 * notes its place with ReplyOrder::Ask before it is sent, and Add or UpdateMyProfile drops the
 * answer if a later question has been answered already. Cached profiles are shared objects, which
 * the team update changes in place. Pictures need Init first, since it supplies the image cache.
 */
#include "services/social/profiles/profile_manager.h"

#include <QString>

#include "common/texts/qt_text.h"
#include "runtime/clock/time_manager.h"
#include "runtime/device/player_preferences_manager.h"
#include "runtime/service_locator.h"
#include "services/social/profiles/profile_commands.h"
#include "services/social/profiles/profile_image_cache.h"
#include "services/social/transport/social_transport.h"
#include "services/storage/storage_manager.h"
#include "services/transport/record_reading.h"

namespace Zedoza::Services::Social {

using Game::ServiceLocator;

namespace {

const Logger log("Zedoza.Services.Social.ProfileManager");

// All kinds of English count as one, and so does a profile that names no language.
bool Speaks(const PlayerProfile& profile, const std::string& locale) {
    const QString language = ToQt(profile.language).toLower();
    // Locale "en-GB" accepts "en-US" and an empty language. Other locales need the whole text to
    // match, apart from case: "de" accepts "DE" but neither "de-AT" nor an empty language.
    if (locale.starts_with("en") && (language.isEmpty() || language.startsWith("en"))) return true;
    return language == ToQt(locale).toLower();
}

QCoro::Task<std::optional<Storage::StorageUrl>> GetPictureUrl(Storage::SignedUrlAction action,
                                                              std::int64_t playerId) {
    const auto result = co_await ServiceLocator::StorageManager->GetSignedUrl(
        {.action = action, .blobName = "ProfilePicture", .blobId = "profile_picture", .playerId = playerId});
    if (!result.successful) co_return std::nullopt;
    co_return result.storageUrl;
}

}

ProfileManager::ProfileManager(const SocialTransport& transport, std::shared_ptr<PlayerProfile> me)
    : transport_(transport), me_(std::move(me)) {}

void ProfileManager::Init(const Json& initReply, ProfileImageCache& images) {
    images_ = &images;
    for (const Json& name : ListAt(initReply, "AvatarOptions"))
        if (name.is_string() && name != "") availableProfileImages_.push_back(name);
}

void ProfileManager::UpdateMyProfile(std::shared_ptr<PlayerProfile> profile, ReplyOrder::Question asked) {
    if (!myOrder_.Admit(asked)) return;
    // The team client keeps these two, and the reply may be from before the player joined or left.
    profile->guildId = me_->guildId;
    if (!profile->teamState) profile->teamState = me_->teamState;
    me_ = profile;
    if (HasPlayerProfileCached(profile->playerId))
        Add(profile, asked);  // else rosters would keep the old name
    // Comes last, so that subscribers who call Me() or look in the cache already find the new
    // profile.
    OnMyProfileUpdated.Raise(profile);
}

std::shared_ptr<PlayerProfile> ProfileManager::GetCachedProfile(std::int64_t playerId) const {
    const auto found = cachedProfiles_.find(playerId);
    return found == cachedProfiles_.end() ? nullptr : found->second;
}

void ProfileManager::Add(const std::shared_ptr<PlayerProfile>& profile, ReplyOrder::Question asked) {
    // The order is kept per player: if A is asked before B and B's answer comes first, A's is
    // refused, but only for players whom B's answer contained.
    if (orders_[profile->playerId].Admit(asked)) cachedProfiles_[profile->playerId] = profile;
}

QCoro::Task<PlayerProfiles> ProfileManager::LoadPlayerProfiles(std::vector<std::int64_t> playerIds) {
    PlayerProfiles profiles;
    std::vector<std::int64_t> missing;
    std::set<std::int64_t> seen;
    for (const std::int64_t id : playerIds) {
        // For ids 7, 7, 9 with only 9 cached, 9 is answered from the cache and 7 is asked for
        // once.
        if (const auto cached = GetCachedProfile(id)) profiles[id] = cached;
        else if (seen.insert(id).second) missing.push_back(id);
    }
    profiles.merge(co_await ReloadPlayerProfiles(missing));
    co_return profiles;
}

QCoro::Task<PlayerProfiles> ProfileManager::ReloadPlayerProfiles(std::vector<std::int64_t> playerIds) {
    PlayerProfiles profiles;
    if (playerIds.empty()) co_return profiles;
    // Taken before the wait, not after it, or an old reply would pass for a newer one and replace
    // a profile that arrived meanwhile.
    const auto asked = ReplyOrder::Ask();
    ServiceReply reply = co_await transport_.PostCommand(ResolveProfilesCommand(playerIds));
    if (!reply.successful) co_return profiles;
    for (const auto& profile : ReadProfiles(reply, "Results")) {
        Add(profile, asked);
        // Add may have refused this profile, so the caller gets the one that the cache holds now.
        const auto newest = GetCachedProfile(profile->playerId);
        profiles[profile->playerId] = newest ? newest : profile;
    }
    co_return profiles;
}

QCoro::Task<std::vector<std::shared_ptr<PlayerProfile>>> ProfileManager::SearchForPlayers(
    std::string searchTerm) {
    const auto asked = ReplyOrder::Ask();
    ServiceReply reply = co_await transport_.PostCommand(FindPlayersCommand(searchTerm));
    std::vector<std::shared_ptr<PlayerProfile>> found;
    if (reply.successful) found = ReadProfiles(reply, "SearchResults");
    if (!reply.successful) log.Error("Search failed - ", reply.errorCode);

    const std::string locale = ServiceLocator::Preferences->Locale();
    // Filtering comes before Add, so the player's own, deleted and foreign-language profiles in
    // the results don't enter the cache from here.
    std::erase_if(found, [&](const auto& profile) {
        return profile->IsMe() || profile->isDeleted || !Speaks(*profile, locale);
    });
    for (const auto& profile : found) Add(profile, asked);
    co_return found;
}

void ProfileManager::UpdatePlayerProfilesFromTeam(std::int64_t teamId, const std::string& emblem,
                                                  const std::set<std::int64_t>& roster) {
    // For team 12 with players 1 and 2 on its roster, a cached player 1 gets team 12 and its
    // emblem, a cached player 3 who still names team 12 loses both, and a player of team 9 who
    // isn't on the roster stays as he is.
    for (const auto& [playerId, profile] : cachedProfiles_) {
        if (roster.contains(playerId)) {
            profile->guildId = teamId;
            profile->guildEmblem = emblem;
        } else if (profile->guildId == teamId) {
            profile->guildId = 0;
            profile->guildEmblem.clear();
        }
    }
}

QCoro::Task<QImage> ProfileManager::LoadProfileImage(std::string url) {
    if (!IsEnabled()) co_return QImage();
    co_return co_await images_->LoadProfileImage(url);
}

QCoro::Task<std::optional<std::string>> ProfileManager::GetCustomProfilePictureUrl(std::int64_t playerId) {
    if (!IsEnabled()) co_return std::nullopt;
    const auto known = pictureUrls_.find(playerId);
    // An address is reused until its expiry; at that very moment a new one is asked for and
    // replaces it.
    if (known != pictureUrls_.end() && known->second.expiresOn > ServiceLocator::Time->GetGameTime())
        co_return std::string(known->second.fullUrl);

    const auto url = co_await GetPictureUrl(Storage::SignedUrlAction::Get, playerId);
    if (!url) co_return std::nullopt;
    pictureUrls_[playerId] = *url;
    co_return url->fullUrl;
}

QCoro::Task<std::optional<Storage::StorageUrl>> ProfileManager::GetCustomProfilePicturePostUrl() {
    // Each call asks for a new address, as pictureUrls_ holds only those for reading.
    return GetPictureUrl(Storage::SignedUrlAction::Post, 0);
}

}
