/*
 * Decides which account and which player of this game the device uses, and keeps both in step with
 * the identity service and the storage. Identify has to run first: it loads localAccountState_,
 * which later methods change and save whole. Account replies pass through PostCommand, which turns
 * them into objects, and a result comes into use in UpdateActiveGameAccount, which also writes the
 * storage. RenewSession alone swaps both active pointers without writing. Requests suspend the
 * coroutines, so members can change between two steps.
 */
#include "services/identity/user_account_manager.h"

#include <stdexcept>

#include "runtime/configuration/dictionary_extensions.h"
#include "runtime/logging/logger.h"
#include "services/identity/account_commands.h"
#include "services/identity/user_account_storage_driver.h"

namespace Zedoza::Services::Identity {

using namespace DictionaryExtensions;

static const Logger log("Zedoza.Services.Identity.UserAccountManager");

UserAccountManager::UserAccountManager(std::unique_ptr<IUserAccountStorageDriver> localStorage,
                                       std::int64_t appId, std::string appVersion,
                                       std::string experimentState)
    : localStorage_(std::move(localStorage)),
      appId_(appId),
      appVersion_(std::move(appVersion)),
      experimentState_(std::move(experimentState)) {}

UserAccountManager::~UserAccountManager() = default;

// A snapshot: it has to be taken again after an account is activated or renewed. Without an active
// account or player the token concerned is empty.
ServiceSession UserAccountManager::Session() const {
    return {.appId = appId_,
            .appVersion = appVersion_,
            .gameSessionToken = activeGameAccount_ ? activeGameAccount_->sessionToken : "",
            .userSessionToken = activeAccount_ ? activeAccount_->sessionToken : ""};
}

QCoro::Task<std::optional<ServiceSession>> UserAccountManager::RenewSession() {
    // Holding the pointer, not only the id, lets the check below notice whether another login has
    // put new accounts in use while the request was under way. Even the same player counts as a
    // change then, for activation brings a new object, and this older reply is dropped.
    const auto before = activeGameAccount_;
    if (!before) co_return std::nullopt;
    const AccountResult login = co_await LoginWithDeviceKey();
    const auto player = login.successful && login.updatedUserAccount
                            ? GetGameAccountById(login.updatedUserAccount, before->gameAccountId)
                            : nullptr;
    if (!player || activeGameAccount_ != before) {
        log.Error("No new session for game account ", before->gameAccountId, " ", login.errorCode);
        co_return std::nullopt;
    }
    // Neither localAccountState_ nor the storage learns of the new tokens here. If the next start
    // finds the stored token expired or refused, RecoverUserAccount gets another.
    activeAccount_ = login.updatedUserAccount;
    activeGameAccount_ = player;
    co_return Session();
}

QCoro::Task<IdentifyUserResult> UserAccountManager::Identify(bool createAnonymousAccount) {
    localAccountState_ = localStorage_->LoadUserAccount().value_or(LocalUserAccountState{});
    if (localAccountState_.knownUserAccounts.empty())
        co_return createAnonymousAccount ? co_await MakeAccount() : IdentifyUserResult{};
    const UserAccount* const active = localAccountState_.FindActiveUserAccount();
    if (!active)
        co_return IdentifyUserResult{.resultCode = IdentifyUserResultCode::HasUserAccountButNoneActive};

    // Copied before the first request, since trying a lost account can alter localAccountState_,
    // both its accounts and, through ReconcileGameAccounts, the player remembered for this game.
    // The attempt below must start from what the device knew at first.
    const UserAccount known = *active;
    const std::int64_t gameAccountId = localAccountState_.FindActiveGameAccount(appId_);
    if (const auto found = co_await FindLostAccount()) co_return *found;
    const IdentifyUserResult result = co_await IdentifyKnownUser(known, gameAccountId);
    // A deleted or banned account has a code of its own.
    if (result.errorCode != UserAccountErrorCodes::AccountNotFound || !createAnonymousAccount)
        co_return result;
    log.Error("The service doesn't know account ", known.userAccountId, ", making a new one");
    // Noted before MakeAccount, whose save then writes the entry along with the new account. Say
    // account 7 with player 41 is unknown to the service: {7, 41} is stored, and at later starts
    // FindLostAccount tries it before the account in use.
    localAccountState_.lostAccounts.push_back({known.userAccountId, gameAccountId});
    co_return co_await MakeAccount();
}

// A service that has lost accounts may find them again.
QCoro::Task<std::optional<IdentifyUserResult>> UserAccountManager::FindLostAccount() {
    // A copy, because other methods clear the member's list and may do so while a request here is
    // suspended.
    const auto lostAccounts = localAccountState_.lostAccounts;
    for (const auto& lost : lostAccounts) {
        const UserAccount* const account = localAccountState_.FindUserAccount(lost.userAccountId);
        if (!account) continue;
        const IdentifyUserResult result = co_await IdentifyKnownUser(*account, lost.gameAccountId);
        if (result.resultCode == IdentifyUserResultCode::ActiveAccount) co_return result;
    }
    co_return std::nullopt;
}

QCoro::Task<IdentifyUserResult> UserAccountManager::MakeAccount() {
    activeAccount_ = nullptr;
    const AccountResult created =
        co_await PostCommand(CreateUserAccountCommand(Session(), experimentState_, "", ""));
    if (!created.successful) co_return IdentifyUserResult{.errorCode = created.errorCode};
    // Has to be asked before UpdateActiveGameAccount makes the new player the remembered one. With
    // 41 remembered and 57 created, HandOverSave gets (41, 57); if no player is remembered the
    // answer is 0 and there is no save to pass on.
    const std::int64_t predecessor = localAccountState_.FindActiveGameAccount(appId_);
    if (predecessor && created.newGameAccount)
        HandOverSave(predecessor, created.newGameAccount->gameAccountId);
    UpdateActiveGameAccount(created.updatedUserAccount, created.newGameAccount);
    co_return IdentifyUserResult{.activeAccount = activeAccount_, .activeGameAccount = activeGameAccount_};
}

QCoro::Task<IdentifyUserResult> UserAccountManager::IdentifyKnownUser(UserAccount known,
                                                                      std::int64_t gameAccountId) {
    const auto failure = [](std::int32_t errorCode) {
        return IdentifyUserResult{.resultCode = IdentifyUserResultCode::ErrorOccurred,
                                  .errorCode = errorCode};
    };
    // Set before the service has agreed, because Session(), the recovery and the confirmation all
    // read the account from here. activeGameAccount_ follows only in UpdateActiveGameAccount.
    activeAccount_ = std::make_shared<UserAccount>(std::move(known));

    if (activeAccount_->sessionToken.empty() || activeAccount_->TokenExpired())
        if (const std::int32_t errorCode = co_await RecoverUserAccount()) co_return failure(errorCode);
    ReconcileGameAccounts();

    AccountResult confirmed = co_await ConfirmAccount(gameAccountId);
    // There is one retry only: the second ConfirmAccount sends the token that RecoverUserAccount
    // has just put into activeAccount_, and if that is refused too, the error goes to the caller.
    if (confirmed.errorCode == UserAccountErrorCodes::InvalidUserSessionToken ||
        confirmed.errorCode == UserAccountErrorCodes::ExpiredUserSessionToken) {
        // The service knows better than the device, whose clock may be wrong.
        if (const std::int32_t errorCode = co_await RecoverUserAccount()) co_return failure(errorCode);
        confirmed = co_await ConfirmAccount(gameAccountId);
    }
    if (!confirmed.successful) co_return IdentifyUserResult{.errorCode = confirmed.errorCode};
    if (!confirmed.newGameAccount)
        co_return IdentifyUserResult{.errorCode = UserAccountErrorCodes::ResponseParseError};

    // In an ordinary start both ids are equal and the save stays where it is. They differ when a
    // lost account is found again: with player 57 in use and {7, 41} lost, the save of 57 goes to
    // the confirmed player of account 7, so that the progress made meanwhile follows.
    const std::int64_t predecessor = localAccountState_.FindActiveGameAccount(appId_);
    if (predecessor != gameAccountId) HandOverSave(predecessor, confirmed.newGameAccount->gameAccountId);
    UpdateActiveGameAccount(confirmed.updatedUserAccount, confirmed.newGameAccount);
    co_return IdentifyUserResult{.resultCode = IdentifyUserResultCode::ActiveAccount,
                                 .activeAccount = activeAccount_,
                                 .activeGameAccount = activeGameAccount_,
                                 .playerOverrides = confirmed.playerOverrides};
}

// Logs in again with the device's key. Answers what went wrong, 0 for nothing.
QCoro::Task<std::int32_t> UserAccountManager::RecoverUserAccount() {
    log.Error("A session token for active account ", activeAccount_->userAccountId,
              " was not found or was expired, attempting to recover");
    const AccountResult recovered = co_await LoginWithDeviceKey();
    if (!recovered.successful) co_return recovered.errorCode;
    if (!recovered.updatedUserAccount) co_return UserAccountErrorCodes::ResponseParseError;
    activeAccount_ = recovered.updatedUserAccount;
    co_return UserAccountErrorCodes::OK;
}

// Needs activeAccount_ to be set. It leaves that member as it is, since the callers differ:
// RecoverUserAccount adopts the account at once, while RenewSession first checks that the account
// still holds the same player.
QCoro::Task<AccountResult> UserAccountManager::LoginWithDeviceKey() {
    const auto* credentials =
        activeAccount_->GetFirstCredential(UserAccountCredentialType::DeviceCredentials);
    if (!credentials) {
        log.Error("No device credentials found, looking for unknown credentials for legacy reasons");
        credentials = activeAccount_->GetFirstCredential(UserAccountCredentialType::UnknownCredentialType);
    }
    if (!credentials) {
        log.Error("No suitable credentials found to reconnect to user account");
        co_return AccountResult{{.errorCode = UserAccountErrorCodes::AccountRecoveryFailed}};
    }
    co_return co_await PostCommand(LoginToAccountCommand(Session(), credentials->credentialKey));
}

// Adds missing players and never replaces one, because try_emplace leaves a present key alone.
// With app 3 remembered as player 41 and an account that lists 3 as 57 and 5 as 60, the map ends
// with 41 for 3 and 60 for 5. The next save stores the result.
void UserAccountManager::ReconcileGameAccounts() {
    for (const GameAccount& account : activeAccount_->gameAccounts) {
        const bool isNew =
            localAccountState_.activeGameAccounts.try_emplace(account.appId, account.gameAccountId).second;
        if (isNew) log.Error("Local game state didn't know about ", account.appId, " adding it");
    }
}

// Renews the session, and joins the game if the account never played it.
QCoro::Task<AccountResult> UserAccountManager::ConfirmAccount(std::int64_t gameAccountId) {
    if (!GetGameAccountByAppId(activeAccount_, appId_))
        co_return co_await PostCommand(CreateGameAccountCommand(Session(), experimentState_));

    AccountResult refreshed = co_await PostCommand(RefreshAccountCommand(Session(), experimentState_));
    if (!refreshed.successful) co_return refreshed;
    // An account with id 0 counts as a missing one. The result then gets a copy of the known
    // account, so that callers needn't tell the two cases apart.
    if (!refreshed.updatedUserAccount || !refreshed.updatedUserAccount->userAccountId) {  // nothing new
        refreshed.updatedUserAccount = std::make_shared<UserAccount>(*activeAccount_);
        refreshed.newGameAccount = GetGameAccountByAppId(refreshed.updatedUserAccount, appId_);
    }
    // Of several players of this game, the one used last.
    if (const auto account = GetGameAccountById(refreshed.updatedUserAccount, gameAccountId))
        refreshed.newGameAccount = account;
    co_return refreshed;
}

QCoro::Task<AccountResult> UserAccountManager::PostCommand(ServiceCommand command) {
    const std::string action = command.action;
    const ServiceReply reply = co_await Services::PostCommand(std::move(command));
    AccountResult result{reply};
    result.isNewAccount = SafeGetBool(reply.content, "NewAccount");
    result.playerOverrides = SafeGetString(reply.content, "overrides");

    // An answer without an account is legitimate and keeps the reply's own success flag; callers
    // that need an account check updatedUserAccount. Only an account that isn't an object turns
    // the result into a parse error.
    const auto account = reply.content.find("Account");
    if (account == reply.content.end() || account->is_null()) co_return result;
    if (!account->is_object()) {
        log.Error("Failed to parse response for action ", action);
        co_return AccountResult{{.errorCode = UserAccountErrorCodes::ResponseParseError}};
    }
    result.updatedUserAccount = std::make_shared<UserAccount>(UserAccount::Parse(*account));
    // Gaps are filled only from the same account. After a switch, tokens and credentials of the
    // previous person must not end up in the new one.
    if (activeAccount_ && activeAccount_->userAccountId == result.updatedUserAccount->userAccountId)
        result.updatedUserAccount->FillFrom(*activeAccount_);
    result.newGameAccount = GetGameAccountByAppId(result.updatedUserAccount, appId_);
    co_return result;
}

QCoro::Task<AccountResult> UserAccountManager::PostAndActivate(ServiceCommand command) {
    AccountResult result = co_await PostCommand(std::move(command));
    if (!result.successful || !result.updatedUserAccount) co_return result;
    // Compared before UpdateActiveGameAccount replaces activeAccount_, after which the ids would
    // always match.
    result.didSwitchAccounts =
        !activeAccount_ || activeAccount_->userAccountId != result.updatedUserAccount->userAccountId;
    // Cleared before the save in UpdateActiveGameAccount, so the empty list is stored too.
    // Otherwise the next Identify would try the lost accounts first and could lead the player away
    // from the chosen one.
    if (result.didSwitchAccounts) localAccountState_.lostAccounts.clear();  // the player has chosen this one
    UpdateActiveGameAccount(result.updatedUserAccount, result.newGameAccount);
    co_return result;
}

// A switch means that the login belonged to another account and counts as a login; otherwise the
// success counts as a sign-up. The method is a view and has to outlive the request, as the string
// literals passed below do.
QCoro::Task<AccountResult> UserAccountManager::Connect(ServiceCommand command, std::string_view method) {
    AccountResult result = co_await PostAndActivate(std::move(command));
    if (result.successful) (result.didSwitchAccounts ? TrackLogin : TrackSignUp)(method);
    co_return result;
}

void UserAccountManager::UpdateActiveGameAccount(std::shared_ptr<UserAccount> userAccount,
                                                 std::shared_ptr<GameAccount> gameAccount) {
    // Both checks come before the first change, so a throw here leaves memory and storage as they
    // were.
    if (!userAccount || !gameAccount)
        throw std::runtime_error("The identity service answered no account for this game");
    if (userAccount->sessionToken.empty())
        throw std::runtime_error("Tried to update using an invalid session token");
    localAccountState_.Activate(*userAccount, *gameAccount);
    activeAccount_ = std::move(userAccount);
    activeGameAccount_ = std::move(gameAccount);
    localStorage_->SaveUserAccount(localAccountState_);
}

// Unlike MakeAccount this keeps activeAccount_, so the request carries the current user token, and
// lostAccounts isn't cleared. A success without an account for this game makes
// UpdateActiveGameAccount throw.
QCoro::Task<AccountResult> UserAccountManager::CreateUserAccount(std::string email, std::string password) {
    AccountResult created =
        co_await PostCommand(CreateUserAccountCommand(Session(), experimentState_, email, password));
    if (created.successful) UpdateActiveGameAccount(created.updatedUserAccount, created.newGameAccount);
    co_return created;
}

QCoro::Task<AccountResult> UserAccountManager::LoginToUserAccount(std::string email, std::string password) {
    const AccountResult result = co_await PostAndActivate(LoginToAccountCommand(Session(), email, password));
    if (result.successful) TrackLogin("email");
    co_return result;
}

QCoro::Task<AccountResult> UserAccountManager::AttachEmail(std::string email, std::string password) {
    const AccountResult result = co_await PostAndActivate(AttachEmailCommand(Session(), email, password));
    if (result.successful) TrackSignUp("email");
    co_return result;
}

QCoro::Task<AccountResult> UserAccountManager::ChangePasswordWithToken(std::string token, std::string hash,
                                                                       std::string password) {
    return PostAndActivate(ChangePasswordWithTokenCommand(Session(), token, hash, password));
}

QCoro::Task<AccountResult> UserAccountManager::LoginWithFacebook(std::string authToken,
                                                                 std::int64_t facebookUserId) {
    return Connect(FacebookAccountConnectCommand(Session(), authToken, facebookUserId), "facebook");
}

QCoro::Task<AccountResult> UserAccountManager::LoginWithFacebookLimited(std::string authToken,
                                                                        std::int64_t facebookUserId) {
    return Connect(FacebookLimitedConnectCommand(Session(), authToken, facebookUserId), "facebook");
}

QCoro::Task<AccountResult> UserAccountManager::ConnectWithApple(std::string authToken) {
    return Connect(AppleAccountConnectCommand(Session(), authToken), "apple");
}

QCoro::Task<AccountResult> UserAccountManager::ConnectWithGoogle(std::string authToken,
                                                                 std::string authCode) {
    return PostAndActivate(GoogleAccountConnectCommand(Session(), authToken, authCode));
}

QCoro::Task<ResetPasswordResult> UserAccountManager::SendEmailRecovery(std::string email) {
    log.Error("Sending an email to whoever forgot the password");
    const ServiceReply reply = co_await Services::PostCommand(ResetPasswordCommand(Session(), email));
    if (!reply.successful) {
        log.Error("Reset password was not successful ", reply.errorCode);
        // Nobody learns here whether the address belongs to an account.
        co_return ResetPasswordResult{{.errorCode = UserAccountErrorCodes::OK}};
    }
    co_return ResetPasswordResult{reply, SafeGetString(reply.content, "Hash"),
                                  SafeGetString(reply.content, "Token")};
}

QCoro::Task<BaseResponse> UserAccountManager::DeleteUserAccount() {
    const BaseResponse deleted = co_await Services::PostCommand(DeleteUserAccountCommand(Session()));
    if (deleted.successful) log.Error("Account delete successfully");
    // An account that was already deleted counts as gone too. The active pointers and the stored
    // account stay; DangerFlushLocalIdentity deletes the stored one.
    const bool isGone = deleted.successful || deleted.errorCode == UserAccountErrorCodes::AccountDeleted;
    if (isGone && !localAccountState_.lostAccounts.empty()) {  // whoever wants to go doesn't want to be found
        localAccountState_.lostAccounts.clear();
        localStorage_->SaveUserAccount(localAccountState_);
    }
    co_return deleted;
}

QCoro::Task<BaseResponse> UserAccountManager::BindAdjustId(std::string adId) {
    co_return co_await Services::PostCommand(BindAdjustIdToPlayerCommand(Session(), adId));
}

QCoro::Task<BaseResponse> UserAccountManager::BindAdvertisingId(std::string advertisingId) {
    co_return co_await Services::PostCommand(BindAdvertisingIdToPlayerCommand(Session(), advertisingId));
}

// Only the storage is emptied. The accounts in memory stay in use, and a later
// UpdateActiveGameAccount would write the remembered state back, so the device is rid of them only
// if the game restarts first.
void UserAccountManager::DangerFlushLocalIdentity() { localStorage_->DeleteLocalState(); }

void UserAccountManager::LogLoginCompleted(bool isSuccessful, Game::StatsProps props) {
    Game::Stats::Count(
        isSuccessful ? Game::StatsAction::auth_login_succeeded : Game::StatsAction::auth_login_failed,
        std::move(props));
}

}
