#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "services/transport/service_command.h"

// What the social service knows of profiles, and how its replies carry them.
namespace Zedoza::Services::Social {

struct PlayerProfile;

ServiceCommand ResolveProfilesCommand(const std::vector<std::int64_t>& playerIds);
ServiceCommand FindPlayersCommand(const std::string& searchTerm);  // waits for a search for players
ServiceCommand UpdateClientMetaDataCommand(const std::string& clientMeta, std::int32_t level,
                                           std::int32_t progressionScore);
ServiceCommand ReportProfilePictureCommand(std::int64_t playerId);

// The replies to these carry the player's new profile. An empty avatar leaves it as it is.
ServiceCommand UpdateScreenNameCommand(const std::string& newScreenName, const std::string& newProfileIcon);
ServiceCommand UpdatePrivateProfileCommand(const std::string& privateName,
                                           const std::string& privateAvatarUrl);
ServiceCommand UpdateProfilePictureCommand(std::int64_t timestamp);
ServiceCommand UpdateFollowingCommand(std::int64_t followingPid, bool isFollowing, bool sendPushNotif);
ServiceCommand ClaimInstallAttributionCommand(const std::vector<std::int64_t>& claimedPids);

// Both reject a reply that lacks what they look for, and then answer nothing.
std::shared_ptr<PlayerProfile> ReadCurrentPlayer(ServiceReply& reply);
// The valid ones of an object of profiles by player id, in the reply's order.
std::vector<std::shared_ptr<PlayerProfile>> ReadProfiles(ServiceReply& reply, std::string_view key);

}
