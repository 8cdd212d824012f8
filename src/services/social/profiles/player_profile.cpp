/*
 * Turns the service's JSON records into profiles and derives from them the texts and answers that
 * screens need. Parse reads member by member with a fallback for what is missing, so an incomplete
 * record still gives an object, and IsValid tells afterwards whether it can be used. The client
 * meta stays raw text until Smarts or WordsPlayedLocalized needs it; ParseIfNecessary then parses
 * it and keeps the result in the object. IsMe and CanUseUploadedProfilePicture also depend on the
 * player in GameState.
 */
#include "services/social/profiles/player_profile.h"

#include <algorithm>
#include <set>

#include "common/texts/number_text.h"
#include "common/texts/string_utils.h"
#include "player/player.h"
#include "runtime/clock/game_time.h"
#include "runtime/device/device_clock.h"
#include "runtime/game_state.h"
#include "runtime/texts/loc.h"
#include "schema/content/localization.pb.h"
#include "schema/player/player.pb.h"
#include "services/transport/record_reading.h"

namespace Zedoza::Services::Social {

using namespace DictionaryExtensions;
using Game::GameState;
using Game::Loc;

static const Logger log("Zedoza.Services.Social.PlayerProfile");

constexpr std::int32_t UnknownMetaValue = 10;  // shown for a player whose game has told nothing yet

// All three texts are required. The platform is checked first, so a record that lacks several is
// refused for that one.
std::optional<PushNotificationToken> PushNotificationToken::Parse(const Json& record) {
    PushNotificationToken read{.idfa = SafeGetString(record, "IDFA"),
                               .token = SafeGetString(record, "Token"),
                               .platform = SafeGetString(record, "Platform")};
    if (read.platform.empty()) return Refuse(log, "Token was missing platform");
    if (read.idfa.empty()) return Refuse(log, "Token was missing device ID");
    if (read.token.empty()) return Refuse(log, "Token was missing token literal");
    return read;
}

FacebookUser FacebookUser::Parse(const Json& user) {
    return {.facebookId = SafeGetLong(user, "FacebookId"),
            .firstName = SafeGetString(user, "FirstName"),
            .lastName = SafeGetString(user, "LastName"),
            .email = SafeGetString(user, "Email"),
            .birthday = SafeGetString(user, "Birthday"),
            .tokenForBusiness = SafeGetString(user, "TokenForBusiness"),
            .profilePicUrl = SafeGetString(user, "ProfilePicUrl")};
}

SocialNetworkSettings SocialNetworkSettings::Parse(const Json& settings) {
    const Json* user = SafeGetDict(settings, "FacebookSettings");
    // Without an account facebook holds no value, which differs from an account whose members are
    // all empty.
    if (!user) return {};
    return {FacebookUser::Parse(*user)};
}

// Keeps the first of equal ids and the order they came in: 5, 3, 5 gives 5, 3.
static std::vector<std::int64_t> ReadDistinctIds(const Json& record, std::string_view key) {
    std::vector<std::int64_t> ids;
    std::set<std::int64_t> seen;
    for (const std::int64_t id : SafeGetPidList(record, key))
        if (seen.insert(id).second) ids.push_back(id);
    return ids;
}

std::shared_ptr<PlayerProfile> PlayerProfile::Parse(const Json& record) {
    if (!record.is_object()) return nullptr;
    PlayerProfile read;
    // A missing id becomes -1 and fails IsValid, which accepts 0 and up.
    read.playerId = SafeGetLong(record, "PlayerId", -1);
    read.appId = SafeGetLong(record, "AppId", -1);
    read.screenName = SafeGetString(record, "ScreenName");
    read.privateName = SafeGetString(record, "PrivateName");
    read.hasCustomScreenName = SafeGetBool(record, "HasCustomScreenName");
    read.isDeleted = SafeGetBool(record, "IsDeleted");
    // Has to come after both names are read, since it replaces whatever the record sent for them.
    if (read.isDeleted) read.screenName = read.privateName = Loc::alize(schema::System, "deleted_user");

    read.avatarUrl = SafeGetString(record, "AvatarUrl");
    read.customAvatarUrl = SafeGetString(record, "CustomAvatarUrl");
    read.profilePictureTimestamp = SafeGetLong(record, "ProfilePictureTimestamp");
    read.profilePictureReports = SafeGetInt(record, "ProfilePictureReports");

    read.level = SafeGetInt(record, "Level", -1);
    read.progressionScore = SafeGetInt(record, "ProgressionScore");
    read.clientTrustedRawMeta = SafeGetString(record, "ClientTrustedMeta");
    read.secureRawMeta = SafeGetString(record, "SecureMeta");
    read.friendCode = SafeGetString(record, "FriendCode");
    read.relevancy = SafeGetFloat(record, "Relevancy");

    read.country = SafeGetString(record, "Country");
    // The country alone makes a profile a bot's; BotManager's ids aren't asked.
    read.isBot = read.country == "BOT";
    read.language = SafeGetString(record, "Language");
    read.platform = SafeGetString(record, "Platform");
    read.appVersion = SafeGetString(record, "AppVersion");
    read.lastSeenTime = SafeGetLong(record, "LastSeenTimestamp", -1);
    read.loadedOn = DeviceClock::Current().UtcNow();

    read.guildId = SafeGetLong(record, "GuildId");
    read.guildEmblem = SafeGetString(record, "GuildEmblem");
    if (const Json* state = SafeGetDict(record, "TeamMemberState"))
        read.teamState = TeamMemberState::Parse(*state);

    read.currentLeague = SafeGetString(record, "CurrentLeague");
    read.leagueSeason = SafeGetInt(record, "LeagueSeason");
    read.leaguePoints = SafeGetInt(record, "LeaguePoints");
    read.leagueRewards = ListAt(record, "LeagueRewards");

    read.pushNotificationTokens = ParseEach<PushNotificationToken>(record, "DeviceTokens");
    if (const Json* settings = SafeGetDict(record, "SocialNetworkSettings"))
        read.snSettings = SocialNetworkSettings::Parse(*settings);
    read.followingPlayerIds = ReadDistinctIds(record, "FollowingPlayerIds");
    read.followerPlayerIds = ReadDistinctIds(record, "FollowerPlayerIds");
    read.claimableInstallAttributions = ReadDistinctIds(record, "InstallAttributions");
    read.hasAttributedInstall = SafeGetBool(record, "HasAttributedInstall");
    return std::make_shared<PlayerProfile>(std::move(read));
}

// The ids keep their default 0, so this profile passes IsValid, and CannedAvatarIcon gives "Anon"
// for it.
std::shared_ptr<PlayerProfile> PlayerProfile::CreateOfflinePlayer() {
    const auto profile = std::make_shared<PlayerProfile>();
    profile->screenName = "Offline Player";
    profile->avatarUrl = "Avatar:Anon";
    return profile;
}

bool PlayerProfile::IsValid() const {
    return playerId >= 0 && appId >= 0 && !screenName.empty() && !avatarUrl.empty();
}

bool PlayerProfile::IsMe() const { return GameState::Player && GameState::Player->Id() == playerId; }

std::string PlayerProfile::ScreenNameWithoutSuffix() const { return WithoutSuffix(screenName); }

// Players see their own picture however often it was reported. For others one report still lets it
// through and two hide it, as does a report of our own. The last check reads GameState::Player,
// which must exist by then.
bool PlayerProfile::CanUseUploadedProfilePicture() const {
    if (profilePictureTimestamp <= 0) return false;
    if (IsMe()) return true;
    if (profilePictureReports > 1) return false;
    return std::ranges::count(GameState::Player->Record().profile_pictures_reported(), playerId) == 0;
}

bool PlayerProfile::IsUsingCannedAvatar() const {
    return avatarUrl.find(CannedAvatarPrefix) != std::string::npos;
}

std::string PlayerProfile::CannedAvatarIcon() const {
    if (!IsUsingCannedAvatar()) return {};
    // Takes what lies between the first colon and the next: "Avatar:Owl:2" gives "Owl". Without a
    // second colon find returns npos, and substr then takes all the rest.
    const std::string_view rest = std::string_view(avatarUrl).substr(avatarUrl.find(':') + 1);
    return std::string(Trim(rest.substr(0, rest.find(':'))));
}

std::string PlayerProfile::UploadedPictureKey() const { return Text("profile_image_", playerId); }

// Null means not parsed yet. After the first call parsedMeta_ stays an object, so a later change
// of clientTrustedRawMeta goes unnoticed.
const Json& PlayerProfile::ParseIfNecessary() const {
    if (!parsedMeta_.is_null()) return parsedMeta_;
    try {
        if (!clientTrustedRawMeta.empty()) parsedMeta_ = ParseJson(clientTrustedRawMeta);
    } catch (const JsonError& error) {
        log.Error("Caught exception parsing client meta ", error.what());
    }
    // Empty text, broken JSON and JSON of another kind all end as an empty object. Readers then
    // get their fallbacks, and bad text isn't parsed and logged again on each call.
    if (!parsedMeta_.is_object()) parsedMeta_ = Json::object();
    return parsedMeta_;
}

// A score in the record wins over one in the client meta; with neither the answer is 10.
std::int32_t PlayerProfile::Smarts() const {
    if (progressionScore > 0) return progressionScore;
    return SafeGetInt(ParseIfNecessary(), "ProgressionScore", UnknownMetaValue);
}

std::string PlayerProfile::LevelLocalized() const {
    return Loc::alize("level_label", {{"levelNum", GroupedText(level)}});
}

std::string PlayerProfile::LastSeenLocalized() const {
    const std::int64_t now = Game::GameTime::Now().UnixSeconds();
    // A time ahead of our clock is cut to now, so the difference can't be negative: with now at
    // 1000 and last seen at 1030 it is 0 seconds.
    const auto ago =
        StringUtils::FormatAgo(std::chrono::seconds(now - std::clamp<std::int64_t>(lastSeenTime, 0, now)));
    return Loc::alize("player_profile_last_seen",
                      {{"lastSeenAgo", Loc::alize(ago.key, {{"amount", ago.amount}})}});
}

std::string PlayerProfile::WordsPlayedLocalized() const {
    const std::int32_t played = SafeGetInt(ParseIfNecessary(), "WordsSubmitted", UnknownMetaValue);
    return Loc::alize("player_profile_words_played", {{"num", std::to_string(played)}});
}

}
