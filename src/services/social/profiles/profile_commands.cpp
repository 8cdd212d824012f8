/*
 * Builds the commands about profiles and reads profiles out of the replies. The builders only put
 * a name and members together; posting is left to the caller. ReadCurrentPlayer takes the single
 * profile under "CurrentPlayer", ReadProfiles an object of profiles under a key of the caller's.
 * Both pass records through PlayerProfile::Parse and IsValid, and both may reject the reply they
 * are given, so its state counts only after the call.
 */
#include "services/social/profiles/profile_commands.h"

#include "runtime/configuration/dictionary_extensions.h"
#include "runtime/logging/logger.h"
#include "services/social/profiles/player_profile.h"
#include "services/social/transport/social_transport.h"

namespace Zedoza::Services::Social {

static const Logger log("Zedoza.Services.Social.Commands.ProfileCommands");

constexpr CommandFamily SearchCommand{"Search", "SearchAction"};
constexpr CommandFamily PlayerReportingCommand{"PlayerReporting", "ReportAction"};

ServiceCommand ResolveProfilesCommand(const std::vector<std::int64_t>& playerIds) {
    return SocialCommand("ResolveProfiles", {{"PlayerIds", playerIds}});
}

ServiceCommand FindPlayersCommand(const std::string& searchTerm) {
    // Count and Offset are fixed, so whatever matches beyond the first 100 stays out of reach.
    return SearchCommand("FindPlayer", {{"SearchType", "ByScreenName"},
                                        {"QueryArgs", {{"SearchTerm", searchTerm}}},
                                        {"Count", 100},
                                        {"Offset", 0}});
}

ServiceCommand UpdateClientMetaDataCommand(const std::string& clientMeta, std::int32_t level,
                                           std::int32_t progressionScore) {
    return SocialCommand(
        "UpdateMeta", {{"ClientMeta", clientMeta}, {"Level", level}, {"ProgressionScore", progressionScore}});
}

ServiceCommand ReportProfilePictureCommand(std::int64_t playerId) {
    return PlayerReportingCommand("ProfilePicture", {{"PlayerId", playerId}});
}

ServiceCommand UpdateScreenNameCommand(const std::string& newScreenName, const std::string& newProfileIcon) {
    // The double braces matter: nlohmann makes an object of a list of pairs that start with a
    // text.
    Json members = {{"NewScreenName", newScreenName}};
    if (!newProfileIcon.empty()) members["AvatarUrl"] = newProfileIcon;
    return SocialCommand("UpdateScreenName", std::move(members));
}

ServiceCommand UpdatePrivateProfileCommand(const std::string& privateName,
                                           const std::string& privateAvatarUrl) {
    Json members = {{"PrivateName", privateName}};
    if (!privateAvatarUrl.empty()) members["PrivateAvatarUrl"] = privateAvatarUrl;
    return SocialCommand("UpdatePrivateProfile", std::move(members));
}

ServiceCommand UpdateProfilePictureCommand(std::int64_t timestamp) {
    return SocialCommand("UpdateProfilePicture", {{"ProfilePictureTimestamp", timestamp}});
}

ServiceCommand UpdateFollowingCommand(std::int64_t followingPid, bool isFollowing, bool sendPushNotif) {
    return SocialCommand(
        "UpdateFollowing",
        {{"FollowingPid", followingPid}, {"IsFollowing", isFollowing}, {"SendPushNotif", sendPushNotif}});
}

ServiceCommand ClaimInstallAttributionCommand(const std::vector<std::int64_t>& claimedPids) {
    std::string joined;
    // The comma goes before every id but the first, so 7, 8, 9 becomes "7,8,9". This command takes
    // one text, where ResolveProfiles takes an array.
    for (const std::int64_t id : claimedPids) joined += Text(joined.empty() ? "" : ",", id);
    return SocialCommand("ClaimInstallAttribution", {{"ClaimedPids", joined}});
}

std::shared_ptr<PlayerProfile> ReadCurrentPlayer(ServiceReply& reply) {
    // contains is also false when the content is null or no object, so such a reply ends here too.
    if (!reply.content.contains("CurrentPlayer")) {
        Reject(reply, SocialErrorCodes::FailedToRetrievePlayerProfile);
        return nullptr;
    }
    const auto profile = PlayerProfile::Parse(reply.content["CurrentPlayer"]);
    if (profile && profile->IsValid()) return profile;
    // Parse answers null only for a record that is no object; an object that lacks an id, the name
    // or the avatar gets the other message.
    log.Error(profile ? "Server returned an invalid profile"
                      : "Failed to deserialize current player json correctly");
    Reject(reply);
    return nullptr;
}

std::vector<std::shared_ptr<PlayerProfile>> ReadProfiles(ServiceReply& reply, std::string_view key) {
    if (!reply.content.contains(key)) {
        Reject(reply, SocialErrorCodes::FailedToRetrievePlayerProfile);
        return {};
    }
    const Json* records = DictionaryExtensions::SafeGetDict(reply.content, key);
    if (!records) {
        log.Error("Failed to parse response ", key, " is no object");
        Reject(reply);
        return {};
    }

    std::vector<std::shared_ptr<PlayerProfile>> profiles;
    for (const auto& [id, record] : records->items()) {
        // One key that is no number rejects the whole reply, and the profiles read so far are
        // dropped with it.
        if (!ParseInteger<std::int64_t>(id)) {
            log.Error("Failed to parse player id correctly ", Redacted(id));
            Reject(reply);
            return {};
        }
        const auto profile = PlayerProfile::Parse(record);
        // A bad record costs only itself: of three with one invalid, two are returned and the
        // reply isn't rejected. The key isn't compared with the record's own playerId.
        if (profile && profile->IsValid()) profiles.push_back(profile);
        else if (key == "SearchResults")  // an id that was asked for by itself may well be nobody's
            log.Error(profile ? Text("Player ", profile->playerId, " is invalid!") : "Blob was null!");
    }
    return profiles;
}

}
