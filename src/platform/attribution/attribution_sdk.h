#pragma once

#include <QCoroTask>
#include <optional>
#include <string>

#include "platform/sdk.h"

namespace Zedoza::Game {

// What led to the install.
struct AdjustAttribution {
    std::string trackerToken, trackerName, network, campaign, adgroup, creative, clickLabel;
    std::string costType;
    std::optional<double> costAmount;
    std::string costCurrency;
    std::string installReferrer;
};

// What the player said when asked whether adverts may follow them. Android never asks.
enum class TrackingStatus {
    IncorrectPlatform = -2,
    Unavailable,
    NotDetermined,
    Restricted,
    Denied,
    Authorized
};

// The service that learns which advert brought a player, and hears what became of them. Its reports may fail
// with an exception.
class AttributionSdk : public Sdk<AttributionSdk> {
public:
    static std::unique_ptr<AttributionSdk> MakeDesktopForm();

    struct Configuration {
        std::string appToken;
        bool isSandbox = false;
        bool sendsInBackground = false;
        bool readsAdvertisingId = false;  // without the player's consent it must not even look at it
    };
    struct Event {
        std::string identifier;
        std::optional<double> revenue;
        std::string currency, transactionId;
    };
    struct AdRevenue {
        std::string source;
        double revenue = 0;
        std::string currency, network, adUnit, placement;
    };

    virtual void Start(const Configuration&) = 0;  // again after each restart of the game
    // Each change since the start, such as the player's first yes. By then the service has mostly heard of
    // the install, and must get the id for it even so, at once: many play only that day. After a no it gets
    // none.
    virtual void SetReadsAdvertisingId(bool isAllowed) = 0;
    virtual void TrackEvent(const Event&) = 0;
    virtual void TrackAdRevenue(const AdRevenue&) = 0;

    virtual QCoro::Task<std::string> GetDeviceId() = 0;  // the service's own; empty: none
    virtual QCoro::Task<std::optional<AdjustAttribution>> GetAttribution() = 0;
    SdkEvent<const AdjustAttribution&> OnAttributionChanged;  // also when it is first known

    virtual TrackingStatus GetTrackingStatus() const = 0;
    // Shows the system's prompt, if there is one and the player has not answered it yet.
    virtual QCoro::Task<TrackingStatus> RequestTracking() = 0;
};

}
