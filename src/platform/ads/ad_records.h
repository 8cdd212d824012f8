#pragma once

#include <cstdint>
#include <optional>
#include <string>

namespace Zedoza::Game {

enum class AdKind { Interstitial, Rewarded, Banner, MRec, AppOpen };

// The list of networks that were asked in turn for one advert.
struct WaterfallInfo {
    std::string Name;
    std::string TestName;
    std::int64_t LatencyMillis = 0;
};

// What the mediation knows of one advert.
struct AdInfo {
    std::string AdUnitId;
    std::string NetworkName;
    std::string NetworkPlacement;
    std::string Placement;
    std::string CreativeId;
    double Revenue = 0;  // dollars for one impression
    std::string DspName;
    std::optional<WaterfallInfo> Waterfall;
};

// Why an advert could not be loaded or shown.
struct AdErrorInfo {
    static constexpr std::int32_t NoFill = 204;

    std::int32_t Code = 0;
    std::string Message;
    std::int32_t MediatedNetworkErrorCode = 0;
    std::string MediatedNetworkErrorMessage;
    std::string AdLoadFailureInfo;
};

}
