#pragma once

#include <QCoroTask>
#include <cstdint>
#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <set>
#include <string>
#include <vector>

#include "common/subscription.h"
#include "runtime/network/storage_url.h"
#include "services/social/profiles/player_profile.h"
#include "services/transport/base_response.h"
#include "services/transport/shared_refresh.h"

class QImage;

namespace Zedoza::Services::Social {

class ProfileImageCache;
class SocialTransport;

struct UpdateProfileResult : BaseResponse {
    std::shared_ptr<PlayerProfile> me = nullptr;  // null unless successful
};

// The player's own profile, and everybody else's that this run has seen. A profile that was asked for before
// the one at hand takes no effect.
class ProfileManager {
public:
    // Disabled until Init. The transport and the cache outlive it.
    ProfileManager(const SocialTransport& transport, std::shared_ptr<PlayerProfile> me);
    void Init(const Json& initReply, ProfileImageCache& images);

    const std::shared_ptr<PlayerProfile>& Me() const { return me_; }
    void UpdateMyProfile(std::shared_ptr<PlayerProfile> profile,
                         ReplyOrder::Question asked = ReplyOrder::Ask());
    Subscribers<const std::shared_ptr<PlayerProfile>&> OnMyProfileUpdated;

    // --- Other players
    std::shared_ptr<PlayerProfile> GetCachedProfile(std::int64_t playerId) const;  // or null
    bool HasPlayerProfileCached(std::int64_t playerId) const { return cachedProfiles_.contains(playerId); }
    void Add(const std::shared_ptr<PlayerProfile>& profile, ReplyOrder::Question asked = ReplyOrder::Ask());
    // Asks only for those not cached, and leaves out those that can't be had.
    QCoro::Task<PlayerProfiles> LoadPlayerProfiles(std::vector<std::int64_t> playerIds);
    QCoro::Task<PlayerProfiles> ReloadPlayerProfiles(std::vector<std::int64_t> playerIds);  // asks for all
    // Other players who speak the player's language; none on failure.
    // Waits for a search for players.
    QCoro::Task<std::vector<std::shared_ptr<PlayerProfile>>> SearchForPlayers(std::string searchTerm);
    void UpdatePlayerProfilesFromTeam(std::int64_t teamId, const std::string& emblem,
                                      const std::set<std::int64_t>& roster);

    // --- Pictures. A null image, or no address, where it can't be had.
    const std::vector<std::string>& AvailableProfileImages() const { return availableProfileImages_; }
    QCoro::Task<QImage> LoadProfileImage(std::string url);
    QCoro::Task<std::optional<std::string>> GetCustomProfilePictureUrl(std::int64_t playerId);
    QCoro::Task<std::optional<Storage::StorageUrl>> GetCustomProfilePicturePostUrl();

    // --- Changes to the player's own (profile_editing.cpp). An empty avatar leaves it as it is. What was
    // made although the reply got lost counts as made.
    QCoro::Task<bool> UpdatePlayerMeta(std::string clientMeta, std::int32_t level,
                                       std::int32_t progressionScore);
    QCoro::Task<UpdateProfileResult> UpdateScreenName(std::string newScreenName, std::string avatarUrl = {});
    QCoro::Task<UpdateProfileResult> UpdatePrivateProfile(std::string privateName,
                                                          std::string avatarUrl = {});
    QCoro::Task<UpdateProfileResult> UpdateFollowingStatus(bool isFollowing, std::int64_t playerId,
                                                           bool sendPushNotif);
    // It shows once the player has chosen the avatar "profile_picture".
    QCoro::Task<bool> UploadCustomProfilePicture(QImage picture);
    // Hides that player's picture on this device, whether or not the service hears of it.
    QCoro::Task<bool> ReportProfilePicture(std::int64_t playerId);

private:
    using IsMade = std::function<bool(const PlayerProfile& me)>;
    struct ChangeReply : BaseResponse {
        std::shared_ptr<PlayerProfile> me = nullptr;  // as it stands now; null only after a failure
        ReplyOrder::Question asked = 0;
    };

    bool IsEnabled() const { return images_ != nullptr; }
    QCoro::Task<UpdateProfileResult> PostChange(ServiceCommand command, IsMade isMade = {});
    QCoro::Task<ChangeReply> PostAndLook(ServiceCommand command, IsMade isMade);
    void Settle(const ChangeReply& reply);
    QCoro::Task<> LookAgain();
    QCoro::Task<std::shared_ptr<PlayerProfile>> Look(ReplyOrder::Question asked);  // null if nobody can tell
    QCoro::Task<> LookLater(ReplyOrder::Question asked);
    std::shared_ptr<PlayerProfile> ReadMyself(ServiceReply& reply) const;

    const SocialTransport& transport_;
    ProfileImageCache* images_ = nullptr;
    std::shared_ptr<PlayerProfile> me_;
    ReplyOrder myOrder_;
    ReplyOrder answeredChanges_;           // overtakes each change that was under way when another succeeded
    ReplyOrder::Question openChange_ = 0;  // the latest of which nobody could tell whether it was made
    PlayerProfiles cachedProfiles_;
    std::map<std::int64_t, ReplyOrder> orders_;  // of the cached ones, by player id
    std::map<std::int64_t, Storage::StorageUrl> pictureUrls_;
    std::vector<std::string> availableProfileImages_;  // names of the built-in avatars
};

}
