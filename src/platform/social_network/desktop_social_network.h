#pragma once

#include <string>
#include <vector>

#include "platform/social_network/social_network_sdk.h"

namespace Zedoza::Game {

// Each data folder is a person, who answers every dialog a frame later. The sandbox accepts the tokens.
class DesktopSocialNetwork : public SocialNetworkSdk {
public:
    bool CanStart = true;
    bool PlayerAgrees = true;  // false: they close every dialog
    std::string UserId;        // empty: the data folder's own

    bool IsActivated = false;
    int LoginDialogs = 0;
    std::vector<std::string> Invitations;  // those sent

    bool IsInitialized() const override { return isInitialized_; }
    QCoro::Task<> Init(std::string appId, std::string clientToken) override;
    void ActivateApp() override { IsActivated = true; }
    QCoro::Task<std::optional<AccessToken>> LogInWithReadPermissions(
        std::vector<std::string> permissions) override;
    QCoro::Task<std::optional<std::string>> LogInLimited(std::vector<std::string> permissions,
                                                         std::string nonce) override;
    std::optional<Profile> CurrentProfile() const override { return profile_; }
    QCoro::Task<std::string> AppRequest(std::string message) override;

private:
    QCoro::Task<bool> ShowLoginDialog();

    bool isInitialized_ = false;
    std::optional<Profile> profile_;
};

}
