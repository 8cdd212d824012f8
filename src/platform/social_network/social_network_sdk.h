#pragma once

#include <QCoroTask>
#include <optional>
#include <string>
#include <vector>

#include "platform/sdk.h"

namespace Zedoza::Game {

// Logs the player in to the social network, and invites their friends there.
class SocialNetworkSdk : public Sdk<SocialNetworkSdk> {
public:
    struct AccessToken {
        std::string token;
        std::string userId;  // decimal
    };
    // What a limited login tells of the person.
    struct Profile {
        std::string userId;
        std::string firstName;
        std::string lastName;
        std::string fullName;
        std::string email;
        std::string imageUrl;
    };

    static std::unique_ptr<SocialNetworkSdk> MakeDesktopForm();

    virtual bool IsInitialized() const = 0;
    virtual QCoro::Task<> Init(std::string appId, std::string clientToken) = 0;  // ends also on failure
    virtual void ActivateApp() = 0;

    // Both answer nothing when the player cancels. A limited login lets the network track nothing.
    virtual QCoro::Task<std::optional<AccessToken>> LogInWithReadPermissions(
        std::vector<std::string> permissions) = 0;
    virtual QCoro::Task<std::optional<std::string>> LogInLimited(std::vector<std::string> permissions,
                                                                 std::string nonce) = 0;
    virtual std::optional<Profile> CurrentProfile() const = 0;  // none before a limited login

    // The player picks the friends, or closes the dialog. Answers the network's own report.
    virtual QCoro::Task<std::string> AppRequest(std::string message) = 0;
};

}
