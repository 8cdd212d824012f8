#pragma once

#include "platform/attribution/attribution_sdk.h"
#include "platform/sdk_journal.h"

namespace Zedoza::Game {

class DesktopAttributionSdk : public AttributionSdk {
public:
    std::optional<AdjustAttribution> Known;  // at the start; none for an install that nobody claims
    void Attribute(const AdjustAttribution& attribution);  // the service has found out just now

    TrackingStatus Tracking = TrackingStatus::IncorrectPlatform;  // NotDetermined: a device that asks
    bool AllowsTracking = true;                                   // the player's answer then

    // "start", "consent_given", "consent_withdrawn", "ad_revenue", and each event by its identifier
    SdkJournal Journal{"attribution"};

    void Start(const Configuration&) override;
    void SetReadsAdvertisingId(bool isAllowed) override {
        Journal.Write(isAllowed ? "consent_given" : "consent_withdrawn");
    }
    void TrackEvent(const Event&) override;
    void TrackAdRevenue(const AdRevenue&) override;
    QCoro::Task<std::string> GetDeviceId() override;
    QCoro::Task<std::optional<AdjustAttribution>> GetAttribution() override;
    TrackingStatus GetTrackingStatus() const override { return Tracking; }
    QCoro::Task<TrackingStatus> RequestTracking() override;
};

}
