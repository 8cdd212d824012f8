#pragma once

#include <QCoroTask>
#include <cstdint>
#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <string_view>

#include "runtime/logging/stats.h"
#include "services/identity/account_results.h"
#include "services/identity/local_user_account_state.h"
#include "services/transport/service_session.h"

namespace Zedoza::Services {
struct ServiceCommand;
}

namespace Zedoza::Services::Identity {

class IUserAccountStorageDriver;

// The client of the identity service. Knows who plays, and keeps the login on the device.
class UserAccountManager {
public:
    UserAccountManager(std::unique_ptr<IUserAccountStorageDriver> localStorage, std::int64_t appId,
                       std::string appVersion, std::string experimentState);
    ~UserAccountManager();

    // Finds the device's account and its player of this game, or makes them. Throws a FileError when the
    // device can't remember them.
    QCoro::Task<IdentifyUserResult> Identify(bool createAnonymousAccount = true);

    std::shared_ptr<UserAccount> ActiveAccount() const { return activeAccount_; }
    std::shared_ptr<GameAccount> ActiveGameAccount() const { return activeGameAccount_; }
    ServiceSession Session() const;  // what the other services ask for
    // After the service has ended it in the midst of a run. Another one is for the same player, or there is
    // none: the device's key may lead elsewhere by now.
    QCoro::Task<std::optional<ServiceSession>> RenewSession();

    // Asked to make one player's save that of the heir, before the device remembers who plays now.
    std::function<void(std::int64_t gameAccountId, std::int64_t heirId)> HandOverSave = [](auto, auto) {};

    // These put another account in use if the login belongs to one. Their callers then restart the game.
    // Waits for a sign-in by e-mail.
    QCoro::Task<AccountResult> LoginToUserAccount(std::string email, std::string password);
    QCoro::Task<AccountResult> ChangePasswordWithToken(std::string token, std::string hash,
                                                       std::string password);
    QCoro::Task<AccountResult> LoginWithFacebook(std::string authToken, std::int64_t facebookUserId);
    // Waits for a phone that limits tracking.
    QCoro::Task<AccountResult> LoginWithFacebookLimited(std::string authToken, std::int64_t facebookUserId);
    QCoro::Task<AccountResult> ConnectWithApple(std::string authToken);  // waits for a sign-in with Apple
    // Waits for a sign-in with Google.
    QCoro::Task<AccountResult> ConnectWithGoogle(std::string authToken, std::string authCode);

    // Waits for a sign-in by e-mail, like the next two.
    QCoro::Task<AccountResult> CreateUserAccount(std::string email = {}, std::string password = {});
    QCoro::Task<AccountResult> AttachEmail(std::string email, std::string password);
    QCoro::Task<ResetPasswordResult> SendEmailRecovery(std::string email);
    QCoro::Task<BaseResponse> DeleteUserAccount();
    QCoro::Task<BaseResponse> BindAdjustId(std::string adId);
    QCoro::Task<BaseResponse> BindAdvertisingId(std::string advertisingId);

    // The device forgets its account. After a restart it gets a new one.
    void DangerFlushLocalIdentity();

    // Advertising hears of each login and each sign-up with its method, such as "email".
    std::function<void(std::string_view method)> TrackLogin = [](std::string_view) {};
    std::function<void(std::string_view method)> TrackSignUp = [](std::string_view) {};
    static void LogLoginCompleted(bool isSuccessful, Game::StatsProps props);

private:
    // With the player of this game that was used last, 0 for none.
    QCoro::Task<IdentifyUserResult> IdentifyKnownUser(UserAccount known, std::int64_t gameAccountId);
    QCoro::Task<std::optional<IdentifyUserResult>> FindLostAccount();
    QCoro::Task<IdentifyUserResult> MakeAccount();
    void ReconcileGameAccounts();
    QCoro::Task<std::int32_t> RecoverUserAccount();
    QCoro::Task<AccountResult> LoginWithDeviceKey();
    QCoro::Task<AccountResult> ConfirmAccount(std::int64_t gameAccountId);

    QCoro::Task<AccountResult> PostCommand(ServiceCommand command);
    QCoro::Task<AccountResult> PostAndActivate(ServiceCommand command);
    QCoro::Task<AccountResult> Connect(ServiceCommand command, std::string_view method);
    // Puts the accounts in use and remembers them. Throws when the game couldn't be played with them.
    void UpdateActiveGameAccount(std::shared_ptr<UserAccount> userAccount,
                                 std::shared_ptr<GameAccount> gameAccount);

    std::unique_ptr<IUserAccountStorageDriver> localStorage_;
    std::int64_t appId_;
    std::string appVersion_;
    std::string experimentState_;  // JSON
    LocalUserAccountState localAccountState_;
    std::shared_ptr<UserAccount> activeAccount_;
    std::shared_ptr<GameAccount> activeGameAccount_;
};

}
