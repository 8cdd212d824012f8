/*
 * Turns a player's profile into the texts, numbers and picture that layouts show, with a fallback
 * for a profile that is null. ShownProfile keeps a shared pointer and reads through it at each
 * call, so it shows what the profile object holds by then. The player's own score is taken from
 * the game state instead. Portrait::Of decides which picture may stand for someone. Most of this
 * goes through ServiceLocator::Social, which has to be set first.
 */
#include "social/profile/shown_profile.h"

#include <QUrl>

#include "content/templates/known_ets.h"
#include "player/player.h"
#include "runtime/clock/game_time.h"
#include "runtime/configuration/dictionary_extensions.h"
#include "runtime/configuration/settings.h"
#include "runtime/game_state.h"
#include "runtime/service_locator.h"
#include "services/social/chat/chat_manager.h"
#include "services/social/profiles/profile_manager.h"
#include "services/social/social_manager.h"
#include "ui/texts/format.h"

namespace Zedoza::Game {

Services::Social::ProfileManager& SocialProfiles() { return *ServiceLocator::Social->Profiles(); }

// Whoever keeps a picture learns who looks at it, so other players don't get to choose the host.
static bool IsOnAvatarHost(const std::string& url) {
    // Hosts are compared whole and without regard to case, so a subdomain needs its own entry.
    // Entries aren't trimmed: the setting is a comma-separated list without spaces. An address
    // without a host yields an empty one, which SkipEmptyParts keeps from ever matching.
    const QStringList hosts = ToQt(Settings::Current().avatarHosts).split(',', Qt::SkipEmptyParts);
    return hosts.contains(QUrl(ToQt(url)).host(), Qt::CaseInsensitive);
}

// The order decides: an upload comes before a built-in picture, and that before an address. An
// upload that may not be used is replaced by the first available built-in one. An address from
// another player's profile must pass the host check, while the player's own is taken as it is.
Portrait Portrait::Of(const PlayerProfile& profile) {
    if (profile.IsUsingUploadedProfilePicture()) {
        if (profile.CanUseUploadedProfilePicture()) return UploadedBy(profile);
        const auto& names = SocialProfiles().AvailableProfileImages();
        return Canned(names.empty() ? "" : names.front());
    }
    if (profile.IsUsingCannedAvatar()) return Canned(profile.CannedAvatarIcon());
    return profile.IsMe() || IsOnAvatarHost(profile.avatarUrl) ? AtAddress(profile.avatarUrl) : Canned("");
}

Portrait Portrait::UploadedBy(const PlayerProfile& profile) {
    // The upload's id goes in as the version. Portraits are compared by all their fields, so a new
    // id makes a different portrait even under the same key.
    return {Kind::Custom, profile.UploadedPictureKey(), profile.UploadedPictureId(), profile.playerId};
}

ShownProfile ShownProfile::Mine() { return ShownProfile(SocialProfiles().Me()); }

ShownProfile ShownProfile::Cached(std::int64_t playerId) {
    const ShownProfile mine = Mine();
    // The player's own id gets the very object that Mine() holds, not a cached one. IsMe() relies
    // on that where it compares with Mine(), as equality here is that of the pointers.
    return playerId == mine.PlayerId() ? mine : ShownProfile(SocialProfiles().GetCachedProfile(playerId));
}

std::int32_t ShownProfile::MyScore() {
    return GameState::Player->GetResourceValue(KnownETs::ScoreCurrency, GameTime::Now(), true);
}

// Offline the player's profile has no id.
bool ShownProfile::IsMe() const { return profile_ && (profile_->IsMe() || *this == Mine()); }

qint64 ShownProfile::PlayerId() const { return profile_ ? profile_->playerId : 0; }

QString ShownProfile::Name() const {
    return profile_ ? ToQt(profile_->ScreenNameWithoutSuffix()) : FullName();
}

QString ShownProfile::FullName() const {
    return profile_ ? ToQt(profile_->screenName) : QLoc::alize("player_unknown");
}

// A level or a count that nothing has raised says nothing about its player, and is left out.
QString ShownProfile::Level() const {
    return profile_ && profile_->level > 0 ? ToQt(profile_->LevelLocalized()) : "";
}

QString ShownProfile::WordsPlayed() const {
    if (!profile_) return {};
    const Json meta = TryParseJson(profile_->clientTrustedRawMeta);
    // The raw data only decides whether there is anything to show; the text itself comes from the
    // profile. A count of 0 gives an empty text, 1 is the first that shows.
    if (DictionaryExtensions::SafeGetInt(meta, "WordsSubmitted") < 1) return {};
    return ToQt(profile_->WordsPlayedLocalized());
}

QString ShownProfile::LastSeen() const {
    return profile_ && !IsHere() ? ToQt(profile_->LastSeenLocalized()) : "";
}

bool ShownProfile::IsHere() const {
    const auto* chat = ServiceLocator::Social->Chat();
    const auto room = chat ? chat->GetFirstRoomByType(Services::Social::ChatRoomType::Team) : nullptr;
    // The player always counts as here, so LastSeen() is empty for them. Anyone else needs a team
    // room that has them online; without a chat or a room they count as away.
    return IsMe() || (room && room->IsPlayerOnline(PlayerId()));
}

int ShownProfile::Score() const {
    if (!profile_) return 0;
    return IsMe() ? MyScore() : profile_->Smarts();
}

}

#include "moc_shown_profile.cpp"
