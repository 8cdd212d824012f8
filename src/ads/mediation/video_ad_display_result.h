#pragma once

#include <optional>
#include <string>

#include "platform/ads/ad_records.h"

namespace Zedoza::Game {

// What became of one request for a full-screen advert.
struct VideoAdDisplayResult {
    bool ShownSuccessfully = false;     // it was on screen
    bool FinishedSuccessfully = false;  // it ran to its end
    bool DidTimeOut = false;            // also: a rewarded video failed to load
    bool ShouldReward = false;          // the caller grants its reward for this, and for nothing else
    std::string ErrorMessage;           // the outcome's code, such as "closed"; empty with a reward
    std::string ViewId;
    std::string Difficulty;
    std::string Mode;
    bool IsBot = false;
    std::string StatsPlacementName;
    std::optional<Game::AdInfo> AdInfo;
    std::optional<AdErrorInfo> ErrorInfo;
    bool IsRvFauxItt = false;         // an interstitial took the rewarded video's place
    bool IsRvFauxIttHighCPM = false;  // because it pays well

    std::string ToString() const;  // a line for each field
};

}
