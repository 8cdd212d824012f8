#pragma once

#include <QCoroTask>
#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "common/subscription.h"
#include "runtime/tasks/tasks.h"

namespace Zedoza::Services::Social {

class ProfileManager;
struct PushNotificationToken;
class SocialTransport;

// Lets the social service reach this device while the game is closed.
class PushNotificationManager {
public:
    // Disabled until Init. Both outlive it.
    PushNotificationManager(const SocialTransport& transport, const ProfileManager& profiles);
    // Registers the device if the player has allowed it before; asks nothing.
    QCoro::Task<> Init();

    bool Enabled() const { return isEnabled_; }
    bool HasGrantedPerms() const;
    const std::vector<PushNotificationToken>& Tokens() const;  // of all the player's devices

    // Asks the player unless the device has a token, and answers whether it has one then.
    QCoro::Task<bool> PromptForPermissions();
    static QCoro::Task<std::string> GetFirebaseTokenAsync();  // empty without one

    // These answer whether the service confirmed.
    QCoro::Task<bool> RegisterTokenIfNeeded(std::string token);
    QCoro::Task<bool> ClearBadgeCount();
    QCoro::Task<bool> SendTestNotification(std::string title, std::string body, std::int32_t delayInSeconds);

    static QCoro::Task<> SubscribeToTopic(std::string topic);
    static QCoro::Task<> UnsubscribeFromTopic(std::string topic);  // waits for a choice of reminders

private:
    QCoro::Task<bool> FetchAndRegisterToken();
    QCoro::Task<bool> RegisterToken(std::string token);
    void ListenToMessaging();
    void OnTokenReceived(const std::string& token);

    const SocialTransport& transport_;
    const ProfileManager& profiles_;
    bool isEnabled_ = false;
    std::string tokenFetched_;
    std::optional<CompletionSource<>> promptAnswered_;
    Subscription tokenReceived_;
    Subscription messageReceived_;
};

}
