#pragma once

#include <QCoroTask>
#include <optional>
#include <string>

#include "platform/sdk.h"

namespace Zedoza::Game {

struct PushMessage {
    struct Notification {
        std::string title;
        std::string body;
    };
    std::optional<Notification> notification;  // none: it brings only data
};

// The service that carries the backend's notifications to this device. Whatever is asked of it may fail with
// an exception.
class PushMessaging : public Sdk<PushMessaging> {
public:
    static std::unique_ptr<PushMessaging> MakeDesktopForm();

    virtual void SetTokenRegistrationOnInit(bool isEnabled) = 0;
    // What the backend addresses the device by; empty while the player hasn't allowed it.
    virtual QCoro::Task<std::string> GetToken() = 0;
    // Ends when the player has answered. Only a token tells that it was a yes.
    virtual QCoro::Task<> RequestPermission() = 0;

    virtual QCoro::Task<> Subscribe(std::string topic) = 0;
    virtual QCoro::Task<> Unsubscribe(std::string topic) = 0;

    SdkEvent<const std::string&> TokenReceived;  // the first one, and each that renews it
    SdkEvent<const PushMessage&> MessageReceived;
};

}
