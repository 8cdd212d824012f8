#pragma once

#include <QCoroTask>
#include <map>
#include <set>
#include <string>

#include "platform/ads/ad_records.h"

namespace Zedoza::Game {

struct PlatformAdSettings;

// Fetches a bid beside the load of a banner or video, and hands it to the mediation. No load waits for one.
class HeaderBids {
public:
    explicit HeaderBids(const PlatformAdSettings& settings) : settings_(settings) {}

    void InitAmazonAPS();
    void Stop() { isStarted_ = false; }

    // Both answer whether a bid came.
    QCoro::Task<bool> RequestBannerBid(std::string adUnitId);
    QCoro::Task<bool> RequestVideoBid(AdKind kind, std::string adUnitId);

private:
    struct VideoBids {
        bool wasRequested = false;            // without retries there is one a run
        std::set<std::string> inFlightOrWon;  // units
        std::map<std::string, int> failures;  // in a row, by unit
    };

    QCoro::Task<bool> Request(AdKind kind, std::string adUnitId);
    QCoro::Task<> Retry(AdKind kind, std::string adUnitId, int failures);

    const PlatformAdSettings& settings_;
    bool isStarted_ = false;
    bool isRequestingBanner_ = false;
    int bannerFailures_ = 0;
    std::map<AdKind, VideoBids> videos_;
};

}
