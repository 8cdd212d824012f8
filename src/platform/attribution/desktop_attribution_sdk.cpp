/*
 * Acts as the attribution service on the desktop: reports go to the journal, while answers come
 * from fields that can be set beforehand. Attribute plays the moment when the service learns where
 * the install came from.
 */
#include "platform/attribution/desktop_attribution_sdk.h"

#include <nlohmann/json.hpp>

#include "runtime/configuration/environment.h"

namespace Zedoza::Game {

std::unique_ptr<AttributionSdk> AttributionSdk::MakeDesktopForm() {
    return std::make_unique<DesktopAttributionSdk>();
}

void DesktopAttributionSdk::Attribute(const AdjustAttribution& attribution) {
    // Kept before the event is raised, so a listener that calls GetAttribution gets the new one.
    Known = attribution;
    OnAttributionChanged.Raise(attribution);
}

void DesktopAttributionSdk::Start(const Configuration& configuration) {
    Journal.Write("start", {{"environment", configuration.isSandbox ? "sandbox" : "production"},
                            {"readsAdvertisingId", configuration.readsAdvertisingId}});
}

void DesktopAttributionSdk::TrackEvent(const Event& event) {
    // What counts is whether revenue is present, so a revenue of 0 is still written with its
    // currency. Without any, only the identifier is.
    if (!event.revenue) return Journal.Write(event.identifier);
    Journal.Write(
        event.identifier,
        {{"revenue", *event.revenue}, {"currency", event.currency}, {"transaction", event.transactionId}});
}

void DesktopAttributionSdk::TrackAdRevenue(const AdRevenue& ad) {
    Journal.Write("ad_revenue", {{"source", ad.source},
                                 {"revenue", ad.revenue},
                                 {"currency", ad.currency},
                                 {"network", ad.network},
                                 {"unit", ad.adUnit},
                                 {"placement", ad.placement}});
}

QCoro::Task<std::string> DesktopAttributionSdk::GetDeviceId() {
    co_return "desktop-" + (Environment::Current ? Environment::Current->DeviceId() : "");
}

QCoro::Task<std::optional<AdjustAttribution>> DesktopAttributionSdk::GetAttribution() {
    co_return std::optional(Known);
}

QCoro::Task<TrackingStatus> DesktopAttributionSdk::RequestTracking() {
    // Only an open question is answered, and only once: NotDetermined becomes Authorized or
    // Denied, and later calls return that. The default, IncorrectPlatform, stays as it is.
    if (Tracking == TrackingStatus::NotDetermined)
        Tracking = AllowsTracking ? TrackingStatus::Authorized : TrackingStatus::Denied;
    co_return GetTrackingStatus();
}

}
