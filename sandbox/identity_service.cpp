/*
 * Answers the account requests of clients. Answer looks the action up in a table and calls its
 * method, which finds the account by device key or by session token and refuses one that is
 * deleted or whose session doesn't pass. The actions that let a player in all end in Welcome,
 * which completes the account, saves it and sends it whole. Handlers read fields with at(), so a
 * missing one leaves as an exception and not as a Failure.
 */
#include "sandbox/identity_service.h"

#include <algorithm>
#include <string_view>

#include "sandbox/accounts.h"
#include "sandbox/behaviour.h"
#include "sandbox/reply.h"
#include "sandbox/secret.h"
#include "sandbox/storage_service.h"

namespace Zedoza::Sandbox {

namespace {

// Thirty days, counted anew from each Welcome, so a client that refreshes in time keeps its
// session.
constexpr std::int64_t SessionSeconds = 30 * 24 * 60 * 60;
constexpr int DeviceCredentials = 1;

// Clients replace their copy of the account by this one, so it is always whole.
Json Describe(const Account& account) {
    // An explicit array, since a default Json is null and would be sent as such if there were no
    // game accounts.
    Json gameAccounts = Json::array();
    for (const GameAccount& each : account.gameAccounts)
        gameAccounts.push_back(
            {{"GameAccountId", each.id}, {"AppId", each.appId}, {"sessionToken", each.sessionToken}});
    const Json credential = {{"credentialId", 1},
                             {"credentialType", DeviceCredentials},
                             {"credentialKey", account.deviceKey},
                             {"verified", true}};
    // Json::array keeps the single credential in a list; plain braces around one value may be read
    // as the value itself.
    return {{"AccountId", account.id},
            {"sessionToken", account.sessionToken},
            {"sessionTokenExpires", account.sessionTokenExpires},
            {"gameAccounts", gameAccounts},
            {"credentials", Json::array({credential})}};
}

}

Json IdentityService::Answer(const std::string& action, const Json& request) {
    // Pairs an action's name in the request with the method that answers it.
    struct Action {
        std::string_view name;
        Json (IdentityService::*answer)(const Json& request);
    };
    // CreateGameAccount needs no method of its own: RefreshAccount goes through Welcome, which
    // adds the game account if the application has none yet.
    constexpr Action actions[] = {
        {"CreateAccount", &IdentityService::CreateAccount},
        {"CreateGameAccount", &IdentityService::RefreshAccount},
        {"Login", &IdentityService::Login},
        {"RefreshAccount", &IdentityService::RefreshAccount},
        {"BindAdId", &IdentityService::BindAdvertisingId},
        {"BindAdvertisingId", &IdentityService::BindAdvertisingId},
        {"DeleteAccount", &IdentityService::DeleteAccount},
    };
    const auto found = std::ranges::find(actions, action, &Action::name);
    if (found == std::end(actions)) return Failure(ErrorCode::UnreadableRequest);
    return (this->*found->answer)(request);
}

// Here the credentials are a list, and if it holds several device keys the last one counts. The
// application's id is read before an account is added, so a request without it leaves nothing
// behind.
Json IdentityService::CreateAccount(const Json& request) {
    std::string deviceKey;
    for (const Json& credential : request.at("credentials")) {
        // No mail leaves this machine, so no address can be confirmed.
        if (credential.at("credentialType") != DeviceCredentials) return Failure(ErrorCode::InvalidEmail);
        deviceKey = credential.at("credentialKey");
    }
    if (deviceKey.empty()) return Failure(ErrorCode::UnreadableRequest);
    const std::int64_t appId = request.at("appId");

    // A client that missed the reply asks again with the same key.
    Account* account = accounts_.FindByDeviceKey(deviceKey);
    if (!account) account = &accounts_.Add(deviceKey);
    // A deleted account keeps its device key, so the same device is refused and doesn't get a new
    // account.
    if (account->isDeleted) return Failure(ErrorCode::AccountDeleted);
    return Welcome(*account, appId);
}

// Unlike in CreateAccount, the credentials are a single object here.
Json IdentityService::Login(const Json& request) {
    const Json& credential = request.at("credentials");
    if (credential.at("credentialType") != DeviceCredentials) return Failure(ErrorCode::UnknownEmail);
    Account* account = accounts_.FindByDeviceKey(credential.at("credentialKey"));
    if (!account) return Failure(ErrorCode::AccountNotFound);
    if (account->isDeleted) return Failure(ErrorCode::AccountDeleted);
    // Read before the token changes: a request without the id throws while the old token still
    // stands.
    const std::int64_t appId = request.at("appId");
    // Each login replaces the token, and Welcome saves it. CreateAccount and RefreshAccount leave
    // the token as it is.
    account->sessionToken = NewSecret();
    return Welcome(*account, appId);
}

Json IdentityService::RefreshAccount(const Json& request) {
    Account* account = accounts_.FindByToken(request.at("sessionToken"));
    // The refusal must return before the account is dereferenced below.
    if (const auto refusal = CheckSession(account, behaviour_.Now())) return Failure(*refusal);
    return Welcome(*account, request.at("appId"));
}

Json IdentityService::BindAdvertisingId(const Json& request) {
    const Account* account = accounts_.FindByToken(request.at("UserSessionToken"));
    if (const auto refusal = CheckSession(account, behaviour_.Now())) return Failure(*refusal);
    return Success();  // there is nobody here to tell the id to
}

Json IdentityService::DeleteAccount(const Json& request) {
    Account* account = accounts_.FindByToken(request.at("UserSessionToken"));
    if (const auto refusal = CheckSession(account, behaviour_.Now())) return Failure(*refusal);
    // Only the stored data goes. The account itself stays, marked, so that later logins can be
    // answered with AccountDeleted.
    for (const GameAccount& each : account->gameAccounts) storage_.Forget(each.id);
    account->isDeleted = true;
    accounts_.Save();
    return Success();
}

// The order matters: the game account and the expiry come before Save and Describe, so what the
// client receives is what was stored. A second call for the same application adds no second game
// account.
Json IdentityService::Welcome(Account& account, std::int64_t appId) {
    if (std::ranges::find(account.gameAccounts, appId, &GameAccount::appId) == account.gameAccounts.end())
        accounts_.AddGameAccount(account, appId);
    account.sessionTokenExpires = behaviour_.Now().UnixSeconds() + SessionSeconds;
    accounts_.Save();

    Json reply = Success();
    reply["overrides"] = "";
    reply["Account"] = Describe(account);
    return reply;
}

}
