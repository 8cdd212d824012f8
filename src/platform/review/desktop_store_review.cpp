/*
 * Answers review requests without a sheet, and lets a launch succeed only after a successful
 * request.
 */
#include "platform/review/desktop_store_review.h"

#include <utility>

namespace Zedoza::Game {

std::unique_ptr<StoreReview> StoreReview::MakeDesktopForm() { return std::make_unique<DesktopStoreReview>(); }

QCoro::Task<ReviewErrorCode> DesktopStoreReview::RequestReviewFlow() {
    // A failed request also withdraws an earlier one.
    isRequested_ = IsReachable;
    co_return IsReachable ? ReviewErrorCode::NoError : ReviewErrorCode::ErrorRequestingFlow;
}

QCoro::Task<ReviewErrorCode> DesktopStoreReview::LaunchReviewFlow() {
    // Uses the request up: a second launch without a new one fails and isn't counted.
    if (!std::exchange(isRequested_, false)) co_return ReviewErrorCode::ErrorLaunchingFlow;
    ++Launches;
    co_return ReviewErrorCode::NoError;
}

}
