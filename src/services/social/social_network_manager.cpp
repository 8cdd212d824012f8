/*
 * Takes a player from a Facebook login in the SDK to a link in their game profile and, for Login
 * and LoginLimited, to a credential on their account. The tokens from the SDK stay in
 * FacebookBindings, so later calls use them again. Connect and LimitedConnect post a command, read
 * the reply through ReadConnection and change the local profile and friends in FinalizeConnect.
 * Login and LoginLimited go to the account first and link afterwards, unless the account was
 * switched. Cancelled logins and failed replies come back as flags in the results, while a user id
 * that is no number throws.
 */
#include "services/social/social_network_manager.h"

#include <stdexcept>

#include "runtime/configuration/settings.h"
#include "runtime/game_constants.h"
#include "runtime/tasks/patience.h"
#include "services/identity/user_account_manager.h"
#include "services/social/profiles/friend_manager.h"
#include "services/social/transport/social_transport.h"
#include "services/transport/record_reading.h"

namespace Zedoza::Services::Social {

using namespace DictionaryExtensions;
using namespace Game;

namespace {

const Logger log("Zedoza.Services.Social.FacebookBindings");

constexpr std::chrono::seconds SdkPatience{10};  // the start waits for it

// Throws rather than let a command go out with a made-up id. The exception reaches whoever awaits
// the connect or login.
std::int64_t UserIdOf(const std::string& text) {
    if (const auto id = ParseInteger<std::int64_t>(text)) return *id;
    throw std::runtime_error("The social network's user id is no number");
}

ServiceCommand FacebookConnectCommand(const SocialNetworkSdk::AccessToken& access, bool isConfirmed) {
    const Json login = {{"AuthToken", access.token},
                        {"FacebookUserId", UserIdOf(access.userId)},
                        {"Confirm", isConfirmed},
                        {"IsSimulator", GameConstants::IsSimulatorBuild}};
    return SocialCommand("SocialNetwork", {{"Facebook", login}});
}

// Carries the names, picture and email from the SDK's profile, where FacebookConnectCommand sends
// only a token and an id. It has no Confirm field either.
ServiceCommand FacebookLimitedSocialConnectCommand(const SocialNetworkSdk::Profile& profile,
                                                   const std::string& authToken) {
    const Json login = {{"AuthToken", authToken},         {"FacebookUserId", UserIdOf(profile.userId)},
                        {"FullName", profile.fullName},   {"LastName", profile.lastName},
                        {"FirstName", profile.firstName}, {"ImageUrl", profile.imageUrl},
                        {"Email", profile.email}};
    return SocialCommand("SocialNetwork", {{"FacebookLimited", login}});
}

// What the replies to both have in common.
FacebookConnectResult ReadConnection(const ServiceReply& reply) {
    // A reply means that the player got through the login, so playerApproved is true even when the
    // service then fails.
    FacebookConnectResult result{.playerApproved = true, .successful = reply.successful};
    if (!reply.successful) return result;
    if (const Json* existing = SafeGetDict(reply.content, "ExistingProfile"))
        result.existingUser = PlayerProfile::Parse(*existing);
    // A profile that isn't valid leaves newProfile null, and FinalizeConnect then keeps the one
    // the player has.
    if (const auto profile = PlayerProfile::Parse(ObjectAt(reply.content, "NewProfile")); profile->IsValid())
        result.newProfile = profile;
    for (const Json& record : ListAt(reply.content, "NewFriends"))
        if (const auto profile = PlayerProfile::Parse(record)) result.newFriends[profile->playerId] = profile;
    return result;
}

// The error code counts only for a failure and the switch only for a success, so callers never see
// both set.
FacebookLoginResult ToLoginResult(const Identity::AccountResult& account) {
    return {.playerApproved = true,
            .successful = account.successful,
            .errorCode = account.successful ? 0 : account.errorCode,
            .didSwitchAccounts = account.successful && account.didSwitchAccounts};
}

// Each return of Login and LoginLimited goes through here, so that cancelled and failed logins are
// counted as well.
FacebookLoginResult Reported(FacebookLoginResult result) {
    Identity::UserAccountManager::LogLoginCompleted(result.successful, result.GetStatsProps());
    return result;
}

}

StatsProps FacebookLoginResult::GetStatsProps() const {
    return {{StatsProp::auth_provider, "facebook"},
            {StatsProp::error, errorCode},
            {StatsProp::cancelled, !playerApproved},
            {StatsProp::switched_accounts, didSwitchAccounts}};
}

FacebookBindings::FacebookBindings(const SocialTransport& transport, ProfileManager& profiles,
                                   FriendManager& friends, Identity::UserAccountManager& accounts)
    : transport_(transport), profiles_(profiles), friends_(friends), accounts_(accounts) {}

// Turns an exception from the SDK into false, so that a failed start ends in Init's log line
// instead of in its caller.
static QCoro::Task<bool> StartSdk() {
    const Settings& settings = Settings::Current();
    try {
        co_await SocialNetworkSdk::Current().Init(settings.socialNetworkId, settings.socialNetworkToken);
        co_return true;
    } catch (const std::exception& error) {
        log.Error("Caught exception in the Facebook SDK ", error.what());
        co_return false;
    }
}

QCoro::Task<bool> FacebookBindings::Init() {
    SocialNetworkSdk& sdk = SocialNetworkSdk::Current();
    // The answer is dropped on purpose: whether the SDK started in time is read from the SDK
    // itself below, which also covers one that was running already.
    if (!sdk.IsInitialized()) co_await AnswerWithin(SdkPatience, StartSdk(), false);
    if (sdk.IsInitialized()) sdk.ActivateApp();
    else log.Error("Failed to Initialize the Facebook SDK");
    co_return sdk.IsInitialized();
}

bool FacebookBindings::IsConnected() const {
    const auto& settings = profiles_.Me()->snSettings;
    return settings && settings->facebook;
}

// With isConfirmed false the service may answer that it needs a confirmation. The caller can then
// call again with true, and the token kept from the first call spares the player a second login.
QCoro::Task<FacebookConnectResult> FacebookBindings::Connect(Permissions permissions, bool isConfirmed) {
    if (!co_await LogInAndGetToken(permissions)) co_return {};
    const ServiceReply reply =
        co_await transport_.PostCommand(FacebookConnectCommand(*accessToken_, isConfirmed));
    FacebookConnectResult result = ReadConnection(reply);
    if (!result.successful) co_return result;

    result.requiresConfirm = SafeGetBool(reply.content, "RequiresConfirm");
    if (const Json* user = SafeGetDict(reply.content, "FBMe")) result.me = FacebookUser::Parse(*user);
    // Until the player confirms, neither the profile nor the friends may change here.
    if (!result.requiresConfirm) FinalizeConnect(result);
    co_return result;
}

QCoro::Task<FacebookConnectResult> FacebookBindings::LimitedConnect(SocialNetworkSdk::Profile profile,
                                                                    std::string authToken) {
    const ServiceReply reply =
        co_await transport_.PostCommand(FacebookLimitedSocialConnectCommand(profile, authToken));
    const FacebookConnectResult result = ReadConnection(reply);
    if (result.successful) FinalizeConnect(result);
    else log.Error("Failed to FB connect ", reply.errorCode);
    co_return result;
}

void FacebookBindings::FinalizeConnect(const FacebookConnectResult& result) {
    // The new profile goes in first, because the next step writes the user to whatever profile
    // Me() gives by then. IsConnected reads that same field.
    if (result.newProfile) profiles_.UpdateMyProfile(result.newProfile);
    // A reply that names no user, as the limited one never does, must not undo the link in the new profile.
    if (result.me) profiles_.Me()->snSettings = SocialNetworkSettings{result.me};
    for (const auto& [playerId, profile] : result.newFriends) friends_.AddFriendLocal(profile);
}

// Asks the account's credentials, not accessToken_, so it can be true in a run where no login was
// opened.
bool FacebookBindings::IsLoggedIn() const {
    const auto account = accounts_.ActiveAccount();
    return account && account->GetFirstCredential(Identity::UserAccountCredentialType::FacebookCredentials);
}

QCoro::Task<FacebookLoginResult> FacebookBindings::Login(Permissions permissions) {
    if (!co_await LogInAndGetToken(permissions)) co_return Reported({});
    FacebookLoginResult result = ToLoginResult(
        co_await accounts_.LoginWithFacebook(accessToken_->token, UserIdOf(accessToken_->userId)));
    // After a switch the profile here is still that of the account before, so nothing is linked to
    // it. Otherwise Connect finds the token already held. Its outcome goes into connectResult and
    // doesn't change successful, which speaks for the login alone.
    if (result.successful && !result.didSwitchAccounts)
        result.connectResult = co_await Connect(permissions, true);
    co_return Reported(result);
}

QCoro::Task<FacebookLoginResult> FacebookBindings::LoginLimited(Permissions permissions) {
    if (!co_await LogInAndGetTokenLimited(permissions)) co_return Reported({});
    const auto profile = SocialNetworkSdk::Current().CurrentProfile();
    // The player did log in, so this counts as a failure and not as cancelled.
    if (!profile) co_return Reported({.playerApproved = true});
    const FacebookLoginResult result =
        ToLoginResult(co_await accounts_.LoginWithFacebookLimited(*authToken_, UserIdOf(profile->userId)));
    if (result.successful && !result.didSwitchAccounts) co_await LimitedConnect(*profile, *authToken_);
    co_return Reported(result);
}

// Once a token is held, the permissions of later calls have no effect. A cancelled login leaves it
// empty, so the next call asks again.
QCoro::Task<bool> FacebookBindings::LogInAndGetToken(Permissions permissions) {
    if (!accessToken_)
        accessToken_ = co_await SocialNetworkSdk::Current().LogInWithReadPermissions(permissions);
    co_return accessToken_.has_value();
}

QCoro::Task<bool> FacebookBindings::LogInAndGetTokenLimited(Permissions permissions) {
    const std::string nonce = Text("hollow", GameConstants::AppId);
    if (!authToken_) authToken_ = co_await SocialNetworkSdk::Current().LogInLimited(permissions, nonce);
    co_return authToken_.has_value();
}

QCoro::Task<> FacebookBindings::PromptInvite(std::string text) {
    log.Error("PROMPT INVITE");
    const std::string report = co_await SocialNetworkSdk::Current().AppRequest(text);
    log.Error("GOT RESULT", Redacted(report));
    log.Error("TASK RESOLVED");
}

// Either is enough: the link in the player's profile or the network's credentials on the active
// account.
bool SocialNetworkManager::IsConnected(SocialNetwork network) const {
    switch (network) {
        case SocialNetwork::Facebook: return facebook_.IsConnected() || facebook_.IsLoggedIn();
    }
}

}
