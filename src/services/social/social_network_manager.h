#pragma once

#include <QCoroTask>
#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "platform/social_network/social_network_sdk.h"
#include "runtime/logging/stats.h"
#include "services/social/profiles/player_profile.h"

namespace Zedoza::Services::Identity {
class UserAccountManager;
}

namespace Zedoza::Services::Social {

class FriendManager;
class ProfileManager;
class SocialTransport;

struct FacebookConnectResult {
    bool playerApproved = false;  // false: they cancelled, which is no error to show
    bool successful = false;
    bool requiresConfirm = false;  // the account belongs to existingUser, and nothing has changed yet
    std::shared_ptr<PlayerProfile> existingUser = nullptr;
    std::shared_ptr<PlayerProfile> newProfile = nullptr;
    PlayerProfiles newFriends = {};
    std::optional<FacebookUser> me = {};
};

struct FacebookLoginResult {
    bool playerApproved = false;
    bool successful = false;
    std::int32_t errorCode = 0;      // the identity service's
    bool didSwitchAccounts = false;  // the caller then restarts the game
    std::optional<FacebookConnectResult> connectResult = {};

    Game::StatsProps GetStatsProps() const;
};

// Links the player to their account on the social network. The network asks for a login once a run.
class FacebookBindings {
public:
    using Permissions = std::vector<std::string>;

    // All outlive it.
    FacebookBindings(const SocialTransport& transport, ProfileManager& profiles, FriendManager& friends,
                     Identity::UserAccountManager& accounts);
    QCoro::Task<bool> Init();
    // Opens the network's own login, as Connect and Login do by themselves. False when the player cancels.
    QCoro::Task<bool> LogInAndGetToken(Permissions permissions);

    // Connecting shows the network's friends and picture in the game.
    bool IsConnected() const;
    QCoro::Task<FacebookConnectResult> Connect(Permissions permissions, bool isConfirmed);
    QCoro::Task<FacebookConnectResult> LimitedConnect(Game::SocialNetworkSdk::Profile profile,
                                                      std::string authToken);

    // Logging in makes it a key to the account as well, or changes to the account that it opens already.
    bool IsLoggedIn() const;
    QCoro::Task<FacebookLoginResult> Login(Permissions permissions);
    // Waits for a phone that limits tracking.
    QCoro::Task<FacebookLoginResult> LoginLimited(Permissions permissions);

    QCoro::Task<> PromptInvite(std::string text);

private:
    QCoro::Task<bool> LogInAndGetTokenLimited(Permissions permissions);
    void FinalizeConnect(const FacebookConnectResult& result);

    const SocialTransport& transport_;
    ProfileManager& profiles_;
    FriendManager& friends_;
    Identity::UserAccountManager& accounts_;
    std::optional<Game::SocialNetworkSdk::AccessToken> accessToken_;
    std::optional<std::string> authToken_;  // of the limited login
};

enum class SocialNetwork { Facebook };

// The networks that a player can link.
class SocialNetworkManager {
public:
    explicit SocialNetworkManager(FacebookBindings facebook) : facebook_(std::move(facebook)) {}
    QCoro::Task<bool> Init() { return facebook_.Init(); }

    FacebookBindings& Facebook() { return facebook_; }
    bool IsConnected(SocialNetwork network) const;

private:
    FacebookBindings facebook_;
};

}
