/*
 * Builds the requests for the "Identity" service from the session, the current device and the
 * caller's arguments; nothing is sent from here. Most functions gather the members of one action
 * and pass them to one of two builders, which start with the device's data and lay the members
 * over it. The upper case builder also adds the app version and both session tokens, while a lower
 * case action has to bring its own version and token. RefreshAccountCommand goes past both
 * builders, so its body says nothing of the device.
 */
#include "services/identity/account_commands.h"

#include "common/guid.h"
#include "runtime/device/device.h"
#include "runtime/game_constants.h"
#include "services/transport/record_reading.h"

namespace Zedoza::Services::Identity {

namespace {

Json Credential(UserAccountCredentialType type, const std::string& key) {
    return {{"credentialType", type}, {"credentialKey", key}};
}

// An email credential needs its password as a third member. A device credential has none: whoever
// holds its key can log in.
Json EmailCredential(const std::string& email, const std::string& password) {
    Json credential = Credential(UserAccountCredentialType::EmailCredentials, email);
    credential["credentialValue"] = password;
    return credential;
}

ServiceCommand Command(const char* action, Json body) {
    return {.service = "Identity", .action = action, .body = std::move(body)};
}

// The older actions spell the members of their bodies in lower case, the newer ones in upper case.

ServiceCommand LowerCaseCommand(const char* action, const Json& members) {
    const Device& device = Device::Current();
    Json body = {
        {"deviceId", device.id}, {"platform", device.ReportedPlatform()}, {"deviceModel", device.model}};
    // Members overwrite device values of the same name, so an action could replace one of them.
    body.update(members);
    return Command(action, std::move(body));
}

ServiceCommand UpperCaseCommand(const char* action, const ServiceSession& session, const Json& members) {
    const Device& device = Device::Current();
    Json body = {{"DeviceId", device.id},
                 {"Platform", device.ReportedPlatform()},
                 {"DeviceModel", device.model},
                 {"AppVersion", session.appVersion}};
    body.update(members);
    // The tokens are set after the update, so the session's own always win over a member of the
    // same name.
    body["GameSessionToken"] = OrNull(session.gameSessionToken);
    body["UserSessionToken"] = OrNull(session.userSessionToken);
    return Command(action, std::move(body));
}

}

ServiceCommand CreateUserAccountCommand(const ServiceSession& session, const std::string& experimentState,
                                        const std::string& email, const std::string& password) {
    Json members = {{"appVersion", session.appVersion}, {"experimentState", experimentState}};
    Json credentials = Json::array();
    // The address decides how many credentials are sent. With one, the list holds the email
    // credential and then the device credential, and a template for the confirming email is named.
    // Without one, the list holds the device credential alone and the password is ignored.
    if (!email.empty()) {
        members["confirmEmailTemplateId"] = Game::GameConstants::ConfirmEmailTemplateId;
        credentials.push_back(EmailCredential(email, password));
    }
    // This key is returned nowhere but in the body, as the last credential. A caller that wants to
    // log in with it later has to take it from there.
    credentials.push_back(Credential(UserAccountCredentialType::DeviceCredentials, NewGuid()));
    members["credentials"] = std::move(credentials);
    members["appId"] = session.appId;
    return LowerCaseCommand("CreateAccount", members);
}

ServiceCommand CreateGameAccountCommand(const ServiceSession& session, const std::string& experimentState) {
    return LowerCaseCommand("CreateGameAccount", {{"sessionToken", OrNull(session.userSessionToken)},
                                                  {"appVersion", session.appVersion},
                                                  {"appId", session.appId},
                                                  {"experimentState", experimentState}});
}

ServiceCommand RefreshAccountCommand(const ServiceSession& session, const std::string& experimentState,
                                     std::int64_t impersonateId) {
    // Built by hand because neither builder is used: adding a member to LowerCaseCommand doesn't
    // change this request.
    Json body = {{"sessionToken", OrNull(session.userSessionToken)},
                 {"appId", session.appId},
                 {"experimentState", experimentState}};
    // Only a positive id is sent. The default 0 and negative ids leave the member out altogether.
    if (impersonateId > 0) body["impersonateId"] = impersonateId;
    return Command("RefreshAccount", std::move(body));
}

ServiceCommand LoginToAccountCommand(const ServiceSession& session, const std::string& deviceKey) {
    // Here the credentials are a single object, not a list as in CreateAccount. No session token
    // goes along, even if the session has one.
    return LowerCaseCommand(
        "Login", {{"credentials", Credential(UserAccountCredentialType::DeviceCredentials, deviceKey)},
                  {"appId", session.appId}});
}

ServiceCommand LoginToAccountCommand(const ServiceSession& session, const std::string& email,
                                     const std::string& password) {
    Json members = Json::object();
    // Without a user session the member is missing, whereas CreateGameAccountCommand always
    // includes it.
    if (!session.userSessionToken.empty()) members["sessionToken"] = session.userSessionToken;
    members["credentials"] = EmailCredential(email, password);
    members["appId"] = session.appId;
    return LowerCaseCommand("Login", members);
}

ServiceCommand DeleteUserAccountCommand(const ServiceSession& session) {
    // No account id is sent: the tokens that UpperCaseCommand adds have to tell whose account is
    // meant. The double braces matter here and below, since {"AppId", id} alone would become a
    // JSON array, which update() refuses with an exception.
    return UpperCaseCommand("DeleteAccount", session, {{"AppId", session.appId}});
}

ServiceCommand AttachEmailCommand(const ServiceSession& session, const std::string& email,
                                  const std::string& password) {
    // A password drawn here appears only in the body and isn't reported to the caller.
    // CreateUserAccountCommand draws none and sends an empty password as it is.
    return LowerCaseCommand(
        "AttachCredentials",
        {{"appId", session.appId},
         {"sessionToken", OrNull(session.userSessionToken)},
         {"credentials", EmailCredential(email, password.empty() ? NewGuid() : password)}});
}

ServiceCommand ResetPasswordCommand(const ServiceSession& session, const std::string& email) {
    // Takes no session token, so the request can be made for a player who isn't logged in.
    // ResetPasswordResult has a hash and a token, the same pair of names that
    // ChangePasswordWithTokenCommand asks for.
    return LowerCaseCommand("ResetPassword",
                            {{"appId", session.appId}, {"email", email}, {"deepLink", true}});
}

ServiceCommand ChangePasswordWithTokenCommand(const ServiceSession& session, const std::string& token,
                                              const std::string& hash, const std::string& newPassword) {
    Json members = Json::object();
    // This is the login session's token, not the parameter called token, which goes out under its
    // own name. It is optional, as the change can also be asked for while logged out.
    if (!session.userSessionToken.empty()) members["sessionToken"] = session.userSessionToken;
    members.update({{"token", token}, {"hash", hash}, {"password", newPassword}, {"appId", session.appId}});
    return LowerCaseCommand("ChangePasswordWithToken", members);
}

// Both Facebook actions send these same members and differ only in the action's name, so a change
// here reaches both.
static Json FacebookLogin(const ServiceSession& session, const std::string& authToken,
                          std::int64_t facebookUserId) {
    return {{"AppId", session.appId}, {"AuthToken", authToken}, {"FacebookUserId", facebookUserId}};
}

ServiceCommand FacebookAccountConnectCommand(const ServiceSession& session, const std::string& authToken,
                                             std::int64_t facebookUserId) {
    return UpperCaseCommand("FacebookConnect", session, FacebookLogin(session, authToken, facebookUserId));
}

ServiceCommand FacebookLimitedConnectCommand(const ServiceSession& session, const std::string& authToken,
                                             std::int64_t facebookUserId) {
    return UpperCaseCommand("FacebookConnectLimited", session,
                            FacebookLogin(session, authToken, facebookUserId));
}

ServiceCommand AppleAccountConnectCommand(const ServiceSession& session, const std::string& authToken) {
    return UpperCaseCommand("AppleConnect", session, {{"AppId", session.appId}, {"AuthToken", authToken}});
}

ServiceCommand GoogleAccountConnectCommand(const ServiceSession& session, const std::string& authToken,
                                           const std::string& authCode) {
    return UpperCaseCommand("GoogleConnect", session,
                            {{"AppId", session.appId}, {"AuthToken", authToken}, {"AuthCode", authCode}});
}

ServiceCommand BindAdjustIdToPlayerCommand(const ServiceSession& session, const std::string& adId) {
    // The player isn't among the arguments: the tokens added by UpperCaseCommand are what links
    // the id to one.
    return UpperCaseCommand("BindAdId", session, {{"AdId", adId}});
}

ServiceCommand BindAdvertisingIdToPlayerCommand(const ServiceSession& session,
                                                const std::string& advertisingId) {
    return UpperCaseCommand("BindAdvertisingId", session, {{"AdvertisingId", advertisingId}});
}

}
