#pragma once

#include <QCoroTask>
#include <cstdint>
#include <filesystem>
#include <map>
#include <memory>
#include <string>

#include "services/transport/base_response.h"

namespace Zedoza::Services::Identity {
class UserAccountManager;
}

namespace Zedoza::Services::Social {

class SocialTransport;
struct PlayerProfile;

// What the service hears of the player first.
struct InitSocialArgs {
    std::shared_ptr<Identity::UserAccountManager> accountManager;  // with the player identified
    std::string clientMetaData;                                    // JSON
    std::int32_t level = 1;
    std::map<std::string, std::int32_t> defaultMatchmakingScores = {};
    bool allowBotsInLeagues = false;
    std::string deviceLanguage = "EN";
    std::filesystem::path dataFolder;
    bool isOffline = false;
};

using InitSocialResult = BaseResponse;

// The way to other players: starts a client for each family of the social service from one reply.
class SocialManager {
public:
    SocialManager();
    ~SocialManager();

    // Offline it asks nothing and can't fail: the player is alone, and the clients are disabled.
    QCoro::Task<InitSocialResult> Init(InitSocialArgs args);
    bool IsOffline() const { return isOffline_; }

    // Each is null unless Init has succeeded.
    class ProfileManager* Profiles() const { return profiles_.get(); }
    class FriendManager* Friends() const { return friends_.get(); }
    class BotManager* Bots() const { return bots_.get(); }
    class PushNotificationManager* PushNotifs() const { return pushNotifs_.get(); }
    class ChatManager* Chat() const { return chat_.get(); }
    class TeamManager* Teams() const { return teams_.get(); }
    class EventManager* Events() const { return events_.get(); }
    class LiveOpsManager* LiveOps() const { return liveOps_.get(); }
    class LeagueManager* Leagues() const { return leagues_.get(); }
    class LeaderboardManager* Leaderboards() const { return leaderboards_.get(); }
    class MatchManager* Matches() const { return matches_.get(); }
    // And these stay null offline.
    class ProfileImageCache* ProfileImageCache() const { return profileImageCache_.get(); }
    class SocialNetworkManager* SocialNetworks() const { return socialNetworks_.get(); }

private:
    void CreateClients(std::shared_ptr<PlayerProfile> me);

    bool isOffline_ = false;
    // Each borrows only from those before it.
    std::shared_ptr<Identity::UserAccountManager> accountManager_;
    std::unique_ptr<SocialTransport> transport_;
    std::unique_ptr<class ProfileImageCache> profileImageCache_;
    std::unique_ptr<ProfileManager> profiles_;
    std::unique_ptr<FriendManager> friends_;
    std::unique_ptr<BotManager> bots_;
    std::unique_ptr<PushNotificationManager> pushNotifs_;
    std::unique_ptr<SocialNetworkManager> socialNetworks_;
    std::unique_ptr<ChatManager> chat_;
    std::unique_ptr<MatchManager> matches_;
    std::unique_ptr<TeamManager> teams_;
    std::unique_ptr<EventManager> events_;
    std::unique_ptr<LiveOpsManager> liveOps_;
    std::unique_ptr<LeagueManager> leagues_;
    std::unique_ptr<LeaderboardManager> leaderboards_;
};

}
