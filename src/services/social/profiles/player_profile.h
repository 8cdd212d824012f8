#pragma once

#include <cstdint>
#include <map>
#include <memory>
#include <nlohmann/json.hpp>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "common/date_time.h"
#include "common/files/json.h"
#include "services/social/profiles/team_member_state.h"

namespace Zedoza::Services::Social {

// A device on which the player gets push notifications.
struct PushNotificationToken {
    std::string idfa;  // the device's id
    std::string token;
    std::string platform;

    [[nodiscard]] static std::optional<PushNotificationToken> Parse(const Json& record);
};

// The account on the social network that a player has linked.
struct FacebookUser {
    std::int64_t facebookId = 0;
    std::string firstName;
    std::string lastName;
    std::string email;
    std::string birthday;
    std::string tokenForBusiness;
    std::string profilePicUrl;

    [[nodiscard]] static FacebookUser Parse(const Json& user);
};

struct SocialNetworkSettings {
    std::optional<FacebookUser> facebook;

    [[nodiscard]] static SocialNetworkSettings Parse(const Json& settings);
};

// A player as the others see them. Caches and screens share one object, and the clients change it in place.
// Its texts are what that player's device sent: show them as plain text, and make no path of them unchecked.
struct PlayerProfile {
    static constexpr std::string_view UploadedProfilePictureAvatarUrl = "profile_picture";
    static constexpr std::string_view CannedAvatarPrefix = "Avatar:";

    std::int64_t playerId = 0;
    std::int64_t appId = 0;
    std::string screenName;  // may end with "#" and a suffix
    std::string privateName;
    bool hasCustomScreenName = false;
    bool isBot = false;
    bool isDeleted = false;

    std::string avatarUrl;                     // "Avatar:Owl", "profile_picture" or the address of a picture
    std::string customAvatarUrl;               // one more address for the player to choose
    std::int64_t profilePictureTimestamp = 0;  // Unix seconds; 0 or less without an uploaded picture
    std::int32_t profilePictureReports = 0;

    std::int32_t level = 0;
    std::int32_t progressionScore = 0;
    std::string clientTrustedRawMeta;  // JSON
    std::string secureRawMeta;
    std::string friendCode;
    double relevancy = 0;

    std::string country;
    std::string language;
    std::string platform;
    std::string appVersion;
    std::int64_t lastSeenTime = 0;  // Unix seconds
    DateTime loadedOn;              // by the device's clock

    std::int64_t guildId = 0;  // of the player's team; 0 or less without one
    std::string guildEmblem;
    std::optional<TeamMemberState> teamState;  // the player's own, once registered for teams

    std::string currentLeague;  // a tier's id; empty outside the leagues
    std::int32_t leagueSeason = 0;
    std::int32_t leaguePoints = 0;
    Json leagueRewards = Json::array();  // finished seasons as sent: the leagues' client reads them

    std::vector<PushNotificationToken> pushNotificationTokens;
    std::optional<SocialNetworkSettings> snSettings;
    std::vector<std::int64_t> followingPlayerIds;
    std::vector<std::int64_t> followerPlayerIds;
    std::vector<std::int64_t> claimableInstallAttributions;
    bool hasAttributedInstall = false;

    // Null for anything but an object. What can't be read keeps its default: ask IsValid.
    [[nodiscard]] static std::shared_ptr<PlayerProfile> Parse(const Json& record);
    static std::shared_ptr<PlayerProfile> CreateOfflinePlayer();

    bool IsValid() const;
    bool IsMe() const;
    std::string ScreenNameWithoutSuffix() const;

    bool IsUsingUploadedProfilePicture() const { return avatarUrl == UploadedProfilePictureAvatarUrl; }
    [[nodiscard]] bool CanUseUploadedProfilePicture()
        const;  // it exists, and neither we nor several others reported it
    bool IsUsingCannedAvatar() const;
    std::string CannedAvatarIcon() const;  // "Owl"; empty for any other avatar
    // What ProfileImageCache knows the uploaded picture and its version by.
    std::string UploadedPictureKey() const;
    std::string UploadedPictureId() const { return std::to_string(profilePictureTimestamp); }

    std::int32_t Smarts() const;
    std::string LevelLocalized() const;
    std::string LastSeenLocalized() const;
    std::string WordsPlayedLocalized() const;

private:
    const Json& ParseIfNecessary() const;

    mutable Json parsedMeta_;  // null until it is needed
};

using PlayerProfiles = std::map<std::int64_t, std::shared_ptr<PlayerProfile>>;  // by player id

}
