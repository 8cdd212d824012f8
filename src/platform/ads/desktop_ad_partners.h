/*
 * Keeps in plain fields what the game tells its advert partners on the desktop, where it can be
 * read back. Of the three only DesktopHeaderBidding answers: it adds each request to Requests,
 * then replies with what Answer holds a frame later.
 */
#pragma once

#include <map>
#include <optional>

#include "platform/ads/ad_partners.h"

namespace Zedoza::Game {

class DesktopHeaderBidding : public HeaderBidding {
public:
    std::optional<Response> Answer = Bid{};  // none: it never comes

    std::string AppId;  // empty until it is started
    // One value for each name: setting a name again replaces the earlier value.
    std::map<std::string, std::string> Attributes;
    std::vector<Request> Requests;

    // The flag has no effect here; AppId alone shows that the start was called.
    void Start(const std::string& appId, bool) override { AppId = appId; }
    void SetCustomAttribute(const std::string& name, const std::string& value) override {
        Attributes[name] = value;
    }
    QCoro::Task<Response> RequestBid(Request request) override;
};

class DesktopAdQuality : public AdQuality {
public:
    std::string AppKey;  // empty until it is started
    std::string UserId;

    void Start(const std::string& appKey) override { AppKey = appKey; }
    void SetUserId(const std::string& userId) override { UserId = userId; }
};

class DesktopAudienceNetwork : public AudienceNetwork {
public:
    std::vector<std::string> DataProcessingOptions;
    std::optional<bool> IsTrackingEnabled;  // none until it is told

    void SetDataProcessingOptions(std::vector<std::string> options) override {
        DataProcessingOptions = std::move(options);
    }
    void SetAdvertiserTrackingEnabled(bool isEnabled) override { IsTrackingEnabled = isEnabled; }
};

}
