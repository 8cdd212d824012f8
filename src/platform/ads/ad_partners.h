#pragma once

#include <QCoroTask>
#include <any>
#include <string>
#include <variant>
#include <vector>

#include "platform/sdk.h"

// The small SDKs that work beside the mediation.
namespace Zedoza::Game {

// Asks an exchange of its own for a bid, which the mediation takes into its next auction.
class HeaderBidding : public Sdk<HeaderBidding> {
public:
    static std::unique_ptr<HeaderBidding> MakeDesktopForm();

    struct Request {
        bool IsVideo = false;
        int Width = 0;
        int Height = 0;
        std::string SlotId;
    };
    // What is opaque in them is for the mediation.
    struct Bid {
        std::any Object;
    };
    struct BidError {
        int Code = 0;
        std::string Message;
        std::any Object;
    };
    struct BareFailure {
        std::string Text;
    };
    using Response = std::variant<Bid, BidError, BareFailure>;

    // With logging on, and the mediation as the receiver of its bids.
    virtual void Start(const std::string& appId, bool isTestMode) = 0;
    virtual void SetCustomAttribute(const std::string& name, const std::string& value) = 0;
    virtual QCoro::Task<Response> RequestBid(Request request) = 0;  // may never answer
};

// Watches for broken and offensive adverts.
class AdQuality : public Sdk<AdQuality> {
public:
    static std::unique_ptr<AdQuality> MakeDesktopForm();

    virtual void Start(const std::string& appKey) = 0;
    virtual void SetUserId(const std::string& userId) = 0;
};

// The one mediated network that must be told of the player's choices directly.
class AudienceNetwork : public Sdk<AudienceNetwork> {
public:
    static std::unique_ptr<AudienceNetwork> MakeDesktopForm();

    virtual void SetDataProcessingOptions(std::vector<std::string> options) = 0;
    virtual void SetAdvertiserTrackingEnabled(bool isEnabled) = 0;
};

}
