#pragma once

#include <cstdint>
#include <string>

#include "services/identity/user_account.h"
#include "services/transport/service_command.h"
#include "services/transport/service_session.h"

// The requests that the identity service knows.
namespace Zedoza::Services::Identity {

// An empty address makes an anonymous account. Each call draws a new device key, by which the device can log
// in again.
ServiceCommand CreateUserAccountCommand(const ServiceSession& session, const std::string& experimentState,
                                        const std::string& email, const std::string& password);
ServiceCommand CreateGameAccountCommand(const ServiceSession& session, const std::string& experimentState);
// With the id of another account, the service is asked to answer with that one.
ServiceCommand RefreshAccountCommand(const ServiceSession& session, const std::string& experimentState,
                                     std::int64_t impersonateId = 0);
ServiceCommand LoginToAccountCommand(const ServiceSession& session, const std::string& deviceKey);
ServiceCommand LoginToAccountCommand(const ServiceSession& session, const std::string& email,
                                     const std::string& password);
ServiceCommand DeleteUserAccountCommand(const ServiceSession& session);

// Without a password the account gets one that nobody knows.
ServiceCommand AttachEmailCommand(const ServiceSession& session, const std::string& email,
                                  const std::string& password);
ServiceCommand ResetPasswordCommand(const ServiceSession& session, const std::string& email);
ServiceCommand ChangePasswordWithTokenCommand(const ServiceSession& session, const std::string& token,
                                              const std::string& hash, const std::string& newPassword);

ServiceCommand FacebookAccountConnectCommand(const ServiceSession& session, const std::string& authToken,
                                             std::int64_t facebookUserId);
ServiceCommand FacebookLimitedConnectCommand(const ServiceSession& session, const std::string& authToken,
                                             std::int64_t facebookUserId);
ServiceCommand AppleAccountConnectCommand(const ServiceSession& session, const std::string& authToken);
ServiceCommand GoogleAccountConnectCommand(const ServiceSession& session, const std::string& authToken,
                                           const std::string& authCode);

ServiceCommand BindAdjustIdToPlayerCommand(const ServiceSession& session, const std::string& adId);
ServiceCommand BindAdvertisingIdToPlayerCommand(const ServiceSession& session,
                                                const std::string& advertisingId);

}
