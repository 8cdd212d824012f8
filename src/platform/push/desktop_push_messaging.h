#pragma once

#include <set>
#include <string>

#include "platform/push/push_messaging.h"

namespace Zedoza::Game {

// Each data folder is a device with a token of its own. A test delivers by raising MessageReceived.
class DesktopPushMessaging : public PushMessaging {
public:
    enum class Permission { Granted, WillBeGranted, WillBeDenied };
    Permission PlayersPermission = Permission::Granted;
    bool IsAvailable = true;  // false: every task ends with an error

    bool RegistersOnInit = false;
    int PermissionRequests = 0;
    std::set<std::string> Topics;

    void SetTokenRegistrationOnInit(bool isEnabled) override { RegistersOnInit = isEnabled; }
    QCoro::Task<std::string> GetToken() override;
    QCoro::Task<> RequestPermission() override;
    QCoro::Task<> Subscribe(std::string topic) override;
    QCoro::Task<> Unsubscribe(std::string topic) override;

private:
    void CheckAvailable() const;
};

}
