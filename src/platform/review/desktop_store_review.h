#pragma once

#include "platform/review/store_review.h"

namespace Zedoza::Game {

// A store that chooses to show nothing, and counts.
class DesktopStoreReview : public StoreReview {
public:
    bool IsReachable = true;
    int Launches = 0;

    QCoro::Task<ReviewErrorCode> RequestReviewFlow() override;
    QCoro::Task<ReviewErrorCode> LaunchReviewFlow() override;

private:
    bool isRequested_ = false;
};

}
