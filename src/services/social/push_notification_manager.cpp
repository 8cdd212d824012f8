/*
 * Obtains this device's push token, registers it with the social service and asks the player for
 * permission where there is no token yet. A token comes either from FetchAndRegisterToken, which
 * asks for it, or from OnTokenReceived, which the messaging library calls; both store it in
 * tokenFetched_ and lead to RegisterTokenIfNeeded. The tokens known to the service live in the
 * player's profile, not here. Before Init a registration only sets a saved flag.
 */
#include "services/social/push_notification_manager.h"

#include <algorithm>

#include "commands/session/flag_commands.h"
#include "platform/push/push_messaging.h"
#include "player/player.h"
#include "player/saved_names.h"
#include "runtime/device/device.h"
#include "runtime/game_state.h"
#include "runtime/logging/harmless.h"
#include "runtime/logging/logger.h"
#include "runtime/logging/stats.h"
#include "runtime/tasks/patience.h"
#include "services/social/profiles/profile_manager.h"
#include "services/social/transport/social_transport.h"

namespace Zedoza::Services::Social {

using namespace Game;
using TaskExtensions::WrapErrors;

namespace {

const Logger log("Zedoza.Services.Social.PushNotificationManager");

constexpr char MarketingTopic[] = "marketing";
constexpr std::chrono::seconds TokenPatience{10};     // the start waits for it
constexpr std::chrono::milliseconds TokenGrace{250};  // from the player's yes to the token

ServiceCommand RegisterNotificationTokenCommand(const std::string& token) {
    return SocialCommand("Notifications", {{"Register", {{"Token", token}}}});
}

ServiceCommand ClearBadgeCommand() {
    return SocialCommand("Notifications", {{"ClearBadge", Json::object()}});
}

ServiceCommand SendTestNotificationCommand(const std::string& title, const std::string& body,
                                           std::int32_t delay) {
    return SocialCommand("Notifications",
                         {{"TestNotif", {{"Body", body}, {"Title", title}, {"Delay", delay}}}});
}

QCoro::Task<> RequestPermission(CompletionSource<> answered) {
    try {
        co_await PushMessaging::Current().RequestPermission();
    } catch (const std::exception& error) {
        log.Error("The permission request failed: ", error.what());
    }
    // The token arrives by its own event, so the prompt gives it this long before it takes the
    // answer for a no. A later token is still stored by OnTokenReceived, but the prompt has then
    // answered false.
    co_await Delay(TokenGrace);
    answered.SetResult();
}

}

PushNotificationManager::PushNotificationManager(const SocialTransport& transport,
                                                 const ProfileManager& profiles)
    : transport_(transport), profiles_(profiles) {}

QCoro::Task<> PushNotificationManager::Init() {
    // Has to come before the fetch, or RegisterToken would set the offline flag instead of telling
    // the service.
    isEnabled_ = true;
    co_await FetchAndRegisterToken();
}

bool PushNotificationManager::HasGrantedPerms() const {
    // Offline there is no list from the service to look at, so the flag that RegisterToken left
    // behind stands in for it.
    return isEnabled_ ? !Tokens().empty() : GameState::Player->GetFlag(SavedFlags::PushRegisteredOffline) > 0;
}

const std::vector<PushNotificationToken>& PushNotificationManager::Tokens() const {
    // The reference points into the current profile: a registration adds to this list and
    // UpdateMyProfile replaces the profile, so don't hold it across a co_await.
    return profiles_.Me()->pushNotificationTokens;
}

QCoro::Task<bool> PushNotificationManager::PromptForPermissions() {
    // Subscribes before anything else, so that a token which comes during the prompt is noticed.
    ListenToMessaging();
    if (!tokenFetched_.empty() || co_await FetchAndRegisterToken()) co_return true;

    Stats::Count(StatsAction::pn_prompt);
    // Keeps its own copy, because another prompt may replace promptAnswered_ during the wait.
    const CompletionSource<> answered = promptAnswered_.emplace();
    // Not awaited, so that a token can end the wait below before the request itself returns. Both
    // ways then set the same result, which has to bear being set twice.
    WrapErrors(RequestPermission(answered));
    co_await answered.Task();
    const bool isAccepted = !tokenFetched_.empty();
    Stats::Count(StatsAction::pn_prompt_result, StatsProp::accepted, isAccepted);
    co_return isAccepted;
}

QCoro::Task<std::string> PushNotificationManager::GetFirebaseTokenAsync() {
    try {
        co_return co_await AnswerWithin(TokenPatience, PushMessaging::Current().GetToken(), "");
    } catch (const std::exception& error) {
        log.Error(
            "Got exception trying to get token async from firebase, proceeding with null token, exception: ",
            error.what());
        co_return "";
    }
}

QCoro::Task<bool> PushNotificationManager::FetchAndRegisterToken() {
    const std::string token = co_await GetFirebaseTokenAsync();
    // An exception, a timeout and a missing token all arrive here as an empty text, and a token
    // stored earlier is kept.
    if (token.empty()) co_return false;
    tokenFetched_ = token;
    co_await RegisterTokenIfNeeded(token);
    // True means that there is a token, even if the service did not confirm it.
    co_return true;
}

void PushNotificationManager::ListenToMessaging() {
    PushMessaging& messaging = PushMessaging::Current();
    tokenReceived_ = messaging.TokenReceived.Subscribe([this](const auto& token) { OnTokenReceived(token); });
    messageReceived_ = messaging.MessageReceived.Subscribe([this](const PushMessage& message) {
        if (message.notification && isEnabled_) WrapErrors(ClearBadgeCount());
    });
    // Turned on after both subscriptions, as it may bring a token at once.
    Harmlessly(log, "The push service failed: ", [&] { messaging.SetTokenRegistrationOnInit(true); });
}

void PushNotificationManager::OnTokenReceived(const std::string& token) {
    log.Info("TOKEN RECEIVED");
    tokenFetched_ = token;
    if (!token.empty() && isEnabled_) WrapErrors(RegisterTokenIfNeeded(token));
    // Set after tokenFetched_, which the waiting prompt reads to tell yes from no.
    if (promptAnswered_) promptAnswered_->SetResult();
}

QCoro::Task<bool> PushNotificationManager::RegisterTokenIfNeeded(std::string token) {
    // False here means that nothing was sent because the profile already lists the token.
    if (std::ranges::count(Tokens(), token, &PushNotificationToken::token) > 0) co_return false;
    co_return co_await RegisterToken(token);
}

QCoro::Task<bool> PushNotificationManager::RegisterToken(std::string token) {
    if (!isEnabled_) {
        SetFlagCommand::Send(SavedFlags::PushRegisteredOffline, 1);
        co_return false;
    }
    log.Error("Registration successful");
    // Before the service answers, so that nobody registers it again meanwhile.
    const Device& device = Device::Current();
    profiles_.Me()->pushNotificationTokens.push_back({device.id, token, device.ReportedPlatform()});
    // Player 42 listens to the topic "42". Neither subscription is awaited, so a slow one does not
    // hold up the registration.
    WrapErrors(SubscribeToTopic(std::to_string(profiles_.Me()->playerId)));
    WrapErrors(SubscribeToTopic(MarketingTopic));
    co_return (co_await transport_.PostCommand(RegisterNotificationTokenCommand(token))).successful;
}

QCoro::Task<bool> PushNotificationManager::ClearBadgeCount() {
    co_return (co_await transport_.PostCommand(ClearBadgeCommand())).successful;
}

QCoro::Task<bool> PushNotificationManager::SendTestNotification(std::string title, std::string body,
                                                                std::int32_t delayInSeconds) {
    if (!isEnabled_) co_return false;
    const ServiceReply reply =
        co_await transport_.PostCommand(SendTestNotificationCommand(title, body, delayInSeconds));
    co_return reply.successful;
}

// Takes the topic by value, because RegisterToken does not wait and its temporary text would be
// gone before the work ends.
QCoro::Task<> PushNotificationManager::SubscribeToTopic(std::string topic) {
    co_await PushMessaging::Current().Subscribe(std::move(topic));
}

QCoro::Task<> PushNotificationManager::UnsubscribeFromTopic(std::string topic) {
    co_await PushMessaging::Current().Unsubscribe(std::move(topic));
}

}
